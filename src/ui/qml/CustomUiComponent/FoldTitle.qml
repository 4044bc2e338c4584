import QtQuick 2.15
import Styling 1.0

// The title of a block that folds when it is pressed. Then the arrow before it points at the text.
ArrowTitle {
    property bool isOpen: true

    arrow { rotation: isOpen ? 0 : 90; source: isOpen ? Icons.down : Icons.up }
    arrowSide: Qt.RightToLeft

    onClicked: isOpen = !isOpen
}
