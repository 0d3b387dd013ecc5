import QtQuick
import Pryx.UI.Startup

SplashPageCode {
    SplashView { anchors.fill: parent }
}
