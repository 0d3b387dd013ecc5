/*
 * Drives the on-screen keyboards by key events, gamepad, clicks and direct calls, and checks the
 * text that results. A test opens its keyboard with Open, which also gives it the focus, then uses
 * Type for a real keyboard and user_ for the rest. A GridKeyboardControl is asked for its own
 * Text, but a FormKeyboard writes into the target field beside it, so there the field is read.
 */
#include "Platform/Ui/Announcer.h"
#include "Platform/UiTesting/QmlTest.h"
#include "Pryx/UI/Common/Appearance.h"
#include "Pryx/UI/Forms/KeyboardControl.h"

using namespace Pryx::UI;

class Keyboard : public Testing::QmlTest {
protected:
    static void SetUpTestSuite() {
        PrepareAppearance(*Window().engine());
        Imports = "import Pryx.UI.Forms\n";
    }

    // The snippet has to contain a KeyboardControl with the objectName Keyboard, for the returned
    // reference comes from that lookup. The box outside gives a test somewhere else to put the
    // focus.
    KeyboardControl& Open(const QByteArray& keyboard) {
        Show("Item { Box { objectName: 'outside'; y: 500 } " + keyboard + " }");
        auto* control = dynamic_cast<KeyboardControl*>(Find("Keyboard"));
        Focus().TryFocus(control);
        return *control;
    }

    // As a real keyboard does, with the text of the key.
    static bool Type(const QString& text, Qt::KeyboardModifiers modifiers = {}) {
        // Stops at the first key that nobody accepts, so false can leave the characters before it
        // typed. The key code comes from the capital, while the text keeps its case.
        for (const QChar character : text) {
            const int key = character == u'\b' ? Qt::Key_Backspace : character.toUpper().unicode();
            QKeyEvent press(QEvent::KeyPress, key, modifiers, QString(character));
            QCoreApplication::sendEvent(&Window(), &press);
            if (!press.isAccepted())
                return false;
        }
        return true;
    }
};

TEST_F(Keyboard, TypesWithWhateverIsAtHand) {
    KeyboardControl& keyboard = Open("GridKeyboardControl { objectName: 'Keyboard' }");
    EXPECT_EQ(user_.Focused(), "a");
    user_.Press({Qt::Key_Right, Qt::Key_Return});
    user_.Press(Ui::GamepadButton::GamepadA);
    user_.Press(Ui::GamepadButton::GamepadY);
    user_.Click(keyboard.getButtonForKey("7"));
    EXPECT_EQ(keyboard.Text(), "bb 7");
    // X deletes the 7 and leaves "bb ". Then A arrives as a small a, and the backspace takes the 5
    // away again: "bb a ".
    user_.Press(Ui::GamepadButton::GamepadX);
    EXPECT_TRUE(Type("A 5\b"));
    EXPECT_EQ(keyboard.Text(), "bb a ");
    EXPECT_FALSE(Type("!"));
    EXPECT_FALSE(Type("a", Qt::ControlModifier));
    Focus().TryFocus(Find("outside"));
    EXPECT_FALSE(Type("a"));
    EXPECT_EQ(keyboard.Text(), "bb a ");
}

TEST_F(Keyboard, BesideAFieldTypesWithWhateverIsAtHand) {
    KeyboardControl& keyboard = Open(R"(
        FormKeyboard { objectName: 'Keyboard'; y: 200; target: field }
        TextField { id: field; objectName: 'Field' }
    )");
    const auto text = [this] { return Find("Field")->property("text").toString(); };
    Focus().TryFocus(keyboard.getButtonForKey("k"));
    EXPECT_TRUE(Type(" B! é")); // the key with the focus is not meant
    EXPECT_EQ(text(), " B! é");
    EXPECT_EQ(user_.Focused(), "Done");
    EXPECT_TRUE(Type("\b\b "));
    EXPECT_FALSE(Type("b", Qt::ControlModifier));
    // The text is " B! " here. Return types one character, which X deletes, Y adds a second space,
    // and A types the ! from the set that the shoulder button brings.
    user_.Press({Qt::Key_Right, Qt::Key_Down, Qt::Key_Return}); // past its ends
    user_.Press(Ui::GamepadButton::GamepadX);
    user_.Press(Ui::GamepadButton::GamepadY);
    user_.Press(Ui::GamepadButton::GamepadRightShoulder);
    user_.Press(Ui::GamepadButton::GamepadA);
    EXPECT_EQ(text(), " B!  !");
    // Control and A selects everything in the field, so the c replaces the whole text.
    EXPECT_TRUE(Type("a", Qt::ControlModifier));
    EXPECT_TRUE(Type("c"));
    EXPECT_EQ(text(), "c");
}

