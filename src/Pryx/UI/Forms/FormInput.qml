import QtQuick

// The base of all that takes characters: what a FormKeyboard types into.
Item {
    property bool isNumeric: false
    signal typed(string text)
    signal erased
    signal accepted // by the return key
}
