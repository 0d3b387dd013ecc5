import QtQuick
import Pryx.UI.Forms

// A check box that changes a sample.
CheckBox {
    width: parent.width
    onClicked: isChecked = !isChecked
}
