// Titles that need a licence: the exchange runs, and the viewer is told why nothing plays.
#include "FilmTest.h"

using Licence = FilmTest;

// The player asks for a decryptor only when it has accepted the service's licence: see the next test.
TEST_F(Licence, IsFetchedAndThenTheDeviceCanNotPlayTheTitle) {
    service_->Options.ProtectedTitles += Film();
    StartAtHome();
    Open();
    const auto isTold = [&] { return Texts().join(' ').contains("can’t be played on this device"); };
    EXPECT_TRUE(user_->WaitUntil(isTold)) << WhatIsSeen();
    EXPECT_EQ(alerts_.Lines.size(), 1) << WhatIsSeen();
}

TEST_F(Licence, ARefusalIsToldWithTheServicesOwnReason) {
    service_->Options.ProtectedTitles += Film();
    AddFault(R"({"where": "/licences", "status": 403, "code": "stream-concurrency-violation"})");
    StartAtHome();
    Open();
    const auto isTold = [&] { return !alerts_.Lines.filter("Media Update Failed").isEmpty(); };
    EXPECT_TRUE(user_->WaitUntil(isTold)) << WhatIsSeen();
    EXPECT_EQ(alerts_.Lines.filter("DRM Error"), QStringList());
}
