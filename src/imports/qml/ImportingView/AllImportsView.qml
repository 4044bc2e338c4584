import QtQuick 2.15
import CustomUiComponent 1.0
import Enums 1.0
import Styling 1.0

// The table of all imports, over an ImportsViewModel.
FocusScope {
    id: view

    required property QtObject importsViewModel
    readonly property QtObject allImports: importsViewModel.allImports

    readonly property var columns: [
        {title: "DOWNLOAD DATE", width: 229},
        {title: "RECORDING DATE(S)", width: 190},
        {title: "DATA CAPTURE TIME", width: 150},
        {title: "CONTINUOUS DATA", width: 140},
        {title: "SPOT CHECKS", width: 110}
    ]
    // The columns share what room there is.
    readonly property real stretch: frame.titlesWidth / columns.reduce((sum, column) => sum + column.width, 0)

    signal goPage(int pageType) // ImportViewType

    focus: true

    PlainLabel {
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: newImport.verticalCenter }
        font.pixelSize: 18
        text: "ALL IMPORTS"
    }
    GlyphButton {
        id: newImport
        anchors { right: parent.right; rightMargin: 20 }
        y: 12
        icon.source: Icons.startImport
        size: 38
        text: "New Import"
        onClicked: view.goPage(ImportViewType.NewImport)
    }

    ListFrame {
        id: frame
        anchors { fill: parent; topMargin: 80; leftMargin: 20; rightMargin: 20; bottomMargin: 20 }
        titled: list.count
        titles: Row {
            height: parent.height

            Repeater {
                model: view.columns

                PlainLabel {
                    width: modelData.width * view.stretch
                    height: parent.height
                    color: Color.caption
                    elide: Text.ElideRight
                    font.pixelSize: 12
                    text: modelData.title
                    verticalAlignment: Text.AlignVCenter
                }
            }
        }

        PagedListView {
            id: list
            anchors.fill: parent
            focus: true
            model: view.allImports

            Component.onCompleted: {
                const row = view.importsViewModel.currentImportRow()
                if (row >= 0) { // the user sees where he was
                    currentIndex = row
                    forceLayout()
                    positionViewAtIndex(row, ListView.Center)
                    forceActiveFocus(Qt.TabFocusReason)
                } else if (count) {
                    forceActiveFocus()
                }
            }

            delegate: ImportLine {
                columnWidths: view.columns.map(column => column.width * view.stretch)
                entry: model
                list: view.allImports
                onOpened: view.importsViewModel.viewSelectedImport()
                onRightClicked: {
                    view.allImports.rightClick(index)
                    view.importsViewModel.openMenu(mouseX, mouseY)
                }
                onCalculate: view.allImports.calculateCaptureTime(index)
            }
            section.property: "dateTimeSection"
            section.delegate: PlainLabel {
                height: 32
                bottomPadding: 4
                color: Color.caption
                face: Typeface.bold
                font.pixelSize: 12
                leftPadding: 10
                text: section
                verticalAlignment: Text.AlignBottom
            }
        }

        EmptyNote {
            glyph: Icons.imports
            text: "What you download from an instrument is listed here."
            title: "There are no imports yet"
            visible: view.allImports.isNothingFound

            FooterButton {
                anchors.horizontalCenter: parent.horizontalCenter
                text: "New Import"
                onClicked: view.goPage(ImportViewType.NewImport)
            }
        }
    }
}
