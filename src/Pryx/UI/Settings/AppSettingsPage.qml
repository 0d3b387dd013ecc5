import QtQuick
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Forms
import Pryx.UI.Settings
import Pryx.UI.Shell

AppSettingsPageCode {
    id: page
    narrated: frame.narrated
    initialFocus: saveData.isChecked ? saveData : moderate.isChecked ? moderate : automatic

    component Option: CheckBox {
        width: parent.width
        isRadio: true
        isChecked: page.vm.dataUsageType === parameter
        command: page.vm.selectDataUsageCommand
    }

    ListFrame {
        id: frame
        vm: page.vm
        heading: Strings.app_settings_title
        sentence: Strings.settings_datausage_pageheader

        Option {
            id: automatic
            parameter: "Automatic"
            text: Strings.settings_datausage_tier1_header
            detail: page.vm.automaticDataUsageBody
        }
        Option {
            id: moderate
            parameter: "Moderate"
            text: Strings.settings_datausage_tier2_header
            detail: Strings.settings_datausage_tier2_body
        }
        Option {
            id: saveData
            parameter: "SaveData"
            text: Strings.settings_datausage_tier3_header
            detail: Strings.settings_datausage_tier3_body
        }
        Footnote { x: Theme.gap; width: parent.width - 2 * x; topPadding: Theme.gap; text: Strings.settings_datausage_help }
    }
}
