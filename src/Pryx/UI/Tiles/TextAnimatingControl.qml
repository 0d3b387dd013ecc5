import QtQuick
import Pryx.UI.Common

// A text that ticks: the new one rises into the place of the old one. The first stands there at once.
Item {
    id: control
    property string text
    property color color: Theme.text
    property int pixelSize: Theme.body
    property bool isPrimary: false // whose turn it was
    property bool hasTransition: false

    implicitWidth: Math.max(primary.implicitWidth, secondary.implicitWidth)
    implicitHeight: primary.implicitHeight
    clip: true
    Accessible.role: Accessible.StaticText
    Accessible.name: text
    onTextChanged: {
        hasTransition = (isPrimary ? primary : secondary).text !== ""
        isPrimary = !isPrimary
        const next = isPrimary ? primary : secondary
        next.text = text
    }

    component Line: Label {
        property bool isShown
        y: isShown ? 0 : height * 0.6
        opacity: isShown ? 1 : 0
        color: control.color
        font { pixelSize: control.pixelSize; weight: Font.DemiBold }
        Accessible.ignored: true
        Behavior on y { enabled: control.hasTransition; NumberAnimation { duration: Theme.durationShort; easing.type: Easing.OutCubic } }
        Behavior on opacity { enabled: control.hasTransition; NumberAnimation { duration: Theme.durationShort } }
    }
    Line { id: primary; isShown: control.isPrimary }
    Line { id: secondary; isShown: !control.isPrimary }
}
