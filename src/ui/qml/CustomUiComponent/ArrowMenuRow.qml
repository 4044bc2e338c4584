import QtQuick 2.15
import QtQuick.Shapes 1.15
import Styling 1.0

// A row of a menu that stands left of its panel. The `highlighted` one points at the panel.
PushButton {
    id: row

    readonly property real tip: height / 2

    implicitWidth: 220
    implicitHeight: 40
    leftPadding: 15
    rightPadding: tip

    background: Shape {
        layer { enabled: true; samples: 4 } // smooth slopes

        ShapePath {
            fillColor: row.highlighted ? Color.facePrimary : row.hovered ? Color.panel : Color.face
            startX: 0.5
            startY: 0.5
            strokeColor: row.highlighted ? Color.lightBlue : fillColor
            strokeWidth: 1

            PathLine { x: row.width - row.tip; y: 0.5 }
            PathLine { x: row.width - (row.highlighted ? 1 : row.tip); y: row.tip }
            PathLine { x: row.width - row.tip; y: row.height - 0.5 }
            PathLine { x: 0.5; y: row.height - 0.5 }
            PathLine { x: 0.5; y: 0.5 }
        }
    }
    contentItem: PlainLabel {
        elide: Text.ElideRight
        text: row.text
        verticalAlignment: Text.AlignVCenter
    }

    FocusRing { anchors.rightMargin: row.highlighted ? -3 : row.tip - 3 }
}
