import QtQuick 2.15

// The sessions of one import.
Item {
    property QtObject importSessionVM

    signal goPage(int viewType) // ImportViewType
}
