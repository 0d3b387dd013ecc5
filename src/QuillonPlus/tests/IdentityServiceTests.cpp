#include "ApplicationTest.h"
#include "Pryx/Core/Authentication/Corvent/ICorventSignIn.h"
#include "Pryx/Core/Logger.h"
#include "Pryx/Logic/Shell/IErrorService.h"
#include "Pryx/Logic/Shell/IStartupService.h"

using namespace Pryx;

namespace {
using TheIdentityService = ApplicationTest;

const QString Home = "New this month";

struct WholeLog : Object, Core::ILogSink {
    int MaxLogEntries() const override { return -1; }
    void SetMaxLogEntries(int) override {}
    void ProcessLogEntry(const Core::LogEntry& entry) override {
        Text += entry.Message + entry.ExtraData.ToText();
    }
    void ProcessReportProperty(const Core::ReportProperty&) override {}
    void Clear() override {}

    QString Text;
};
} // namespace

TEST_F(TheIdentityService, IsNotWaitedForAtTheStart) {
    AddFault(R"({"where": "/vnq/*", "drop": true, "times": 1})");
    service_->Options.Session = Json::Parse(R"({"location": {"countryCode": "CA"}})");
    Start();
    ASSERT_TRUE(Shows(Home)) << WhatIsSeen();
    EXPECT_EQ(service_->Faults.All().size(), 1) << "nothing was asked of it";
    service_->Faults.Clear();

    const auto corvent = app_->Services().Resolve<Corvent::ICorventService>();
    EXPECT_TRUE(corvent->LanguagePreference().startsWith("en"));
    EXPECT_EQ(RunToEnd(corvent->GetConfigurationSiteAsync())->AdultCountry(), "CA");
}

TEST_F(TheIdentityService, RefusesInItsOwnWordsAndLeavesNoTokenBehind) {
    const auto log = New<WholeLog>();
    Core::Logger::Current()->AddSink(log);
    Start();
    ASSERT_TRUE(Shows(Home)) << WhatIsSeen();
    const auto corvent = app_->Services().Resolve<Corvent::ICorventSignIn>();
    const auto refused = RunToEnd(Settle(corvent->LoginAsync("robin@quillon.example", "wrong-word")));
    const auto told =
        app_->Services().Resolve<Logic::IErrorService>()->HandleExceptionAsync(refused.Failure, {});
    ASSERT_TRUE(Shows("The e-mail address or the password is wrong.")) << WhatIsSeen();
    user_->Press(Qt::Key_Return);
    RunToEnd(told);

    RunToEnd(corvent->LoginAsync("robin@quillon.example", "lantern-harbour-7"));
    const System::Machine& machine = System::Machine::Current();
    const Json token = Json::Parse(RunToEnd(machine.Secrets->GetAsync("corvent-tokens")).toUtf8());
    RunToEnd(app_->Services().Resolve<Logic::IStartupService>()->TryLogoutAsync());
    EXPECT_FALSE(RunToEnd(corvent->IsAuthenticatedAsync()));

    Core::Logger::Current()->RemoveSink(log);
    QString inClear = log->Text + alerts_.Lines.join(' ') + service_->Reports.join();
    for (const QString& name : machine.Settings->Names())
        inClear += machine.Settings->Get(name).ToText();
    for (const auto name : {u"access_token", u"refresh_token", u"id_token"})
        EXPECT_FALSE(inClear.contains(token[name].ToText()));
    EXPECT_FALSE(inClear.contains("wrong-word") || inClear.contains("lantern"));
}
