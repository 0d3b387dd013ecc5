#include "ApplicationTest.h"

using Start_ = ApplicationTest;

TEST_F(Start_, LeadsFromABareProcessToTheFirstPage) {
    Start();
    EXPECT_TRUE(Shows("This is where the HomePage will be. It is not part of the application yet."))
        << (Texts() + alerts_.Lines).join('\n').toStdString();
    user_->SavePicture("start");
}
