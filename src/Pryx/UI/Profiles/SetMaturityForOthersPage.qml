import QtQuick
import Pryx.Logic.Profiles
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Profiles
import Pryx.UI.Shell

SetMaturityForOthersPageCode {
    id: page
    modalBackground: Theme.background
    narrated: frame.narrated
    QuestionFrame {
        id: frame
        vm: page.vm
        above: ProfileLine { vm: page.vm }
        heading: DrevikStrings.update_others_title
        sentence: page.vm.updateOthersDescription
        Repeater {
            model: page.vm.otherProfiles
            ListRow {
                id: row
                required property ProfileMaturityItemViewModel item
                objectName: item.name
                width: parent.width
                height: 112
                description: item.name + ", " + rating.spoken
                isSwitch: true
                isChecked: item.isChecked
                command: page.vm.toggleCommand
                parameter: item
                AvatarControl { x: 20; y: 20; avatarDiameter: 72; avatar: row.item.avatar; profileName: row.item.name }
                Label { x: 112; y: 20; text: row.item.name; color: row.ink; font.weight: Font.DemiBold; Accessible.ignored: true }
                RichTextBlockImageControl {
                    id: rating
                    x: 112
                    y: 58
                    width: row.width - 220
                    text: DrevikStrings.update_others_profile_setto
                    richTextBlockImageModel: page.vm.highestRatingImage
                    color: row.inkSoft
                    pictureGround: row.isFocused ? Theme.background : "transparent"
                    font.pixelSize: Theme.small
                }
            }
        }
        ActionButton { isPrimary: true; width: parent.width; text: DrevikStrings.btn_save_streaming; command: page.vm.saveCommand }
        Footnote { text: DrevikStrings.update_maturity_anytime_reminder }
    }
}
