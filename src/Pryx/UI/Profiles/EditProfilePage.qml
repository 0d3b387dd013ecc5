import QtQuick
import Ui
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Profiles

EditProfilePageCode {
    id: page
    onReady: Announcer.say(vm.fill(AccessibilityStrings.profileeditor_pageload, {user_profile: vm.profileName}))
    ProfileEditor {
        id: frame
        editor: page.vm
        heading: Strings.edit_profile_title_2
        beginsAtKeys: false // it has a name already
        nameDescription: page.vm.nameField.text ? page.vm.fill(AccessibilityStrings.profileeditor_name, {user_profile: page.vm.nameField.text}) : ""
        avatarDescription: AccessibilityStrings.profileeditor_editavatar
        ListRow {
            width: parent.width
            text: Strings.create_profile_autoplay
            detail: Strings.autoplay_subcopy
            description: page.vm.fill(AccessibilityStrings.profileeditor_autoplay_state, {autoplay_state: frame.onOrOff(isChecked)})
            Accessible.description: detail
            isSwitch: true
            isChecked: page.vm.isAutoplayEnabled
            command: page.vm.autoplayCommand
        }
        ListRow {
            width: parent.width
            text: Strings.settings_background_video
            detail: Strings.settings_background_video_subcopy
            description: page.vm.fill(AccessibilityStrings.profileeditor_backgroundvideo, {
                "x-application/settings_background_video": text,
                backgroundvideo_setting_state: frame.onOrOff(isChecked),
                settings_background_video_subcopy: detail
            })
            isSwitch: true
            isChecked: page.vm.isBackgroundVideoEnabled
            command: page.vm.backgroundVideoCommand
        }
        ListRow {
            width: parent.width
            text: Strings.ui_language_setting
            value: page.vm.languageName
            description: page.vm.fill(AccessibilityStrings.profileeditor_applanguage, {ui_language: value})
            opensPage: true
            command: page.vm.selectLanguageCommand
            Element.xyDown: controls.visible ? null : done
        }
        ListRow {
            id: controls
            width: parent.width
            visible: page.vm.isEditParentalControlsEnabled
            text: PconStrings.profile_settings_header_cd
            opensPage: true
            command: page.vm.parentalControlsCommand
            Element.xyDown: done // nearer would be the button that deletes
        }
        buttons: [
            ActionButton {
                id: done
                text: Strings.btn_done
                description: AccessibilityStrings.profileeditor_save
                isPrimary: true
                command: page.vm.saveProfileCommand
            },
            ActionButton {
                visible: page.vm.canDeleteProfile
                text: Strings.btn_delete_profile
                description: AccessibilityStrings.profileeditor_delete
                isDangerous: true
                command: page.vm.deleteProfileCommand
            }
        ]
    }
}
