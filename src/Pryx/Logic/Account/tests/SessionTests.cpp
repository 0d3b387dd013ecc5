/*
 * Tests signing in, sensitive changes and the passing on of log entries. The first two tests drive
 * IKestSignIn against a local service and judge by Count() which requests were needed, for example
 * whether a second login created another account. The last needs no session: it sends events
 * through SdkLogSinkProxy into a sink that keeps them as text.
 */
#include "Kest/Sdk/tests/LocalSession.h"
#include "Pryx/Logic/Account/IdentityService.h"
#include "Pryx/Logic/Diagnostics/SdkSessionService.h"

using namespace Pryx;
using namespace Pryx::Logic;

namespace {
class IdentityTest : public LocalSessionTest {
protected:
    int Count(const char* path) const { return outside_->Count(path); }

    Ref<Kest::Sdk::SdkSession> session_ = Start();
    Ref<IKestSignIn> identity_ = New<IdentityService>(session_);
};
} // namespace

TEST_F(IdentityTest, SigningInNeedsNoMoreThanAnIdentity) {
    const QString email = "new@quillon.example";
    RunToEnd(session_->KestIdentity->CreateIdentityAsync(email, "harbour-9", {{"a", 1}}));
    EXPECT_FALSE(identity_->IsLoggedIn());

    LocalService::Fault fault; // it has no account yet
    fault.Where = "account/createAccountGrant";
    fault.Status = 404;
    fault.Code = "account.not.found";
    // The fault hits one grant request. The login then creates the account and asks again, which
    // gives one request to /account and two to /account/grant.
    fault.Times = 1;
    service_->Faults.Add(fault);
    RunToEnd(identity_->LogInAsync(email, "harbour-9"));
    EXPECT_TRUE(identity_->IsLoggedIn());
    EXPECT_EQ(Count("/account"), 1);
    EXPECT_EQ(Count("/account/grant"), 2);

    RunToEnd(session_->ResetAsync());
    EXPECT_FALSE(identity_->IsLoggedIn());
    RunToEnd(identity_->LogInAsync(email, "harbour-9"));
    // The account exists since the first login, so the number stays at one.
    EXPECT_EQ(Count("/account"), 1);
    RunToEnd(session_->ResetAsync());
    EXPECT_TRUE(Testing::Throws<Kest::Sdk::Identity::Kest::InvalidCredentialsException>(
        identity_->LogInAsync(email, "wrong")
    ));
    EXPECT_FALSE(identity_->IsLoggedIn());
}

TEST_F(IdentityTest, SensitiveChangesAskForAFreshProofOnly) {
    RunToEnd(identity_->CreateIdentityAsync("a@quillon.example", "harbour-1", {{"a", 1}}));
    EXPECT_TRUE(identity_->IsLoggedIn());
    // Counted after the identity is made: that proof is still fresh enough for the password
    // change, while two hours later the e-mail change costs one more login.
    const int proofs = Count("/identity/login");
    RunToEnd(identity_->UpdatePasswordAsync("a@quillon.example", "harbour-1", "harbour-2"));
    EXPECT_EQ(Count("/identity/login"), proofs);
    Clock::Advance(2h);
    RunToEnd(identity_->UpdateEmailAsync("a@quillon.example", "harbour-2", "b@quillon.example"));
    EXPECT_EQ(Count("/identity/login"), proofs + 1);
    RunToEnd(identity_->LogoutAllDevicesAsync("b@quillon.example", "harbour-2"));
    EXPECT_FALSE(identity_->IsLoggedIn());
}

TEST(SdkSessionServiceTest, TheLogOfTheServiceClientReachesOurs) {
    struct Kept : Object, Core::ILogSink {
        int MaxLogEntries() const override { return -1; }
        void SetMaxLogEntries(int) override {}
        void ProcessLogEntry(const Core::LogEntry& entry) override {
            // Extra data is joined on without a space, so message a with {"b":1} reads a{"b":1}.
            Lines +=
                entry.Category + ' ' + NameOf(entry.Level) + ' ' + entry.Message + entry.ExtraData.ToText();
        }
        void ProcessReportProperty(const Core::ReportProperty&) override {}
        void Clear() override {}

        QStringList Lines;
    };
    const auto kept = New<Kept>();
    const auto logger = New<Core::Logger>();
    logger->AddSink(kept);
    const auto proxy = New<SdkLogSinkProxy>("Sdk", logger);
    using Kest::Sdk::LogEvent;
    using Kest::Sdk::LogLevel;
    // Levels are translated on the way: the client's Debug arrives as Information and its Warn as
    // Warning.
    proxy->Log(New<LogEvent>(proxy.Get(), "a", Json::Parse(R"({"b":1})"), LogLevel::Debug));
    proxy->Log(New<LogEvent>(proxy.Get(), "c", Json(), LogLevel::Warn));
    proxy->Log(New<LogEvent>(proxy.Get(), "d", Json(), LogLevel::Error));
    EXPECT_EQ(kept->Lines, (QStringList{R"(Sdk Information a{"b":1})", "Sdk Warning c", "Sdk Error d"}));
}
