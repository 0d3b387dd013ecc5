import QtQuick

// What a tab shows. It is made when it is first seen, and stays as the user has left it.
Loader {
    anchors.fill: parent
    active: false
    onVisibleChanged: if (visible) active = true
    Component.onCompleted: if (visible) active = true
}
