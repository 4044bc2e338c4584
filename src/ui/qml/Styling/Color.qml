pragma Singleton
import QtQuick 2.15

// Every colour of the user interface.
QtObject {
    readonly property color transparent: "transparent"
    readonly property color lightBlue: "#27AFE1"
    readonly property color white: "#FFFFFF"
    readonly property color warningRed: "#FF3F3F"
    readonly property color highlightingBlue: "#04A0D5"
    readonly property color brightRed: "#FF6969"
    readonly property color successGreen: "#00e300"

    // What lies behind everything, from top to bottom.
    readonly property color background: "#446078"
    readonly property color backgroundDeep: "#2D4154"
    readonly property color menuBar: "#2B2E34"
    readonly property color tabStrip: "#3F4347"
    readonly property color line: "#5A7E9E"
    readonly property color separator: "#435261"

    // Surfaces: a panel stands out, a field is sunk in.
    readonly property color panel: "#3B5368"
    readonly property color panelDeep: "#2A3C4D"
    readonly property color field: "#23303C"
    readonly property color fieldLine: "#6C8296"
    readonly property color list: "#1F262D"
    readonly property color shade: "#A0141C24" // over what has to wait
    readonly property color stripe: "#0DFFFFFF"
    readonly property color scrollBar: "#7C99B8"

    // What tells the kinds of spot checks apart.
    readonly property color zorb: "#D6A3D9"
    readonly property color cchd: "#7FD1C2"
    readonly property color vitalSign: "#A9D18E"
    readonly property color zazudav: "#A5B4F5"

    // Texts beside white ones.
    readonly property color caption: "#CFD8DF"
    readonly property color absent: "#B3BFC8" // stands for what is not known
    readonly property color textDisabled: "#9AA7B2"
    readonly property color chosenText: "#A6E3FB" // light blue is too dark for letters

    // Faces of buttons at rest; hovered and pressed ones are lighter and darker.
    readonly property color face: "#2B3641"
    readonly property color facePrimary: "#156A94"
    readonly property color faceDisabled: "#3E4C59"
    readonly property color faceQuiet: "#4A6176"
    readonly property color hoveredTint: "#1FA9D3F2"
    readonly property color pressedTint: "#40000000"
    readonly property color edgeTint: "#2EFFFFFF"
    readonly property color toolTip: "#14191E"

    // Charts and what lies along their time axis.
    readonly property color chart: "black" // behind its lines
    readonly property color chartLine: "#4F4F4F" // ticks, and between figures
    readonly property color chartText: "#8C8C8C" // beside white and coloured ones
    readonly property color timeBar: "#1F1F1F"
    readonly property color tickTime: "#B2B2B2"
    readonly property color valueAxis: "#4D8C8C8C"
    readonly property color valueAxisHovered: "#598C8C8C"
    readonly property color readOut: "#1199C3"
    readonly property color outOfSight: "#B3000000"
    readonly property color event: "#FC51D3"
    readonly property color restrictedZone: "grey"
    readonly property color restrictedZoneHovered: "red"
    readonly property color baseline: "#93E800"
    readonly property color areaLimit: "orange"
    readonly property color selectedTime: "#8027AFE1"
    readonly property color removedTime: "#26FF0000"

    readonly property color focus: "#A6E3FB"
    readonly property color caution: "#F6BC45"
}
