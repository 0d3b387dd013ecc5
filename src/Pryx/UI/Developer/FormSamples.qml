import QtQuick
import Pryx.Logic.Developer
import Pryx.Logic.Forms
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Developer
import Pryx.UI.Forms

// Fields, switches and buttons to try out.
Column {
    id: samples
    required property TestHarnessPageViewModel vm

    Section {
        name: "Form controls"
        enabled: !disables.isChecked
        TogglePasswordBox {
            title: "Password"
            field: FormField {}
            revealPasswordAccessibilityName: AccessibilityStrings.pw_btn_showpassword
            hidePasswordAccessibilityName: AccessibilityStrings.pw_btn_hidepassword
        }
        CreatePasswordControl {
            width: 640
            field: FormField {}
            strengthTexts: ["Weak", "Fair", "Good", "Great"]
            box {
                title: "New password"
                revealPasswordAccessibilityName: AccessibilityStrings.pw_btn_showpassword
                hidePasswordAccessibilityName: AccessibilityStrings.pw_btn_hidepassword
            }
        }
        SampleChoice { width: 480; title: "Combo box"; choices: samples.vm.comboBoxControlItems }
        SampleChoice { width: 400; title: "Month"; choices: samples.vm.dateControlMonthItems }
        SampleChoice { width: 400; title: "Year"; choices: samples.vm.dateControlYearItems }
    }
    Section {
        name: "Toggles"
        enabled: !disables.isChecked
        ListRow {
            text: "BaseToggleSwitchStyle" + (isChecked ? " (On)" : " (Off)")
            width: 640
            isSwitch: true
            onClicked: isChecked = !isChecked
        }
        Chip { text: "PrimaryToggleButtonStyle"; isSelected: true; onClicked: isSelected = !isSelected }
        Chip { text: "SecondaryToggleButtonStyle"; onClicked: isSelected = !isSelected }
    }
    Section {
        name: "Button styles"
        enabled: !disables.isChecked
        ActionButton { text: "PrimaryButtonStyle"; isPrimary: true }
        ActionButton { text: "SecondaryButtonStyle" }
        ActionButton { text: "DeletePrimaryButtonStyle"; isDangerous: true }
        ActionButton { text: "DetailsButtonStyle"; icon: "info" }
    }
    SampleSwitch { id: disables; width: 640; text: "Disable these components" }
}
