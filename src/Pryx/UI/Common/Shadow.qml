import QtQuick

// Soft, below what it fills. A picture stretched in nine parts: it costs nothing while things move.
BorderImage {
    anchors { fill: parent; margins: -64; topMargin: -48; bottomMargin: -80 }
    source: "image://icons/shadow"
    border { left: 90; right: 90; top: 90; bottom: 90 }
}
