import Pryx.Logic.Strings
import Pryx.UI.Settings

LogoutAllDevicesPageCode {
    id: page
    narrated: [statement.heading, statement.sentence]
    Statement {
        id: statement
        vm: page.vm
        icon: "leave"
        heading: Strings.log_out_all_devices_logged_out_title
        sentence: page.vm.message
    }
}
