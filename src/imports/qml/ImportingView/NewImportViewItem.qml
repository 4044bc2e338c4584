import QtQuick 2.15

// Where the user says which instrument to download from, and how to reach it.
Item {
    property bool localImportEnabled

    signal startImport(string folder) // empty: from the instrument that the settings name
    signal cancelImport()
}
