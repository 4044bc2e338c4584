pragma Singleton
import QtQuick 2.15

// The faces of texts. All are of one family, so a text needs the weight too: PlainLabel sets both.
QtObject {
    readonly property font light: Qt.font({family: "Roboto", weight: Font.Light})
    readonly property font regular: Qt.font({family: "Roboto"})
    readonly property font bold: Qt.font({family: "Roboto", weight: Font.Bold})
    readonly property font black: Qt.font({family: "Roboto", weight: Font.Black}) // titles
    readonly property font boldItalic: Qt.font({family: "Roboto", weight: Font.Bold, italic: true}) // channels
}
