pragma Singleton
import QtQml 2.15

// The layout of the report option panels.
QtObject {
    readonly property int controlRowLeftMargin: 20
    readonly property int controlGridLeftMargin: 20
    readonly property int controlRowTopMargin: 20
    readonly property int controlMultiLineColSpacing: 4

    readonly property color textColor: "#FFFFFF"
    readonly property color optionHeaderColor: "#C3C4C6"
    readonly property color optionInactiveColor: "#757b82"
    readonly property color subDescriptionColor: "#C3C4C6"

    readonly property int paramsNumColumns: 7
    readonly property int paramsColumnSpacing: 10
    readonly property int paramsItemWidth: 90

    readonly property int sensorsNumColumns: 4
    readonly property int sensorsColumnSpacing: 2 * paramsColumnSpacing
    readonly property int sensorsItemWidth: 2 * paramsItemWidth

    readonly property int displayTypesNumColumns: 3
    readonly property int displayTypesColumnSpacing: 2 * paramsColumnSpacing
    readonly property int displayTypeItemWidth: 2 * paramsItemWidth

    readonly property int eventTypesNumColumns: displayTypesNumColumns
    readonly property int eventTypesColumnSpacing: displayTypesColumnSpacing
    readonly property int eventTypeItemWidth: displayTypeItemWidth
}
