import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Settings

HelpPageCode {
    id: page
    narrated: [vm.loadedNarrationString]
    Statement {
        vm: page.vm
        icon: "help"
        heading: Strings.settings_helpscreen_title
        sentence: Strings.settings_helpscreen_copy
        SelectableParagraph {
            takesKeys: true // for want of a button
            text: Strings.settings_helpscreen_url
            color: Theme.text
            horizontalAlignment: Text.AlignHCenter
            font { pixelSize: Theme.title; weight: Font.DemiBold }
        }
    }
}
