#include "Kest/Sdk/tests/LocalSession.h"

using namespace Kest::Sdk;
using namespace Kest::Sdk::Orchestration::Requests;
using namespace Testing;

static const QString registration = "/graph/registerDevice";
static const QString exchange = "/token";
static const QString activeSession = "/graph/activeSession";

TEST_F(LocalSessionTest, OnlyTheFirstStartRegistersTheDevice) {
    const auto first = Start();
    const QString device = RunToEnd(first->GetSessionAsync())->Device->Id;
    EXPECT_EQ(outside_->Count(registration), 1);
    EXPECT_FALSE(first->IsAuthorized("kest"));

    const QByteArray stored = RunToEnd(machine_.Cache->ReadAsync("kest.sdk.quillon.prod/Access.json"));
    EXPECT_FALSE(stored.startsWith('{'));
    EXPECT_FALSE(stored.contains(RunToEnd(first->GetSessionTokenAsync()).toUtf8()));

    outside_->Requests.clear();
    const auto second = Start();
    EXPECT_EQ(RunToEnd(second->GetSessionAsync())->Device->Id, device);
    EXPECT_EQ(outside_->Count(registration) + outside_->Count(exchange), 0);
    EXPECT_EQ(outside_->Count("/graph/updateDeviceOperatingSystem"), 1);
}
