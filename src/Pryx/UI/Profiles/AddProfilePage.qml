import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Profiles

AddProfilePageCode {
    id: page
    narrated: frame.narrated
    ProfileEditor {
        id: frame
        editor: page.vm
        heading: Strings.create_profile_add_profile
        savesAfterName: !Theme.isTenFoot // there, the keys stand beside the settings that follow
        nameDescription: AccessibilityStrings.createprofiles_profilename
        avatarDescription: AccessibilityStrings.profilesetup_editavatar
        ListRow {
            width: parent.width
            visible: page.vm.canToggleKidsMode
            text: Strings.kidsprofile
            detail: Strings.kidsprofile_subcopy
            description: page.vm.fill(AccessibilityStrings.profileeditor_kidsmode, {kids_mode_setting: frame.onOrOff(isChecked)})
            Accessible.description: detail
            isSwitch: true
            isChecked: page.vm.isKidsModeEnabled
            command: page.vm.kidsModeCommand
        }
        buttons: ActionButton {
            text: Strings.btn_done
            description: AccessibilityStrings.createprofiles_save
            isPrimary: true
            command: page.vm.saveProfileCommand
        }
    }
}
