import QtQuick
import Pryx.UI.Forms

// A field for a password, which the user can reveal.
ValidationTextBox {
    property string revealPasswordAccessibilityName
    property string hidePasswordAccessibilityName

    isSecret: true
    revealDescription: isRevealed ? hidePasswordAccessibilityName : revealPasswordAccessibilityName
}
