pragma Singleton
import QtQml 2.15

// The layout of the report option panels.
QtObject {
    readonly property int controlRowLeftMargin: 20 // of options under their title
    readonly property int paramsColumnSpacing: 10
    readonly property int paramsItemWidth: 90 // at least
}
