import QtQuick 2.15
import CustomUiComponent 1.0
import Enums 1.0
import Styling 1.0

// The sessions of one import.
FocusScope {
    id: view

    required property QtObject importSessionVM

    signal goPage(int viewType) // ImportViewType

    focus: true

    Component.onCompleted: (continuous.wholeHeight ? continuous : spotChecks).takeFocus()

    Item {
        id: head
        width: parent.width
        height: 72

        CustomControlButton {
            id: back
            anchors.verticalCenter: parent.verticalCenter
            x: (dates.x - width) / 2
            icon.source: Icons.back
            size: 38
            text: "all imports"
            onClicked: view.goPage(ImportViewType.AllImports)
        }
        Row {
            id: dates
            anchors.verticalCenter: parent.verticalCenter
            x: 129

            Repeater {
                model: [
                    {caption: "IMPORT DATE:", value: view.importSessionVM.importDateTime},
                    {caption: "RECORDING DATE(S)", value: view.importSessionVM.importRecordingDateRange},
                    {caption: "DATA CAPTURE TIME", value: view.importSessionVM.importDataCaptureTime}
                ]

                Column {
                    width: Math.min(260, (newImport.x - dates.x - 10) / 3)
                    spacing: 5

                    PlainLabel {
                        color: Color.caption
                        font.pixelSize: 12
                        text: modelData.caption
                    }
                    PlainLabel {
                        face: Typeface.bold
                        text: modelData.value
                    }
                }
            }
        }
        CustomControlButton {
            id: newImport
            anchors { right: parent.right; rightMargin: 20; verticalCenter: parent.verticalCenter }
            icon.source: Icons.startImport
            size: 38
            text: "New Import"
            onClicked: view.goPage(ImportViewType.NewImport)
        }
    }

    ImportSessionColumns {
        id: places
        width: continuous.titlesWidth
    }
    ImportSessionListItem {
        id: continuous

        // Half of the room when both lists are long. What one of them leaves is the other's.
        readonly property real gap: wholeHeight && spotChecks.wholeHeight ? 12 : 0
        readonly property real room: view.height - y - gap - 20

        anchors { left: parent.left; right: parent.right; top: head.bottom; leftMargin: 20; rightMargin: 20 }
        height: Math.min(wholeHeight, Math.max(room / 2, room - spotChecks.wholeHeight))
        columns: places
        headerTitle: "CONTINUOUS"
        patientLabelFilterRole: 5 // ContinuousSessionFilterRole
        secondColumn: "END"
        sessions: view.importSessionVM.continuousDataModel
        startTimeFilterRole: 0
        thirdColumn: "DURATION"
        onDoubleClicked: view.importSessionVM.prepareForSelectSession()
        onUncombine: view.importSessionVM.prepareForUncombineSessions(index)
    }
    ImportSessionListItem {
        id: spotChecks
        anchors { left: continuous.left; right: continuous.right; top: continuous.bottom }
        anchors.topMargin: continuous.gap
        height: Math.min(wholeHeight, continuous.room - continuous.height)
        columns: places
        headerTitle: "SPOT CHECKS"
        patientLabelFilterRole: 3 // SpotCheckSessionFilterRole
        secondColumn: "TYPE"
        sessions: view.importSessionVM.spotCheckDataModel
        startTimeFilterRole: 1
        onDoubleClicked: view.importSessionVM.prepareForSelectSession()
    }
    EmptyNote {
        glyph: Icons.imports
        title: continuous.sessions.isNothingFound && spotChecks.sessions.isNothingFound
            ? "This import holds no sessions." : "The sessions could not be read."
        visible: !continuous.visible && !spotChecks.visible
    }
    MouseArea {
        anchors { fill: parent; topMargin: spotChecks.y + spotChecks.height }
        onClicked: {
            view.importSessionVM.continuousDataModel.clearSelection()
            view.importSessionVM.spotCheckDataModel.clearSelection()
        }
    }
}
