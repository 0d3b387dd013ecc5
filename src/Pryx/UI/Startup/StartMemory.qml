pragma Singleton
import QtQuick

// The views of a slow start follow one another: each finds here whether the one before has shown its dots, and goes on.
QtObject {
    readonly property var dots: ({ lastSeen: 0 })
    function areFresh(): bool { return Date.now() - dots.lastSeen < 1000 }
    function see() { dots.lastSeen = Date.now() }
}
