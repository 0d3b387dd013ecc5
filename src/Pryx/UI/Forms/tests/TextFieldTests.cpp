#include "Platform/UiTesting/QmlTest.h"
#include "Pryx/UI/Common/Appearance.h"

#include <QAccessible>

class TextFields : public Testing::QmlTest {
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
    for (QQuickItem* item = Focus().GetFocusedElement(); !told; item = item->parentItem())
        told = QAccessible::queryAccessibleInterface(item);
    ASSERT_TRUE(told->textInterface());
    EXPECT_TRUE(told->state().focused && told->state().passwordEdit);
    EXPECT_EQ(told->textInterface()->text(0, 3), "•••");
    EXPECT_EQ(told->text(QAccessible::Description), "Password");
    field->setProperty("isRevealed", true);
    EXPECT_EQ(told->textInterface()->text(0, 3), "abc");
}
