import QtQuick
import Ui
import Pryx.Logic.Startup
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Shell
import Pryx.UI.Startup

// What the start may ask of the user on the way: an update, or that staff sign on. Mostly nothing.
SplashPageCode {
    id: page
    readonly property int step: vm.updateState

    PageContent {
        vm: page.vm
        visible: page.step !== SplashStep.Sso
        SplashView {
            anchors.fill: parent
            vm: page.vm
            isWaiting: page.step === SplashStep.None

            Column {
                anchors.horizontalCenter: parent.horizontalCenter
                width: Math.min(parent.width - 2 * Theme.gap, 720)
                spacing: 32
                BalancedLabel {
                    width: parent.width
                    text: [
                        "",
                        Strings.SplashPage_UpdateAvailableText,
                        Strings.SplashPage_UpdateInstallingText,
                        Strings.SplashPage_UpdateInstalledText,
                        Strings.SplashPage_UpdateFailedText
                    ][page.step] ?? ""
                    horizontalAlignment: Text.AlignHCenter
                    color: Theme.textSoft
                    onTextChanged: if (text) Announcer.say(text)
                }
                ProgressLine {
                    width: parent.width
                    visible: page.step === SplashStep.Installing
                    progress: page.vm.installationProgressValue
                }
                ActionButton { // one for all steps, so that it keeps the focus
                    readonly property bool hasFailed: page.step === SplashStep.Failed
                    anchors.horizontalCenter: parent.horizontalCenter
                    visible: hasFailed || page.step === SplashStep.Available || page.step === SplashStep.Installing
                    isPrimary: true
                    text: hasFailed ? Strings.SplashPage_LaunchButtonLabel : Strings.SplashPage_InstallButtonLabel
                    command: hasFailed ? page.vm.launchCommand : page.vm.installCommand
                }
            }
        }
    }
    Loader {
        anchors.fill: parent
        active: page.step === SplashStep.Sso
        sourceComponent: StaffSignOn { splash: page.vm }
    }
}
