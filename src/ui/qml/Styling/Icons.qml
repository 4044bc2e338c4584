pragma Singleton
import QtQml 2.15

// What each glyph is used for. The build takes the files that are named here from the installed icon package.
QtObject {
    readonly property url home: "qrc:/Glyphs/house.svg"
    readonly property url back: "qrc:/Glyphs/arrow-left.svg"
    readonly property url clear: "qrc:/Glyphs/x-lg.svg"
    readonly property url refresh: "qrc:/Glyphs/arrow-clockwise.svg"
    readonly property url up: "qrc:/Glyphs/caret-up-fill.svg"
    readonly property url down: "qrc:/Glyphs/caret-down-fill.svg"
    readonly property url left: "qrc:/Glyphs/caret-left-fill.svg"
    readonly property url right: "qrc:/Glyphs/caret-right-fill.svg"
    readonly property url checked: "qrc:/Glyphs/check-lg.svg"

    readonly property url patients: "qrc:/Glyphs/people.svg"
    readonly property url imports: "qrc:/Glyphs/collection.svg"
    readonly property url startImport: "qrc:/Glyphs/box-arrow-in-down.svg"
    readonly property url newPatient: "qrc:/Glyphs/person-plus.svg"
    readonly property url editPatient: "qrc:/Glyphs/person-gear.svg"
    readonly property url unassociate: "qrc:/Glyphs/person-dash.svg"
    readonly property url trash: "qrc:/Glyphs/trash3.svg"

    readonly property url computer: "qrc:/Glyphs/laptop.svg"
    readonly property url serialPort: "qrc:/Glyphs/usb-plug.svg"
    readonly property url network: "qrc:/Glyphs/ethernet.svg"
    readonly property url folder: "qrc:/Glyphs/folder2-open.svg"

    readonly property url success: "qrc:/Glyphs/check-circle.svg"
    readonly property url failure: "qrc:/Glyphs/x-circle.svg"
    readonly property url caution: "qrc:/Glyphs/exclamation-triangle.svg"
    readonly property url noValidData: "qrc:/Glyphs/slash-circle.svg"
    readonly property url combine: "qrc:/Glyphs/union.svg"
    readonly property url uncombine: "qrc:/Glyphs/exclude.svg"

    readonly property url zorb: "qrc:/Glyphs/droplet-half.svg"
    readonly property url cchd: "qrc:/Glyphs/heart.svg"
    readonly property url vitalSign: "qrc:/Glyphs/heart-pulse.svg"
    readonly property url zazudav: "qrc:/Glyphs/stopwatch.svg"

    readonly property url edit: "qrc:/Glyphs/pencil-square.svg"
    readonly property url revert: "qrc:/Glyphs/arrow-counterclockwise.svg"

    readonly property url previous: "qrc:/Glyphs/chevron-left.svg"
    readonly property url next: "qrc:/Glyphs/chevron-right.svg"

    readonly property url trendView: "qrc:/Glyphs/graph-up.svg"
    readonly property url cardView: "qrc:/Glyphs/card-list.svg"

    readonly property url shorterSpan: "qrc:/Glyphs/dash-lg.svg"
    readonly property url longerSpan: "qrc:/Glyphs/plus-lg.svg"
    readonly property url eventList: "qrc:/Glyphs/list-ul.svg"
    readonly property url flagOn: "qrc:/Glyphs/flag-fill.svg"
    readonly property url flagOff: "qrc:/Glyphs/flag.svg"
    readonly property url addEvent: "qrc:/Glyphs/calendar-plus.svg"

    readonly property url crop: "qrc:/Glyphs/crop.svg"
    readonly property url cut: "qrc:/Glyphs/scissors.svg"
    readonly property url stepBack: "qrc:/Glyphs/arrow-90deg-left.svg"
    readonly property url putAside: "qrc:/Glyphs/chevron-bar-down.svg"
}
