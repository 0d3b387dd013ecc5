import QtQuick
import Pryx.UI.Common

// A button that is on or off, and whose description says which: a screen reader hears of no switch. Like every
// Pressable, it stays enabled while its command runs.
ActionButton {
    property bool isChecked: false
    property string checkedIcon: "check"
    property string uncheckedIcon: "plus"

    icon: isChecked ? checkedIcon : uncheckedIcon
}
