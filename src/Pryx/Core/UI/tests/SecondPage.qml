import QtQuick
import PryxTests
import UiTesting

SecondPageCode {
    Row {
        Box { objectName: "First" }
        Box { objectName: "Second" }
    }
}
