import QtQuick 2.15
import QtQuick.Templates 2.15 as T
import Enums 1.0
import Styling 1.0

// A title, a glyph for the kind of message, its text and the buttons that answer it. Items inside stand where
// the glyph does.
FocusScope {
    id: message

    default property alias contents: middle.data
    property int type: MessageOverlayType.Normal
    property alias titleText: title.text
    property alias contentText: content.text
    property bool needAnswer: false // a question, which can be cancelled
    property alias answerable: buttons.visible

    readonly property real edge: Math.min(60, height / 10)
    readonly property var faces: ({
        [MessageOverlayType.Success]: { glyph: Icons.success, color: Color.lightBlue },
        [MessageOverlayType.Fail]: { glyph: Icons.failure, color: Color.caution },
        [MessageOverlayType.Caution]: { glyph: Icons.caution, color: Color.caution },
        [MessageOverlayType.Deletion]: { glyph: Icons.trash, color: Color.caution },
        [MessageOverlayType.Combine]: { glyph: Icons.combine, color: Color.caution },
        [MessageOverlayType.Uncombine]: { glyph: Icons.uncombine, color: Color.caution }
    })
    readonly property var face: faces[type] || { glyph: "", color: Color.white }

    signal accepted()
    signal rejected()

    Accessible.description: contentText
    Accessible.name: titleText
    Accessible.role: Accessible.AlertMessage

    Keys.onEscapePressed: {
        if (answerable)
            needAnswer ? rejected() : accepted()
    }
    Keys.onUpPressed: scrollBar.decrease()
    Keys.onDownPressed: scrollBar.increase()

    PlainLabel {
        id: title
        anchors { top: parent.top; topMargin: message.edge; horizontalCenter: parent.horizontalCenter }
        width: parent.width - 80
        face: Typeface.black
        font.pixelSize: 30
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
    }
    Flickable {
        id: scroller
        anchors { top: title.bottom; bottom: buttons.top; margins: 24 }
        x: 40
        width: parent.width - 80
        boundsBehavior: Flickable.StopAtBounds
        clip: interactive
        contentHeight: scrolled.height
        interactive: contentHeight > height

        T.ScrollBar.vertical: CustomScrollBar {
            id: scrollBar
            stepSize: size / 2
        }

        Column {
            id: scrolled
            y: Math.max(0, (scroller.height - height) / 2)
            width: parent.width
            spacing: 32
            Column {
                id: middle
                anchors.horizontalCenter: parent.horizontalCenter
                Glyph {
                    color: message.face.color
                    size: Math.min(112, message.height / 5)
                    source: message.face.glyph
                    // In a low window the text needs the room: what to do stands at its end.
                    visible: message.face.glyph !== "" && size + scrolled.spacing + content.height <= scroller.height
                }
            }
            PlainLabel {
                id: content
                anchors.horizontalCenter: parent.horizontalCenter
                width: parent.width - 2 * scrollBar.width
                font.pixelSize: 20
                horizontalAlignment: Text.AlignHCenter
                lineHeight: 1.2
                wrapMode: Text.Wrap
            }
        }
    }
    Row {
        id: buttons
        anchors { bottom: parent.bottom; bottomMargin: message.edge }
        anchors.horizontalCenter: parent.horizontalCenter
        spacing: 24

        // Enter answers, but deletes nothing.
        onVisibleChanged: {
            const isDeletion = message.needAnswer && message.type === MessageOverlayType.Deletion
            if (visible)
                (isDeletion ? cancel : ok).forceActiveFocus(Qt.TabFocusReason)
        }

        BlackButton {
            id: cancel
            text: "Cancel"
            visible: message.needAnswer
            onClicked: message.rejected()
        }
        BlueButton {
            id: ok
            text: "OK"
            onClicked: message.accepted()
        }
    }
}
