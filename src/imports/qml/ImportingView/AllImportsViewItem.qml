import QtQuick 2.15
import CustomUiComponent 1.0
import Enums 1.0
import Styling 1.0

// The table of all imports, over an ImportsViewModel.
FocusScope {
    id: view

    property QtObject importViewModel
    readonly property QtObject allImportListModel: importViewModel ? importViewModel.allImportsListModel : null

    readonly property var columns: [
        {title: "DOWNLOAD DATE", width: 229},
        {title: "RECORDING DATE(S)", width: 190},
        {title: "DATA CAPTURE TIME", width: 150},
        {title: "CONTINUOUS DATA", width: 140},
        {title: "SPOT CHECKS", width: 110}
    ]
    // The columns share what room there is.
    readonly property real stretch: (list.width - 50) / columns.reduce((sum, column) => sum + column.width, 0)

    signal goPage(int pageType) // ImportViewType

    focus: true

    PlainLabel {
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: newImport.verticalCenter }
        face: Typeface.black
        font.pixelSize: 18
        text: "ALL IMPORTS"
    }
    CustomControlButton {
        id: newImport
        anchors { right: parent.right; rightMargin: 25 }
        y: 12
        icon.source: Icons.startImport
        size: 38
        text: "New Import"
        onClicked: view.goPage(ImportViewType.NewImport)
    }

    SunkenFrame {
        anchors { fill: parent; topMargin: 80; leftMargin: 20; rightMargin: 20; bottomMargin: 16 }

        Row {
            id: header
            x: 20
            height: 40
            visible: list.count

            Repeater {
                model: view.columns

                PlainLabel {
                    width: modelData.width * view.stretch
                    height: header.height
                    color: Color.caption
                    elide: Text.ElideRight
                    font.pixelSize: 12
                    text: modelData.title
                    verticalAlignment: Text.AlignVCenter
                }
            }
        }
        Rectangle {
            y: header.height
            width: parent.width
            height: 1
            color: Color.separator
            visible: header.visible
        }

        PagedListView {
            id: list
            anchors { fill: parent; topMargin: header.height + 1; leftMargin: 8; bottomMargin: 4 }
            focus: true
            model: view.allImportListModel

            Component.onCompleted: {
                const row = view.importViewModel.currentImportRow()
                if (row > 0) {
                    currentIndex = row
                    positionViewAtIndex(row, ListView.Center)
                }
            }
            onRowSeen: model.fetchItems(index)

            delegate: AllImportViewDelegateItem {
                columnWidths: view.columns.map(column => column.width * view.stretch)
                highlighted: model.importSelected
                striped: index % 2 === 0
                onClicked: view.allImportListModel.selectItem(index)
                onDoubleClicked: view.importViewModel.importSelected(index)
                onRightClicked: {
                    view.allImportListModel.rightClickSelectedItem(index)
                    view.importViewModel.onOpenShortCutMenu(mouseX, mouseY)
                }
                onCalculate: view.allImportListModel.asyncCalculateDataCaptureTime(index)
            }
            section.property: "dateTimeSection"
            section.delegate: PlainLabel {
                height: 32
                bottomPadding: 4
                color: Color.caption
                face: Typeface.bold
                font.pixelSize: 12
                leftPadding: 12
                text: section
                verticalAlignment: Text.AlignBottom
            }
        }

        Column {
            anchors { centerIn: parent; verticalCenterOffset: -20 }
            spacing: 12
            visible: !!view.allImportListModel && view.allImportListModel.isLibraryEmpty

            Glyph {
                anchors.horizontalCenter: parent.horizontalCenter
                color: Color.singleImportHeaderLabel
                size: 48
                source: Icons.imports
            }
            PlainLabel {
                anchors.horizontalCenter: parent.horizontalCenter
                font.pixelSize: 18
                text: "There are no imports yet"
            }
            PlainLabel {
                anchors.horizontalCenter: parent.horizontalCenter
                bottomPadding: 12
                color: Color.caption
                text: "What you download from an instrument is listed here."
            }
            BlueButton {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 190
                height: 40
                font.pixelSize: 14
                text: "New Import"
                onClicked: view.goPage(ImportViewType.NewImport)
            }
        }
    }
}
