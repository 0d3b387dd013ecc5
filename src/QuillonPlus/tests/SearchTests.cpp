#include "ApplicationTest.h"
#include "Pryx/Logic/Search/SearchPageViewModel.h"

using namespace Pryx::Logic;

class Search_ : public ApplicationTest {
protected:
    void Open() {
        Start();
        ASSERT_TRUE(Shows("New this month"));
        app_->Services().Resolve<INavigationService>()->NavigateToPage(NavigationPage::SearchPage);
        ASSERT_TRUE(Shows("Browse by genre")) << (Texts() + alerts_.Lines).join('\n').toStdString();
    }

    void Type(const QString& text) {
        for (const QChar letter : text) {
            QKeyEvent press(QEvent::KeyPress, letter.toUpper().unicode(), Qt::NoModifier, letter);
            QCoreApplication::sendEvent(&app_->Window(), &press);
        }
    }
};

TEST_F(Search_, OneTypesOpensATitleAndComesBackToTheResults) {
    Open();
    Type("harb");
    ASSERT_TRUE(Shows("Harbour of Glass"));
    user_->Press({Qt::Key_Down, Qt::Key_Down});
    user_->SavePicture("search");
    const QString left = user_->Focused();
    user_->Press(Qt::Key_Return);
    ASSERT_TRUE(Testing::Driver::WaitUntil([this] { return !Texts().contains("Harbour of Glass"); }));
    user_->Press(Qt::Key_Escape);
    ASSERT_TRUE(Shows("Harbour of Glass"));
    EXPECT_TRUE(Texts().contains("harb"));
    EXPECT_TRUE(Testing::Driver::WaitUntil([&] { return user_->Focused() == left; }));
}
