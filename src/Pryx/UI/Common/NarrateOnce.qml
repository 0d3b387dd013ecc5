import QtQuick

// Screen readers read the name of the item around it at its first focus, and no more after that.
Item {
    id: once
    property int focusCount: 0

    Connections {
        target: once.parent
        function onActiveFocusChanged() {
            if (once.parent.activeFocus && ++once.focusCount === 2)
                once.parent.Accessible.name = ""
        }
    }
}
