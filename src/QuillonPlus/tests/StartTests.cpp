#include "ApplicationTest.h"

using Start_ = ApplicationTest;

TEST_F(Start_, LeadsFromABareProcessToHome) {
    Start();
    EXPECT_TRUE(Shows("New this month")) << (Texts() + alerts_.Lines).join('\n').toStdString();
    user_->SavePicture("home");
}
