import QtQuick
import Pryx.Logic.SignIn
import Pryx.Logic.Strings
import Pryx.UI.Common

// The logos above the questions on the way in.
Row {
    id: logos
    required property SignInViewModelBase vm
    property bool showsApplication: true

    visible: showsApplication || vm.showAccountLogo
    spacing: 20
    bottomPadding: 16
    Logo { visible: logos.showsApplication; size: 40; description: AccessibilityStrings.image_quillonplus_logo }
    Badge {
        anchors { verticalCenter: parent.verticalCenter; verticalCenterOffset: -8 }
        visible: logos.vm.showAccountLogo
        text: AccessibilityStrings.image_quillonaccount
    }
}
