import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

// One text about a patient in the row of a list. What is not known stands back.
ListCell {
    color: text === "n/a" ? Color.absent : Color.white
    elide: Text.ElideMiddle // two labels may differ at the end alone
}
