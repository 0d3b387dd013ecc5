#include "ApplicationTest.h"

using Home = ApplicationTest;

TEST_F(Home, BackLeadsToTheTileThatWasLeft) {
    Start();
    ASSERT_TRUE(Shows("New this month"));
    user_->Press({Qt::Key_Down, Qt::Key_Down, Qt::Key_Right, Qt::Key_Right});
    const QString left = user_->Focused();
    user_->Press(Qt::Key_Return);
    EXPECT_NE(user_->Focused(), left);
    user_->Press(Qt::Key_Escape);
    EXPECT_TRUE(Testing::Driver::WaitUntil([&] { return user_->Focused() == left; }))
        << user_->Focused().toStdString();
}
