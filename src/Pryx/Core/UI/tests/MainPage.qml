import QtQuick
import PryxTests
import Ui
import UiTesting

MainPageCode {
    id: page
    Box { objectName: "Menu" }
    Frame {
        objectName: "InnerFrame"
        name: "InnerFrame"
        x: 150
        width: page.width - x
        height: page.height
        loadingView: Box { objectName: "Loading"; required property PageViewModel vm }
    }
}
