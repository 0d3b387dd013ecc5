/*
 * Checks text fields for where the focus goes, what a screen reader can learn of a password, and
 * how text passes between a ValidationTextBox and its FormField. The tests of the fixture use the
 * window of QmlTest. The last two tests belong together: one starts the other by name in a process
 * of its own, and judges it by the line it says.
 */
#include "Platform/Testing/Child.h"
#include "Platform/Testing/ScreenReader.h"
#include "Platform/Testing/XServer.h"
#include "Platform/UiTesting/QmlTest.h"
#include "Pryx/Logic/Forms/FormField.h"
#include "Pryx/UI/Common/Appearance.h"

#include <QAccessible>
#include <QClipboard>
#include <QGuiApplication>
#include <QQmlContext>

using namespace Testing;

class TextFields : public QmlTest {
protected:
    static void SetUpTestSuite() {
        Pryx::UI::PrepareAppearance(*Window().engine());
        Imports = "import Pryx.UI.Forms\n";
    }
};

// After looking at the password, the user types on, and sends it.
TEST_F(TextFields, KeepTheFocusWhenThePasswordIsRevealed) {
    Show(R"(TextField {
        objectName: "Field"
        isSecret: true
        text: "abc"
        revealDescription: "Reveal"
        property bool isSent: false
        onAccepted: isSent = true
    })");
    QQuickItem* field = Find("Field");
    Focus().TryFocus(field);
    // Hits the button at the right edge that reveals the password. The Return below reaches
    // onAccepted only if the field still has the focus after that.
    user_.Click(field, {field->width() - 30, 38});
    EXPECT_TRUE(field->property("isRevealed").toBool());
    user_.Press(Qt::Key_Return);
    EXPECT_TRUE(field->property("isRevealed").toBool());
    EXPECT_TRUE(field->property("isSent").toBool());
}

// Screen readers read single letters as the cursor moves over them.
TEST_F(TextFields, TellAHiddenPasswordToNobody) {
    Show(R"(TextField { objectName: "Field"; title: "Password"; isSecret: true; text: "abc" })");
    QQuickItem* field = Find("Field");
    Focus().TryFocus(field);
    QAccessibleInterface* told = nullptr;
    // The focused item may have no accessible interface itself, so the search climbs through its
    // parents to the nearest one that has.
    for (QQuickItem* item = Focus().GetFocusedElement(); !told; item = item->parentItem())
        told = QAccessible::queryAccessibleInterface(item);
    ASSERT_TRUE(told->textInterface());
    EXPECT_TRUE(told->state().focused && told->state().passwordEdit);
    EXPECT_EQ(told->textInterface()->text(0, 3), "•••");
    EXPECT_EQ(told->text(QAccessible::Description), "Password");
    field->setProperty("isRevealed", true);
    EXPECT_EQ(told->textInterface()->text(0, 3), "abc");
}

TEST_F(TextFields, ShortenNoTextThatTheUserHasNotTouched) {
    const auto name = New<Pryx::Logic::FormField>();
    name->SetText("Grandma and Grandpa");
    Window().rootContext()->setContextProperty("name", name.Get());
    Show(R"(ValidationTextBox { objectName: "Field"; field: name; input.maximumLength: 12 })");
    // The box shows the first 12 of 19 characters, and the cut does not travel back into the
    // FormField.
    EXPECT_EQ(Find("Field")->property("text"), "Grandma and ");
    EXPECT_EQ(name->Text(), "Grandma and Grandpa");
    name->SetText("Robin");
    EXPECT_EQ(Find("Field")->property("text"), "Robin");
    TearDown(); // before the name goes
}

TEST_F(TextFields, TakeNothingAroundAPastedPassword) {
    const auto password = New<Pryx::Logic::FormField>();
    Window().rootContext()->setContextProperty("password", password.Get());
    Show(R"(ValidationTextBox { objectName: "Field"; field: password; isSecret: true })");
    Focus().TryFocus(Find("Field"));
    const auto paste = [](const QString& text) {
        QGuiApplication::clipboard()->setText(text);
        QKeyEvent press(QEvent::KeyPress, Qt::Key_V, Qt::ControlModifier);
        QCoreApplication::sendEvent(&Window(), &press);
    };
    paste(" harbour \r\n");
    EXPECT_EQ(password->Text(), "harbour");
    user_.Press(Qt::Key_Home);
    // Home has put the caret before harbour, so this goes in front, and its line breaks vanish.
    // The hyphen then lands between the two words.
    paste("lan\ntern\n");
    paste("-");
    EXPECT_EQ(password->Text(), "lantern-harbour");
    EXPECT_EQ(Find("Field")->property("text"), password->Text());
    password->SetText({});
    Find("Field")->setProperty("isSecret", false);
    // Without isSecret a line break between words becomes a space, and the one at the end still
    // goes.
    paste("The\nVarn Ferry\n");
    EXPECT_EQ(password->Text(), "The Varn Ferry");
    TearDown(); // before the password goes
}

TEST(Child, DISABLED_ForgetsAPassword) {
    // Static, so that the handler can reach it without a capture, which a plain function pointer
    // does not allow.
    static QStringList told;
    const auto note = [](QAccessibleEvent* event) {
        // A text change that is announced adds its text to the list, and so shows up in the line
        // said at the end.
        if (const auto* change = dynamic_cast<QAccessibleTextUpdateEvent*>(event))
            told += change->textRemoved() + change->textInserted();
    };
    QQuickView window;
    Pryx::UI::PrepareAppearance(*window.engine());
    window.show();
    Driver::WaitUntil([] { return QAccessible::isActive(); });
    QAccessible::installUpdateHandler(note);
    const auto password = New<Pryx::Logic::FormField>();
    password->SetText("lantern");
    QQmlComponent component(window.engine());
    component.setData("import Pryx.UI.Forms; ValidationTextBox { isSecret: true }", {});
    const std::unique_ptr<QObject> box(
        component.createWithInitialProperties({{"field", QVariant::fromValue(password.Get())}})
    );
    told += box->property("text").toString().size() == 7 ? "shown" : "not shown";
    password->SetText({});
    told += box->property("text").toString().isEmpty() ? "gone" : "still there";
    Child::Say(told.join(", "));
}

TEST(TextFieldsOnADesktop, ForgetAPasswordWithoutAWord) {
    const Bus desktop;
    const XServer display;
    const ScreenReader reader(desktop);
    const QTemporaryDir folder;
    // The child waits until accessibility is active, so the screen reader is up before it starts.
    // Just these two words mean that no text change was told.
    EXPECT_EQ(Child(folder.path(), "ForgetsAPassword").ReadLine(), "shown, gone");
}
