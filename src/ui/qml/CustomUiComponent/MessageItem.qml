import QtQuick 2.15
import QtQuick.Layouts 1.15
import QtQuick.Templates 2.15 as T
import Enums 1.0
import Styling 1.0

// A title, a glyph that says of what kind the message is, its text and the buttons that answer it. Items inside
// stand where the glyph does.
FocusScope {
    id: message

    default property alias contents: middle.data
    property int type: MessageOverayViewType.Normal
    property alias titleText: title.text
    property alias contentText: content.text
    property bool needAnswer: false // a question, which can be cancelled
    property alias answerable: buttons.visible

    readonly property var faces: ({
        [MessageOverayViewType.Success]: { glyph: Icons.success, color: Color.lightBlue },
        [MessageOverayViewType.Fail]: { glyph: Icons.failure, color: Color.caution },
        [MessageOverayViewType.Caution]: { glyph: Icons.caution, color: Color.caution },
        [MessageOverayViewType.Deletion]: { glyph: Icons.trash, color: Color.caution },
        [MessageOverayViewType.Combine]: { glyph: Icons.combine, color: Color.caution },
        [MessageOverayViewType.Uncombine]: { glyph: Icons.uncombine, color: Color.caution }
    })
    readonly property var face: faces[type] || { glyph: "", color: Color.white }

    signal accepted()
    signal rejected()

    Keys.onEscapePressed: {
        if (answerable)
            needAnswer ? rejected() : accepted()
    }
    Keys.onUpPressed: scrollBar.decrease()
    Keys.onDownPressed: scrollBar.increase()

    ColumnLayout {
        anchors { fill: parent; margins: Math.min(48, message.height / 12) }
        spacing: 24

        PlainLabel {
            id: title
            Layout.fillWidth: true
            face: Typeface.black
            font.pixelSize: 30
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
        }
        Item { Layout.fillHeight: true }
        ColumnLayout {
            id: middle
            Layout.alignment: Qt.AlignHCenter
            visible: visibleChildren.length > 0
            Glyph {
                color: message.face.color
                size: 88
                source: message.face.glyph
                visible: message.face.glyph !== ""
            }
        }
        Flickable {
            id: scroller
            Layout.fillWidth: true
            Layout.fillHeight: true
            Layout.maximumHeight: contentHeight
            Layout.preferredHeight: contentHeight
            boundsBehavior: Flickable.StopAtBounds
            clip: true
            contentHeight: content.height
            interactive: scrollBar.visible

            T.ScrollBar.vertical: T.ScrollBar {
                id: scrollBar
                implicitWidth: 8
                minimumSize: 0.1
                visible: size < 1
                contentItem: Rectangle { color: Color.caption; radius: 4 }
            }

            PlainLabel {
                id: content
                width: scroller.width - 2 * scrollBar.width
                x: scrollBar.width
                font.pixelSize: 20
                horizontalAlignment: Text.AlignHCenter
                lineHeight: 1.2
                wrapMode: Text.Wrap
            }
        }
        Item { Layout.fillHeight: true }
        Row {
            id: buttons
            Layout.alignment: Qt.AlignHCenter
            spacing: 24
            // Enter answers, but deletes nothing.
            onVisibleChanged: {
                const isDeletion = message.needAnswer && message.type === MessageOverayViewType.Deletion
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
}
