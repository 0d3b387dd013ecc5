pragma Singleton
import QtQuick
import Pryx.UI.Common

// The look in one place: every colour, size and duration of the application. Distances are multiples of 8, for a
// screen 1920 wide; a ScaledLayout scales them to the window.
QtObject {
    property bool isTenFoot: Device.isTenFoot     // for the television
    property int menuBar: 0                       // the height that the desktop's menu takes now
    property real pixels: 1                       // physical ones for each of the layout; a ScaledLayout sets it

    readonly property bool isForKids: Appearance.isForKids   // a profile for children is watching

    // Colours
    readonly property color background: Appearance.background
    readonly property color surface: isForKids ? kidsSurface : "#161B26"
    readonly property color raised: isForKids ? kidsRaised : "#1E2432"
    readonly property color line: isForKids ? kidsLine : "#2C3445"
    readonly property color text: "#F6F7FA"
    readonly property color textSoft: "#C3C9D4"
    readonly property color textFaint: "#A2AABA"
    readonly property color accent: isForKids ? kidsAccent : "#FFB570"
    readonly property color good: "#7FD6A4"
    readonly property color bad: "#FF8A80"
    readonly property color glass: "#26FFFFFF"
    readonly property color glassLit: "#40FFFFFF"
    readonly property color ink: background       // on what has focus, which is bright
    readonly property color inkSoft: "#4A5265"
    readonly property color inkBad: "#7A1410"
    readonly property color scrim: "#CC05070B"     // over the page, behind a modal

    readonly property color kidsSurface: "#1A1E48"
    readonly property color kidsRaised: "#232859"
    readonly property color kidsLine: "#363C78"
    readonly property color kidsAccent: "#FFD84D"

    readonly property color white: "#FFFFFF"
    readonly property color black: "#000000"
    readonly property color keyhole: "#071945"
    readonly property color keyholeLit: "#1D3264"
    readonly property real dimmed: 0.7            // the opacity of rows without focus; their texts stay readable
    readonly property real faded: 0.4             // and of tiles that are cut off
    function fade(colour: color, opacity: real): color { return Qt.rgba(colour.r, colour.g, colour.b, opacity) }

    function fromHex(text: string): color { return Appearance.colorFromHex(text, accent) } // as the service writes it

    // Type
    readonly property string family: "Inter"
    readonly property string largeFamily: "Inter Display" // its narrower cut
    readonly property int large: 28
    readonly property int display: 64
    readonly property int title: 44
    readonly property int heading: 34
    readonly property int body: 26
    readonly property int small: isTenFoot ? 24 : 22
    readonly property int tiny: isTenFoot ? 24 : 20

    // Places
    readonly property int rail: 160               // the closed menu
    readonly property int edge: isTenFoot ? 192 : 144 // where content starts
    readonly property int farEdge: 96             // and how far from the other side it ends
    readonly property int topBar: 96              // the menu on the desktop, on pages that have it
    readonly property int headingTop: 72          // where the heading of a page stands
    readonly property int backButtonMargin: 24
    readonly property int safeSide: 96            // what a television may cut off
    readonly property int safeTop: 54
    readonly property int gap: 24
    readonly property int tileGap: 32
    readonly property int rowTitleGap: 28         // from the title of a row to its tiles
    readonly property int rowGap: 56              // from the last line of a row to the next row
    readonly property int captionLine: 32         // of the texts below a tile
    readonly property int radius: 12
    readonly property int control: 68             // the height of what can be pressed

    // Motion
    readonly property int durationShort: 160              // focus
    readonly property int durationMedium: 320               // scrolling, panes
    readonly property int durationLong: 600               // pictures
    readonly property int busyDelay: 400           // what is done sooner shows no sign of waiting
}
