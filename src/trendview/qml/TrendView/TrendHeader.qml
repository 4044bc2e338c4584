import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// When the recording was made, its comment, what can be done with it, and the tabs of its channels.
Item {
    id: header

    required property QtObject trendViewModel
    readonly property QtObject heading: trendViewModel.heading
    readonly property bool hasData: trendViewModel.channelList.length > 0

    implicitHeight: 98

    Row {
        id: texts
        x: 32
        y: 6

        Repeater {
            model: [
                {caption: "DATE:", value: header.heading.startDate, width: 110},
                {caption: "TIME:", value: header.heading.startTime, width: 110},
                {caption: "DURATION:", value: header.heading.duration, width: 100}
            ]

            Captioned {
                width: modelData.width
                caption: modelData.caption
                spacing: 4

                PlainLabel {
                    height: 25
                    face: Typeface.bold
                    text: modelData.value
                    verticalAlignment: Text.AlignVCenter
                }
            }
        }
        Captioned {
            caption: "COMMENTS:"
            spacing: 4

            CustomTextField {
                width: Math.min(440, (actions.visible ? actions.x : header.width) - 25 - texts.x - parent.x)
                height: 25
                caption: "COMMENTS"
                enabled: header.heading.hasComment
                font.pixelSize: 12
                // A colleague's joins it while it has the focus.
                maximumLength: Math.max(header.heading.commentLength, header.heading.comment.length)
                placeholderText: "No Comment"
                text: header.heading.comment
                onActiveFocusChanged: cursorPosition = activeFocus ? length : 0 // a long one is read from its beginning
                onTextChanged: if (!activeFocus) cursorPosition = 0
                onEditingFinished: header.heading.endEdit()
                onTextEdited: header.heading.comment = text
            }
        }
    }

    Row {
        id: actions
        anchors { right: parent.right; rightMargin: 20 }
        spacing: 16
        visible: header.hasData

        GlyphButton {
            icon.source: Icons.edit
            text: "Edit"
            onClicked: header.trendViewModel.editing.open()
        }
        GlyphButton {
            enabled: header.trendViewModel.editing.isModified
            icon.source: Icons.revert
            text: "Revert"
            onClicked: header.trendViewModel.editing.revert()
        }
        GlyphButton {
            enabled: header.heading.hasPatient
            icon.source: Icons.unassociate
            text: "Unassociate"
            onClicked: header.heading.unassociate()
        }
    }

    ChannelTabs {
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
        trendViewModel: header.trendViewModel
        visible: header.hasData
    }
}
