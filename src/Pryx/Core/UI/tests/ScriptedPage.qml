import QtQuick
import PryxTests
import UiTesting

ScriptedPageCode {
    narrated: [title, empty, subtitle]
    Text { id: title; text: "Season 2" }
    Text { id: empty }
    Item { id: subtitle; Accessible.role: Accessible.StaticText; Accessible.name: "Eight episodes" }
    Row {
        Box { objectName: "First" }
        Box { objectName: "Second" }
    }
}
