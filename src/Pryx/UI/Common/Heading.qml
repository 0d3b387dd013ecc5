import QtQuick
import Pryx.UI.Common

// What a page is about.
BalancedLabel {
    width: parent.width
    visible: text
    lineHeight: 1.05
    font { pixelSize: Theme.title; weight: Font.Bold }
    Accessible.role: Accessible.Heading
}
