import QtQuick
import Ui
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Forms

// A line to type into, with its name above and what is wrong with it below.
FormInput {
    id: field
    property alias text: input.text
    property alias input: input
    property alias boxTop: box.y
    property string title
    property string icon // before the text
    property string description // for screen readers, where title or hint are not enough
    property string hint
    property string error
    property string remark // in its place, as long as nothing is wrong
    property bool selectsAllOnFocus: false // so that typing replaces it
    property bool isSecret: false
    property bool isRevealed: false
    property bool isFocused: input.activeFocus // only the gallery sets it
    property bool keepsRoomForError: false // so that nothing jumps when it comes
    property string revealDescription
    signal edited // by the user
    signal revealClicked

    isFilled: text !== "" && !error
    wantsCapital: isName && (!text || text.endsWith(" "))
    onIsRevealedChanged: input.deselect() // a user who looks at the password wants to mend it
    onTyped: text => {
        if (isHeld)
            return
        dropSelection()
        const isFull = input.length === input.maximumLength
        input.insert(input.length, text)
        edited()
        echo(isFull ? remark : text)
    }
    onErased: {
        if (isHeld)
            return
        if (!input.selectedText) { // an emoji is two characters
            const last = Array.from(input.text).pop() ?? ""
            input.select(input.length - last.length, input.length)
        }
        const erased = input.selectedText
        input.remove(input.selectionStart, input.selectionEnd)
        edited()
        echo(erased)
    }
    onPasted: text => {
        if (isHeld)
            return
        dropSelection()
        input.insert(input.cursorPosition, isSecret ? text.trim() : text.replace(/[\r\n]+(?=.)/g, " "))
        edited()
    }
    function dropSelection() { // for what comes in its place
        if (input.selectedText === input.text)
            input.clear() // is no edit: an empty field may be refused
        else
            input.remove(input.selectionStart, input.selectionEnd)
    }
    function echo(text: string) { // what the keys on the screen have changed
        const isHidden = isSecret && !isRevealed
        Announcer.say(isHidden ? Strings.fill(AccessibilityStrings.typed_count, {count: input.length})
                               : text === " " ? AccessibilityStrings.cdsearch_space : text)
    }

    implicitWidth: 640
    implicitHeight: box.y + box.height + Math.max(note.visible ? note.height + 10 : 0, keepsRoomForError ? 44 : 0)

    Label {
        id: name
        visible: text
        text: field.title
        color: Theme.textSoft
        font { pixelSize: Theme.small; weight: Font.DemiBold }
    }
    RoundedRectangle {
        id: box
        y: name.visible ? name.height + 12 : 0
        width: parent.width
        height: 76
        radius: Theme.radius
        color: field.isFocused ? Theme.raised : Theme.surface
        border { width: field.isFocused ? 3 : 2; color: field.isFocused ? Theme.text : field.error ? Theme.bad : field.isTarget ? Theme.accent : Theme.line }
        Behavior on color { ColorAnimation { duration: Theme.durationShort } }
        HoverHandler { cursorShape: Qt.IBeamCursor }

        Icon {
            x: 24
            anchors.verticalCenter: parent.verticalCenter
            visible: name
            name: field.icon
            color: Theme.textSoft
        }
        Item { // what a screen reader is told of: of a hidden password only the dots
            id: seen
            readonly property string text: input.displayText
            property alias cursorPosition: input.cursorPosition // a braille display moves it
            readonly property int selectionStart: input.selectionStart
            readonly property int selectionEnd: input.selectionEnd
            readonly property string spoken: field.description || field.title || field.hint
            property string held // what the user finds here; a change would be said while they type
            Binding {
                target: seen
                property: "held"
                value: field.isSecret ? "" : input.text
                when: !input.activeFocus
                restoreMode: Binding.RestoreNone
            }
            anchors { fill: parent; leftMargin: field.icon ? 70 : 24; rightMargin: reveal.visible ? 84 : 24 }
            Accessible.role: Accessible.EditableText
            Accessible.name: spoken
            // Qt hides the name of a secret.
            Accessible.description: Array.of(field.isSecret ? spoken : "", spoken.includes(held) ? "" : held, field.error)
                .filter(part => part).join(", ")
            Accessible.passwordEdit: field.isSecret
            Accessible.editable: true
            Accessible.focusable: true
            Accessible.focused: input.activeFocus
            TextInput {
                id: input
                anchors.fill: parent
                verticalAlignment: TextInput.AlignVCenter
                clip: true
                color: Theme.text
                selectionColor: Theme.accent
                selectedTextColor: Theme.background
                selectByMouse: true
                font { family: Theme.family; pixelSize: Theme.body }
                passwordCharacter: "•"
                echoMode: field.isSecret && !field.isRevealed ? TextInput.Password : TextInput.Normal
                inputMethodHints: field.isSecret ? Qt.ImhSensitiveData | Qt.ImhNoPredictiveText : Qt.ImhNone
                activeFocusOnTab: true
                readOnly: field.isHeld
                onTextEdited: { // what is pasted often ends with its line
                    const end = text.search(/[\r\n]/)
                    if (end < 0)
                        return field.edited()
                    const withoutLineEnds = part => part.replace(/[\r\n]/g, "")
                    const rest = withoutLineEnds(text.slice(end))
                    const place = withoutLineEnds(text.slice(0, cursorPosition)).length
                    remove(end, length) // is an edit, too
                    if (rest)
                        insert(end, rest)
                    cursorPosition = place
                }
                Keys.onPressed: event => {
                    event.accepted = event.matches(StandardKey.Paste)
                    if (event.accepted)
                        field.paste()
                }
                Keys.onReturnPressed: event => { if (!event.isAutoRepeat) field.accepted() }
                Keys.onEnterPressed: event => { if (!event.isAutoRepeat) field.accepted() }
                onActiveFocusChanged: if (activeFocus && field.selectsAllOnFocus) selectAll()
                onReadOnlyChanged: if (!readOnly && activeFocus && field.selectsAllOnFocus) selectAll() // Qt has ended the selection
                cursorDelegate: Rectangle {
                    width: 3
                    color: Theme.accent
                    visible: input.cursorVisible
                    SequentialAnimation on opacity {
                        running: input.cursorVisible
                        loops: Animation.Infinite
                        PauseAnimation { duration: 500 }
                        PropertyAction { value: 0 }
                        PauseAnimation { duration: 500 }
                        PropertyAction { value: 1 }
                    }
                }
            }
        }
        Label {
            anchors { left: seen.left; right: seen.right; verticalCenter: parent.verticalCenter }
            visible: !input.text && !input.preeditText
            text: field.hint
            color: Theme.textFaint
            Accessible.ignored: true
        }
        Pressable {
            id: reveal
            visible: field.isSecret
            anchors { right: parent.right; rightMargin: 10; verticalCenter: parent.verticalCenter }
            width: 56
            height: 56
            description: field.revealDescription
            // After a click here, the user types on.
            Element.onGettingFocus: change => { if (change.state === Input.Pointer) change.trySetNewFocusedElement(input) }
            onClicked: {
                field.isRevealed = !field.isRevealed
                field.revealClicked()
            }
            RoundedRectangle {
                anchors.fill: parent
                radius: width / 2
                color: reveal.isFocused ? Theme.text : reveal.isHovered ? Theme.glass : "transparent"
            }
            Icon {
                anchors.centerIn: parent
                name: field.isRevealed ? "eye-off" : "eye"
                color: reveal.isFocused ? Theme.background : Theme.textSoft
            }
        }
    }
    Label {
        anchors { top: box.bottom; topMargin: 10 }
        visible: text && !note.visible
        text: field.remark
        color: Theme.textFaint
        font.pixelSize: Theme.small
    }
    RefusalNote { id: note; anchors { top: box.bottom; topMargin: 10 } maximumWidth: field.width; text: field.error }
}
