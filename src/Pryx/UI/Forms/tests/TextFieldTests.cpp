#include "Platform/UiTesting/QmlTest.h"
#include "Pryx/UI/Common/Appearance.h"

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
