import QtQuick
import Ui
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
            Element.onBringIntoViewRequested: request => { // the heading comes back with the first line
                const rect = request.targetRect
                request.targetRect = Qt.rect(rect.x, rect.y - 160, rect.width, rect.height + 180)
            }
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
