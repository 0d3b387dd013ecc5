import QtQuick
import Pryx.UI.Common

// Running text, as wide as what it stands in.
BalancedLabel {
    width: parent.width
    visible: text
    color: Theme.textSoft
    lineHeight: 1.2
}
