import QtQuick

// Soft, below what it fills. A picture stretched in nine parts: it costs nothing while things move.
BorderImage {
    anchors { fill: parent; margins: -30; topMargin: -18; bottomMargin: -42 }
    source: "image://icons/shadow"
    border { left: 46; right: 46; top: 46; bottom: 46 }
}
