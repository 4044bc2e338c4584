import QtQuick 2.15
import CustomUiComponent 1.0
import Enums 1.0
import Styling 1.0

// The sessions of one import.
FocusScope {
    id: view

    required property QtObject importPage

    signal goPage(int viewType) // ImportViewType

    focus: true

    Component.onCompleted: (continuous.wholeHeight ? continuous : spotChecks).takeFocus()

    Item {
        id: head
        width: parent.width
        height: 72

        GlyphButton {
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
                    {caption: "IMPORT DATE:", value: view.importPage.importDateTime},
                    {caption: "RECORDING DATE(S)", value: view.importPage.importRecordingDateRange},
                    {caption: "DATA CAPTURE TIME", value: view.importPage.importDataCaptureTime}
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
        GlyphButton {
            id: newImport
            anchors { right: parent.right; rightMargin: 20; verticalCenter: parent.verticalCenter }
            icon.source: Icons.startImport
            size: 38
            text: "New Import"
            onClicked: view.goPage(ImportViewType.NewImport)
        }
    }

    ImportSessionColumns {
        id: columnPlaces
        width: continuous.titlesWidth
    }
    SessionsOfKind {
        id: continuous

        // Half of the room when both lists are long. What one of them leaves is the other's.
        readonly property real gap: wholeHeight && spotChecks.wholeHeight ? 12 : 0
        readonly property real room: view.height - y - gap - 20

        anchors { left: parent.left; right: parent.right; top: head.bottom; leftMargin: 20; rightMargin: 20 }
        height: Math.min(wholeHeight, Math.max(room / 2, room - spotChecks.wholeHeight))
        columns: [
            {title: "START", place: "start", column: ContinuousSessionColumn.StartDateTime},
            {title: "END", place: "second"},
            {title: "DURATION", place: "third"},
            {title: "PATIENT", place: "patient", column: ContinuousSessionColumn.PatientLabel}
        ]
        kind: "CONTINUOUS"
        places: columnPlaces
        sessions: view.importPage.continuousSessions
        onOpened: view.importPage.showSelected()
        onUncombine: view.importPage.uncombine(index)
    }
    SessionsOfKind {
        id: spotChecks
        anchors { left: continuous.left; right: continuous.right; top: continuous.bottom }
        anchors.topMargin: continuous.gap
        height: Math.min(wholeHeight, continuous.room - continuous.height)
        columns: [
            {title: "START", place: "start", column: SpotCheckSessionColumn.SpotCheckStartTime},
            {title: "TYPE", place: "second"},
            {title: "PATIENT", place: "patient", column: SpotCheckSessionColumn.SpotCheckPatientLabel}
        ]
        kind: "SPOT CHECKS"
        places: columnPlaces
        sessions: view.importPage.spotChecks
        onOpened: view.importPage.showSelected()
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
            view.importPage.continuousSessions.clearSelection()
            view.importPage.spotChecks.clearSelection()
        }
    }
}
