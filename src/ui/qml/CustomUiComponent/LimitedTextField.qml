import QtQuick 2.15
import QtQuick.Templates 2.15 as T

// A limit for typing alone: a longer text that was stored before is shown whole, and does not become longer. A type
// of its own, for CustomTextField gives Qt's `maximumLength` another meaning.
T.TextField {
    id: field

    property int typingLimit

    // With the limit, Qt moves the cursor to the end, wherever the user has just put it.
    function limit() {
        const cursor = cursorPosition
        const start = cursor === selectionEnd ? selectionStart : selectionEnd
        maximumLength = activeFocus ? Math.max(typingLimit, length) : 32767
        cursorPosition = cursor
        if (start !== cursor)
            select(start, cursor)
    }

    onActiveFocusChanged: limit()
    onTypingLimitChanged: limit()

    // What is pasted may have several lines. Told first, so that whoever reads the text finds only one.
    onTextEdited: {
        const lineBreak = /\r\n|[\n\r\u2028\u2029]/.exec(text)
        if (!lineBreak)
            return
        const cursor = cursorPosition
        remove(lineBreak.index, lineBreak.index + lineBreak[0].length)
        insert(lineBreak.index, " ")
        cursorPosition = cursor - lineBreak[0].length + 1
    }
}
