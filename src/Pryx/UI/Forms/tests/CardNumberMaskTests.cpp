/*
 * Types into a TextField with a CardNumberMask by key events sent to the window, and checks how
 * text and caret follow.
 */
#include "Platform/UiTesting/QmlTest.h"
#include "Pryx/UI/Common/Appearance.h"

using CardNumberField = Testing::QmlTest;

TEST_F(CardNumberField, GroupsItsDigitsWhileOneTypes) {
    Pryx::UI::PrepareAppearance(*Window().engine());
    Imports = "import Pryx.UI.Forms\n";
    Show("TextField { id: number; objectName: 'Field'; CardNumberMask { field: number } }");
    auto* input = Find("Field")->property("input").value<QQuickItem*>();
    Focus().TryFocus(input);
    const auto type = [](Qt::Key key, const QString& text = {}) {
        QKeyEvent press(QEvent::KeyPress, key, Qt::NoModifier, text);
        QCoreApplication::sendEvent(&Window(), &press);
    };
    // Six keys give five digits, for the x is dropped, and a space follows the fourth.
    for (const QChar digit : QString("41x112"))
        type(Qt::Key(digit.toUpper().unicode()), digit);
    EXPECT_EQ(input->property("text").toString(), "4111 2");
    // The presses build on each other: a row starts from the text and caret that the row above
    // left.
    const struct {
        Qt::Key Key;
        const char* Shown;
        int Caret;
    } presses[] = {
        {Qt::Key_Left, "4111 2", 5},
        {Qt::Key_Backspace, "4112 ", 3}, // the space goes with its digit
        {Qt::Key_Home, "4112 ", 0},
        {Qt::Key_Delete, "112", 0},
    };
    for (const auto& press : presses) {
        type(press.Key);
        EXPECT_EQ(input->property("text").toString(), press.Shown);
        EXPECT_EQ(input->property("cursorPosition").toInt(), press.Caret);
    }
    // The caret stands at 0, yet 34 lands behind 112, which makes 11234 and so 1123 4.
    QMetaObject::invokeMethod(Find("Field"), "typed", Q_ARG(QString, "34")); // by the keys on the screen
    EXPECT_EQ(input->property("text").toString(), "1123 4");
}
