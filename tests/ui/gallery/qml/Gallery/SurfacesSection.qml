import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

GallerySection {
    title: "SURFACES, FACES AND GLYPHS"

    Row {
        spacing: 12
        Panel {
            width: 180
            height: 130
            Column {
                anchors.centerIn: parent
                spacing: 4
                PlainLabel { text: "Black 20"; face: Typeface.black; font.pixelSize: 20 }
                PlainLabel { text: "Regular 14" }
                PlainLabel { text: "Light 14"; face: Typeface.light }
                PlainLabel { text: "SpO₂ ≤ 70 %"; face: Typeface.boldItalic }
                PlainLabel { text: "<b>plain</b>"; color: Color.caption; font.pixelSize: 12 }
            }
        }
        SunkenFrame {
            width: 180
            height: 130
            Grid {
                anchors.centerIn: parent
                columns: 4
                spacing: 12
                Repeater {
                    model: [Icons.home, Icons.back, Icons.patients, Icons.imports, Icons.trash, Icons.success,
                            Icons.failure, Icons.caution]
                    Glyph { source: modelData }
                }
            }
        }
        ListFrame {
            width: 330
            height: 200
            titles: PlainLabel {
                anchors.verticalCenter: parent.verticalCenter
                color: Color.caption
                font.pixelSize: 12
                text: "TITLES"
            }

            EmptyNote {
                glyph: Icons.imports
                text: "Its rows will stand here."
                title: "A list without rows"
            }
        }
    }
}
