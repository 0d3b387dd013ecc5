import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Forms
import Pryx.UI.Profiles
import Pryx.UI.Shell

UiLanguageSelectionPageCode {
    id: page
    narrated: frame.narrated
    ChoiceFrame {
        id: frame
        vm: page.vm
        heading: Strings.ui_language_setting
        sentence: Strings.ui_language_copy
        readonly property int columns: languages.count > 6 ? 3 : 1
        contentWidth: columns > 1 ? 1200 : 600
        Flow {
            width: parent.width
            Repeater {
                id: languages
                model: page.vm.languages
                CheckBox {
                    id: language
                    required property var modelData
                    width: Math.floor(parent.width / frame.columns)
                    isRadio: true
                    text: modelData.name
                    isChecked: modelData.code === page.vm.selectedCode
                    command: page.vm.languageSelectedCommand
                    parameter: modelData.code
                    Component.onCompleted: if (isChecked) page.initialFocus = language
                }
            }
        }
    }
}
