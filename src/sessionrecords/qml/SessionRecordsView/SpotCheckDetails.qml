import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// One check after the other, with every value.
Rectangle {
    id: details

    required property QtObject sessionRecordViewModel

    color: Color.panelDeep

    ListView {
        anchors.fill: parent
        currentIndex: details.sessionRecordViewModel.currentCheck
        highlightMoveDuration: 0
        interactive: false
        model: details.sessionRecordViewModel.checks
        orientation: ListView.Horizontal

        delegate: Column {
            width: details.width

            PlainLabel { text: model.dateTime }
            SpotCheckContent {
                width: parent.width
                height: details.height - 140
                content: model.content
                kind: model.kind
            }
        }
    }
}
