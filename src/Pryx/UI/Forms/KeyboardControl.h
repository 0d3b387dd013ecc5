#pragma once
// KeyboardControl: an on-screen keyboard, without a look. It edits its text as the script of the language
// wants it; beside a form, the field does. While it has focus, a real keyboard and the buttons of a game pad
// type too: X deletes, Y is a space, the right shoulder changes the set of keys.
//     GridKeyboardControl { text: page.vm.searchText; onTextEdited: page.vm.searchText = text }
//     FormKeyboard { target: passwordBox }

#include "Platform/Ui/Control.h"
#include "Pryx/Logic/Forms/KeyboardLayout.h"

namespace Pryx::UI {

namespace KeyboardInputState {
Q_NAMESPACE
QML_ELEMENT
enum State { Primary, Secondary };
Q_ENUM_NS(State)
} // namespace KeyboardInputState

namespace KeyboardKind {
Q_NAMESPACE
QML_ELEMENT
enum Kind {
    Grid,
    Ribbon, // all keys in one line, the same in every language
    Form,   // the others type into a field, which takes whatever a real keyboard has
    Name,   // with the letters of the language
    Code
};
Q_ENUM_NS(Kind)
} // namespace KeyboardKind

class KeyboardControl : public Ui::Control {
    Q_OBJECT
    QML_NAMED_ELEMENT(KeyboardControlCode)
    PROPERTY(QString, Text, text, "")
    PROPERTY(Pryx::UI::KeyboardKind::Kind, Kind, kind, KeyboardKind::Grid)
    PROPERTY(QString, Language, language)       // at first that of the application
    PROPERTY(bool, IsCapital, isCapital, false) // what the letters on the screen type
    PROPERTY(Pryx::UI::KeyboardInputState::State, InputState, inputState, KeyboardInputState::Primary)
    // The key that is held down by a button of the pad, and shows it.
    PROPERTY(QString, HeldKey, heldKey)
    Q_PROPERTY(QString keys1 READ Keys1 NOTIFY keysChanged FINAL)
    Q_PROPERTY(QString keys2 READ Keys2 NOTIFY keysChanged FINAL)
    Q_PROPERTY(int columns READ Columns NOTIFY keysChanged FINAL)
    Q_PROPERTY(QString inputKeyLabel READ InputKeyLabel NOTIFY keysChanged FINAL
    ) // of the other set; empty: none

public:
    explicit KeyboardControl(QQuickItem* parent = nullptr);

    QString Keys1() const { return Shown().Keys1; }
    QString Keys2() const { return Shown().Keys2; }
    int Columns() const { return Shown().Columns; }
    QString InputKeyLabel() const { return layout_.HasTwoSets() ? Hidden().SwitchLabel : QString(); }

    Q_INVOKABLE void handleKey(const QString& key);
    Q_INVOKABLE QQuickItem* getButtonForKey(const QString& key) const; // null when it is not shown
    static QString BackspaceKey() { return Logic::BackspaceCharacter; }
    static QString SpaceKey() { return Logic::SpaceCharacter; }

Q_SIGNALS:
    void keysChanged();
    void textEdited();              // by a key, not from outside
    void typed(const QString& key); // for the field

protected:
    void OnPropertyChanged(const QString& name) override;
    void OnApplyTemplate() override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;

private:
    const Logic::KeySet& Shown() const;
    const Logic::KeySet& Hidden() const;
    bool HasField() const { return Kind() >= KeyboardKind::Form; }
    QString FindKey(const QString& typed) const; // in both sets
    bool GoAround(Ui::Direction direction);
    void UpdateLayout();
    void SwitchInput();

    Logic::KeyboardLayout layout_;
    Ref<Logic::IKeyboardTextProvider> textProvider_;
};

} // namespace Pryx::UI
