import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// A rule in words, with a field for each number whose name stands in braces.
Flow {
    id: sentence

    required property QtObject panel
    required property string text

    property bool isActive: true // the rule counts

    spacing: 5

    Repeater {
        model: sentence.text.split(/[{}]/)

        Loader {
            readonly property string part: modelData

            sourceComponent: index % 2 ? number : words
            visible: part
        }
    }

    Component {
        id: words
        PlainLabel {
            color: sentence.isActive ? Color.white : Color.textDisabled
            height: 28
            text: parent.part.trim()
            verticalAlignment: Text.AlignVCenter
        }
    }
    Component {
        id: number
        RuleNumber {
            color: sentence.isActive ? Color.white : Color.textDisabled
            name: parent.part
            panel: sentence.panel
        }
    }
}
