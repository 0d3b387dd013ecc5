import Pryx.UI.Common
import Pryx.UI.Shell

MessagePageCode {
    id: page
    initialFocus: message.firstFocus
    narrated: [card]

    Card {
        id: card
        description: message.narrationText
        MessageControl { id: message; width: parent.width; message: page.vm.messageViewModel }
    }
}
