import QtQuick 2.15
import QtQuick.Shapes 1.15
import Styling 1.0

// A row of a menu that stands left of its panel. The `highlighted` one points at the panel.
PushButton {
    id: row

    readonly property real tip: height / 2
    readonly property int edge: visualFocus ? 2 : 1

    implicitWidth: 220
    implicitHeight: 40
    leftPadding: 15
    rightPadding: tip
    spokenRole: Accessible.PageTab

    background: Shape {
        layer { enabled: true; samples: 4 } // smooth slopes

        ShapePath {
            fillColor: row.highlighted ? Color.facePrimary : row.hovered ? Color.panel : Color.face
            startX: row.edge / 2
            startY: row.edge / 2
            strokeColor: row.visualFocus ? Color.focus : row.highlighted ? Color.lightBlue : fillColor
            strokeWidth: row.edge

            PathLine { x: row.width - row.tip; y: row.edge / 2 }
            PathLine { x: row.width - (row.highlighted ? row.edge : row.tip); y: row.tip }
            PathLine { x: row.width - row.tip; y: row.height - row.edge / 2 }
            PathLine { x: row.edge / 2; y: row.height - row.edge / 2 }
            PathLine { x: row.edge / 2; y: row.edge / 2 }
        }
    }
    contentItem: PlainLabel {
        elide: Text.ElideRight
        text: row.text
        verticalAlignment: Text.AlignVCenter
    }
}