TEST_F(Keyboard, BesideANameBeginsItWithACapitalUnlessTheUserWantsNone) {
    KeyboardControl& keyboard = Open(R"(
        FormKeyboard { objectName: 'Keyboard'; y: 200; target: field }
        TextField { id: field; objectName: 'Field'; isName: true }
    )");
    const auto type = [&](const QString& keys) {
        for (const QChar key : keys)
            user_.Click(key == '^' ? Find("Shift") : keyboard.getButtonForKey(key));
        return Find("Field")->property("text").toString();
    };
    EXPECT_EQ(type("rob"), "Rob");
    // In the emptied field shift is on by itself, so the ^ turns it off.
    EXPECT_EQ(type("\b\b\b^rob"), "rob");
    // Shift pressed by hand lasts for both letters, unlike the capital that comes by itself.
    EXPECT_EQ(type("^in"), "robIN");
    EXPECT_EQ(type("\b\b\b\b\brob"), "Rob");
    keyboard.SetLanguage("de");
    // The keys of the new language must be laid out before ö and ß can be clicked.
    Ui::UpdateLayout(&keyboard);
    EXPECT_EQ(type(" möß"), "Rob Möß");
}

TEST_F(Keyboard, SaysNoLetterThatAFullFieldDoesNotTake) {
    KeyboardControl& keyboard = Open(R"(
        FormKeyboard { objectName: 'Keyboard'; y: 200; target: field }
        TextField { id: field; input.maximumLength: 2; remark: 'Two letters' }
    )");
    QStringList heard;
    const auto hearing =
        Ui::Announcer::Instance().Announced.Connect([&](Ui::Announcement& said) { heard += said.Text; });
    // The third letter does not fit into two, so the remark is said in its place.
    for (const char* key : {"a", "b", "c"})
        user_.Click(keyboard.getButtonForKey(key));
    EXPECT_EQ(heard, QStringList({"a", "b", "Two letters"}));
}

TEST_F(Keyboard, TellsOnlyWhatItsKeysHaveChanged) {
    KeyboardControl& keyboard = Open("GridKeyboardControl { objectName: 'Keyboard' }");
    int edits = 0;
    QObject::connect(&keyboard, &KeyboardControl::textEdited, [&edits] { ++edits; });
    user_.Press(Ui::GamepadButton::GamepadX); // there is nothing to delete
    keyboard.SetText("from outside");
    EXPECT_EQ(edits, 0);
    keyboard.handleKey("a");
    EXPECT_EQ(edits, 1);
}

TEST_F(Keyboard, HasTheKeysOfTheLanguage) {
    struct Case {
        const char* Keyboard;
        const char* First;
        const char* Last;
        // Empty for a keyboard without a second set, where the shoulder button leaves the keys as
        // they are.
        const char* InputKey;
        const char* FirstOfOtherSet;
    };
    constexpr Case Cases[] = {
        {"GridKeyboardControl { objectName: 'Keyboard'; language: 'ko' }", "ㄱ", "ㅖ", "abc123", "a"},
        {"GridKeyboardControl { objectName: 'Keyboard'; language: 'ja' }", "あ", "小", "abc123", "a"},
        {"GridKeyboardControl { objectName: 'Keyboard'; language: 'de' }", "a", "0", "", "a"},
        {"GridKeyboardControl { objectName: 'Keyboard'; language: 'de-AT' }", "a", "0", "", "a"},
        {"RibbonKeyboardControl { objectName: 'Keyboard'; width: 1000; language: 'ko' }", "a", "z", "123", "0"
        },
    };
    for (const Case& each : Cases) {
        KeyboardControl& keyboard = Open(each.Keyboard);
        const QString keys = keyboard.Keys1() + keyboard.Keys2();
        EXPECT_EQ(keys.first(1), each.First);
        EXPECT_EQ(keys.last(1), each.Last);
        EXPECT_EQ(keyboard.InputKeyLabel(), each.InputKey);
        user_.Press(Ui::GamepadButton::GamepadRightShoulder);
        EXPECT_EQ(keyboard.Keys1().first(1), each.FirstOfOtherSet);
        if (*each.InputKey) {
            EXPECT_EQ(user_.Focused(), each.FirstOfOtherSet);
            user_.Press(Ui::GamepadButton::GamepadRightShoulder);
            EXPECT_EQ(user_.Focused(), each.First);
        }
        // Cleared by hand between the cases, which share the name Keyboard; the framework calls
        // TearDown once more at the end.
        TearDown();
    }
}

TEST_F(Keyboard, TakesLettersWhileAnotherScriptIsShown) {
    KeyboardControl& keyboard = Open("GridKeyboardControl { objectName: 'Keyboard'; language: 'ko' }");
    // ㄱ, ㅏ and ㄱ make 각, and ㅅ goes with the ㅏ after it into 사.
    for (const char* key : {"ㄱ", "ㅏ", "ㄱ", "ㅅ", "ㅏ"})
        keyboard.handleKey(key);
    EXPECT_TRUE(Type("Ab"));
    EXPECT_EQ(keyboard.Text(), "각사ab");
}
