import QtQuick 2.15
import CustomUiComponent 1.0
import Enums 1.0
import Styling 1.0

// One check, as a row of a SpotCheckList: when it was made, its comment, and all that it measured.
FocusScope {
    id: view

    required property int index
    required property int kind
    required property string dateTime
    required property string clinicianId
    required property string comment
    required property bool hasPatient
    required property string patientLabel
    required property string patientName
    required property string patientId
    required property var content

    required property QtObject spotChecksViewModel
    property bool isPatientShown
    property int commentLength: 60
    property alias border: ground.border
    property alias takeOutButton: takeOut // for cards alone
    property alias isCommentPressed: commentField.isPressed

    signal takenOut()

    component Fact: Captioned {
        property string value
        property alias label: label

        PlainLabel {
            id: label
            width: parent.width
            elide: Text.ElideRight
            maximumLineCount: 2
            text: parent.value
            wrapMode: Text.Wrap

            WholeText {}
        }
    }

    Rectangle {
        id: ground
        anchors.fill: parent
        border.width: 0
        color: Color.panelDeep
    }
    Column {
        id: head
        x: 12
        y: 10
        width: parent.width - 2 * x
        spacing: 8

        Row {
            spacing: 8
            visible: view.isPatientShown

            Repeater {
                model: [
                    {caption: "LABEL:", value: view.patientLabel},
                    {caption: "NAME:", value: view.patientName},
                    {caption: "ID:", value: view.patientId}
                ]

                Fact {
                    width: (head.width - 16) / 3
                    caption: modelData.caption
                    value: modelData.value
                    // Smaller letters rather than fewer: twins may differ at the end alone.
                    label { fontSizeMode: Text.Fit; height: 42; maximumLineCount: 3; minimumPixelSize: 11 }
                }
            }
        }
        Item {
            width: parent.width
            height: Math.max(facts.height, buttons.height)

            Column {
                id: facts
                width: parent.width - buttons.width - 8
                spacing: 8

                Fact {
                    width: parent.width
                    caption: "DATE/ TIME:"
                    value: view.dateTime
                }
                Fact {
                    width: parent.width
                    caption: "CLINICIAN ID:"
                    opacity: view.kind === SpotCheckType.VitalSign ? 1 : 0 // so the comments of all cards are in line
                    value: view.clinicianId || "--"
                }
            }
            Row {
                id: buttons
                anchors.right: parent.right
                spacing: 8

                GlyphButton {
                    id: takeOut
                    icon.source: Icons.clear
                    text: "Take Out of\nSelection"
                    visible: false
                    onClicked: view.takenOut()
                }
                GlyphButton {
                    enabled: view.hasPatient
                    icon.source: Icons.unassociate
                    text: "Unassociate\nData"
                    onClicked: view.spotChecksViewModel.unassociate(view.index)
                }
            }
        }
        Captioned {
            width: parent.width
            caption: "COMMENTS:"
            spacing: 3

            CustomTextField {
                id: commentField
                width: parent.width
                height: 30
                caption: "COMMENTS"
                font.pixelSize: 14
                maximumLength: Math.max(view.commentLength, view.comment.length)
                placeholderText: "No Comment"
                text: view.comment
                onEditingFinished: view.spotChecksViewModel.endEdit()
                onTextEdited: view.spotChecksViewModel.setComment(view.index, text)
            }
        }
    }
    SpotCheckContent {
        anchors { left: head.left; right: head.right; top: head.bottom; bottom: parent.bottom }
        anchors { topMargin: 10; bottomMargin: 8 }
        content: view.content
        kind: view.kind
    }
}
