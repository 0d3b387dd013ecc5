import QtQuick
import Ui
import Pryx.Logic.Profiles
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Forms
import Pryx.UI.Shell

// What the modals that add and edit a profile have in common: the picture, the name, and below them their settings.
QuestionFrame {
    id: frame
    required property ProfileViewModelBase editor
    property string nameDescription
    property string avatarDescription // with the placeholder avatar_name
    property bool savesAfterName: true // else the return key leads on to the settings
    default property alias settings: settings.data
    property alias buttons: buttons.data
    readonly property alias nameBox: name

    function onOrOff(isOn: bool): string { return isOn ? Strings.toggle_on : Strings.toggle_off }

    vm: editor
    sentence: editor.defaultProfileMessage
    input: name

    Row {
        width: parent.width
        height: name.y + name.height // with the room for a refusal, which the row below would cover when it has focus
        spacing: Theme.gap
        AvatarControl {
            id: picture
            avatarDiameter: 120
            avatar: frame.editor.profileAvatar
            profileName: frame.editor.nameField.text
            HoverHandler { cursorShape: Qt.PointingHandCursor }
            TapHandler { onTapped: frame.editor.profileIconCommand.execute() } // keys have the row below
        }
        ValidationTextBox {
            id: name
            y: 22
            width: parent.width - x
            field: frame.editor.nameField
            hint: Strings.profile_name_placeholder
            input.objectName: "ProfileName"
            input.maximumLength: frame.editor.profileNameMaximumLength
            isName: true
            remark: text.length < input.maximumLength ? ""
                : frame.editor.fill(Strings.profile_name_limit, {character_limit: input.maximumLength})
            description: frame.nameDescription
            onAccepted: frame.savesAfterName ? frame.editor.saveProfileCommand.execute() : FocusManager.tryFocus(settings)
        }
    }
    Connections {
        target: frame.editor
        function onMoveFocusToName() { FocusManager.tryFocus(name.input) }
    }
    Column {
        id: settings
        x: -Theme.gap // their texts stand below the heading
        width: parent.width + 2 * Theme.gap
        ListRow {
            width: parent.width
            text: Strings.profile_icon
            value: frame.editor.profileAvatar?.title ?? ""
            description: value ? frame.editor.fill(frame.avatarDescription, {avatar_name: value}) : text
            opensPage: true
            command: frame.editor.profileIconCommand
        }
    }
    Row { id: buttons; topPadding: 16; spacing: 20 }
}
