import Pryx.UI.Common
import Pryx.UI.Shell

MessagePageCode {
    id: page
    mustBeSeen: true
    initialFocus: message.firstFocus

    Card {
        description: message.narrationText
        MessageControl { id: message; width: parent.width; message: page.vm.messageViewModel }
    }
}
