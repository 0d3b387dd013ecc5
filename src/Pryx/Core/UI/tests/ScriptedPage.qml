import QtQuick
import PryxTests
import UiTesting

ScriptedPageCode {
    Row {
        Box { objectName: "First" }
        Box { objectName: "Second" }
    }
}
