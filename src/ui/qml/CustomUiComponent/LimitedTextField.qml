import QtQuick 2.15
import QtQuick.Templates 2.15 as T

// A limit for typing alone: a longer text that was stored before is shown whole and can only be shortened. A
// type of its own, for CustomTextField gives Qt's `maximumLength` another meaning.
T.TextField {
    property int typingLimit

    maximumLength: activeFocus ? Math.max(typingLimit, length) : 32767
}
