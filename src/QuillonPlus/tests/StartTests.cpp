#include "ApplicationTest.h"

using Start_ = ApplicationTest;

TEST_F(Start_, LeadsFromABareProcessToTheFirstPage) {
    Start();
    EXPECT_TRUE(Shows("The home page is still being built."))
        << (Texts() + alerts_.Lines).join('\n').toStdString();
    user_->SavePicture("start");
}
