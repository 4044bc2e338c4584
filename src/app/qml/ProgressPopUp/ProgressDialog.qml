import QtQuick 2.15
import CustomUiComponent 1.0
import Enums 1.0

// Follows a job to its outcome. There is nothing to press while the job runs; every outcome brings an OK.
PanelPopup {
    id: dialog

    required property QtObject progress // a ProgressViewModel
    readonly property bool isRanged: progress.percent >= 0

    answerable: progress.outcome !== MessageOverlayType.Normal

    contentItem: MessageItem {
        answerable: dialog.answerable
        contentText: dialog.progress.text
        titleText: dialog.progress.title
        type: dialog.progress.outcome
        onAccepted: type === MessageOverlayType.Success ? dialog.accepted() : dialog.rejected()

        CustomBusyIndicator {
            visible: !dialog.answerable && !dialog.isRanged
        }
        CustomProgressBar {
            implicitWidth: 500
            value: dialog.progress.percent
            visible: dialog.isRanged
            PlainLabel {
                anchors { left: parent.right; leftMargin: 16; verticalCenter: parent.verticalCenter }
                font.pixelSize: 20
                text: `${dialog.progress.percent} %`
            }
        }
    }
}
