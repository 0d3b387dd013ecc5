pragma Singleton
import QtQuick

// The views of a slow start follow one another: each finds here whether the one before has shown its dots, and since
// when, and goes on.
QtObject {
    property int patience: 8000 // then, 10 s after the start, the user learns what it waits for
    readonly property var dots: ({ firstSeen: 0, lastSeen: 0 })
    function areFresh(): bool { return Date.now() - dots.lastSeen < 1000 }
    function takeLong(): bool { return areFresh() && dots.lastSeen - dots.firstSeen >= patience }
    function see() {
        if (!areFresh())
            dots.firstSeen = Date.now()
        dots.lastSeen = Date.now()
    }
}
