import QtQuick
import Streaming
import Pryx.UI.Shell
import Pryx.UI.Subscribe

LumraIntroPageCode {
    id: page
    restoresFocus: false

    PageContent {
        vm: page.vm
        VideoView { anchors.fill: parent; player: page.vm.player }
    }
}
