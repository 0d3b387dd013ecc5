/*
 * Checks the usage figures, the debug mode and the update service against fakes, so that no real
 * process, server or store is touched. The fixed figures of FakeProcess become shares and report
 * lines, which CountingSink collects as text. The debug mode tests share a fixture whose
 * CannedServer is given its answer before the call that fetches it. The update tests steer
 * FakeStore through its fields between calls, and the order matters there: a check has to come
 * before an installation.
 */
#include "Pryx/Core/DebugModeService.h"
#include "Pryx/Core/UpdateService.h"
#include "Pryx/Core/UsageMonitors.h"

#include "Platform/Testing/CannedServer.h"
#include "Platform/Testing/Testing.h"

using namespace Pryx::Core;
using namespace Testing;

namespace {
// The memory figures are fixed at 512 MB in use of 1 GB, which gives the 50.0% expected in the
// report. The processor times start at zero, and a test raises them by hand.
struct FakeProcess : Object, System::IProcessFacts {
    TimeSpan UserTime() const override { return User; }
    TimeSpan KernelTime() const override { return Kernel; }
    quint64 MemoryInUse() const override { return 512 << 20; }
    quint64 MemoryLimit() const override { return 1 << 30; }

    TimeSpan User{};
    TimeSpan Kernel{};
};

// Flattens log entries and report properties into one list of lines, so that a test can compare
// content and order at once. A property becomes "Name: value".
class CountingSink : public Object, public ILogSink {
public:
    int MaxLogEntries() const override { return -1; }
    void SetMaxLogEntries(int) override {}
    void ProcessLogEntry(const LogEntry& entry) override { Lines += entry.Message; }
    void ProcessReportProperty(const ReportProperty& property) override {
        Lines += property.Name + ": " + property.Value.ToText();
    }
    void Clear() override {}

    QStringList Lines;
};
} // namespace

TEST(CpuUsageManager, MeasuresSharesOfAllProcessors) {
    const FrozenClock clock;
    const auto process = New<FakeProcess>();
    const CpuUsageManager monitor(process, 1s, 8);
    // No time has passed since the monitor was made, so there is nothing to divide by and the
    // usage is 0.
    EXPECT_EQ(monitor.TotalUsage(), 0);
    process->User = 1s;
    process->Kernel = 2s;
    Clock::Advance(1s);
    // In 1 s, 8 processors offer 8 s of work: 1 s of user time is 1/8 = 0.125, and 2 s of kernel
    // time are 2/8 = 0.25.
    EXPECT_EQ(monitor.UserUsage(), 0.125);
    EXPECT_EQ(monitor.KernelUsage(), 0.25);

    const CpuUsageManager hasty(process, 0s, 8); // two samples at one instant measure nothing
    process->User = 9s;
    EXPECT_EQ(hasty.TotalUsage(), 0);
}

TEST(UsageReports, NameTheFiguresOfTheProcess) {
    const auto logger = New<Logger>();
    const auto sink = New<CountingSink>();
    logger->AddSink(sink);
    System::Machine machine = System::MakeMachine();
    machine.Process = New<FakeProcess>();
    machine.Package.Version = {1, 0, 22, 0};
    const UsageReports reports(machine);
    reports.ReportVersion(*logger);
    reports.ReportCpuUsage(*logger);
    reports.ReportMemoryUsage(*logger);
    // The processor times of the fake stay at zero, hence 0.0%. The version comes from the package
    // of the machine, not from the process.
    EXPECT_EQ(
        sink->Lines,
        QStringList({"Version: 1.0.22.0", "CPU Usage: 0.0%", "Memory Usage: 50.0% [ 512 MB / 1 GB ]"})
    );
    // Sizes are cut down to whole units, not rounded: 2047 bytes are almost 2 KB but read "1 KB",
    // and the largest 64-bit number, one byte short of 16 EB, reads "15 EB".
    EXPECT_EQ(ToStringWithSizeUnit(1023), "1023 B");
    EXPECT_EQ(ToStringWithSizeUnit(2047), "1 KB");
    EXPECT_EQ(ToStringWithSizeUnit(~quint64(0)), "15 EB");
}

// ---- Debug mode

namespace {
class TestDebugMode : public DebugModeServiceBase {
public:
    // The 2 given to the base class goes with the two earlier messages that a new sink receives in
    // SinksFirstReceiveWhatCameBeforeThem.
    TestDebugMode(const System::Machine& machine, Ref<ILogger> logger, QUrl host)
        : DebugModeServiceBase(machine, std::move(logger), 2),
          host_(std::move(host)) {}

protected:
    // The key is inserted as it comes, since QUrl would leave a slash or question mark in it as a
    // separator. The base class therefore has to pass it in already escaped. The host must end in
    // a slash.
    QUrl GetDebugVerificationUrl(const QString& debugKey) const override {
        return QUrl(host_.toString() + "debug/" + debugKey + ".json");
    }

private:
    QUrl host_;
};

// Members are initialized in the order of their declaration, and debugMode_ takes the machine, the
// logger and the address of the server, so it has to stay last.
class DebugModeTest : public testing::Test {
protected:
    CannedServer server_;
    System::Machine machine_ = System::MakeMachine();
    Ref<Logger> logger_ = New<Logger>();
    Ref<TestDebugMode> debugMode_ = New<TestDebugMode>(machine_, logger_, server_.Url());
};
} // namespace

TEST_F(DebugModeTest, OnlyAVerifiedKeyUnlocksIt) {
    // With no key stored there is nothing to verify, so the answer is no and the server is not
    // even asked.
    EXPECT_FALSE(RunToEnd(debugMode_->TryRestoreDebugModeAsync({})));
    EXPECT_TRUE(server_.Requests.isEmpty());
    server_.Answer("404 Not Found", "");
    EXPECT_FALSE(RunToEnd(debugMode_->TryEnableDebugModeAsync("wrong", {})));
    server_.Answer("200 OK", "{}");
    EXPECT_TRUE(RunToEnd(debugMode_->TryEnableDebugModeAsync("right", {})));
    EXPECT_TRUE(debugMode_->IsEnabled());

    // A wrong key is refused but does not switch off a mode that an earlier key has unlocked.
    server_.Answer("404 Not Found", "");
    EXPECT_FALSE(RunToEnd(debugMode_->TryEnableDebugModeAsync("wrong", {})));
    EXPECT_TRUE(debugMode_->IsEnabled());
    // A second service on the same machine_ acts as the next start of the program. It finds the
    // stored key and asks the server about it again; the request for "right" shows that the
    // refused "wrong" did not replace it.
    const auto restarted = New<TestDebugMode>(machine_, logger_, server_.Url());
    server_.Answer("200 OK", "{}");
    EXPECT_TRUE(RunToEnd(restarted->TryRestoreDebugModeAsync({})));
    EXPECT_TRUE(server_.Requests.last().startsWith("GET /debug/right.json "));

    // An empty key switches the mode off and also removes the stored key, so that the restore
    // after it finds nothing.
    EXPECT_FALSE(RunToEnd(debugMode_->TryEnableDebugModeAsync({}, {})));
    EXPECT_FALSE(debugMode_->IsEnabled());
    EXPECT_FALSE(RunToEnd(debugMode_->TryRestoreDebugModeAsync({})));
}

TEST_F(DebugModeTest, AKeyReachesNoOtherFileAndNoLog) {
    const auto sink = New<CountingSink>();
    logger_->AddSink(sink);
    server_.Answer("200 OK", "{}");
    // Unescaped, the dots and slashes would lead out of the debug folder, and "?" and "#" would
    // cut off the ".json". The sink is connected beforehand, so a log line with the key would show
    // up in it.
    RunToEnd(debugMode_->TryEnableDebugModeAsync("../../config/prod?x#", {}));
    EXPECT_TRUE(server_.Requests[0].startsWith("GET /debug/..%2F..%2Fconfig%2Fprod%3Fx%23.json "));
    EXPECT_TRUE(sink->Lines.isEmpty());
}

// A key found in the plain settings still unlocks the mode, but afterwards it is gone from there
// and lies in the secrets under the same name.
TEST_F(DebugModeTest, MovesAKeyOutOfTheSettings) {
    machine_.Settings->Set("DebugMode.Key", "old");
    server_.Answer("200 OK", "{}");
    EXPECT_TRUE(RunToEnd(debugMode_->TryRestoreDebugModeAsync({})));
    EXPECT_TRUE(machine_.Settings->Get("DebugMode.Key").IsNull());
    EXPECT_EQ(RunToEnd(machine_.Secrets->GetAsync("DebugMode.Key")), "old");
}

TEST_F(DebugModeTest, SinksFirstReceiveWhatCameBeforeThem) {
    const auto sink = New<CountingSink>();
    // Sinks can be connected or disconnected only while the mode is enabled; before that both
    // calls throw.
    EXPECT_THROW(debugMode_->Connect(sink), InvalidOperation);
    EXPECT_THROW(debugMode_->Disconnect(sink), InvalidOperation);
    server_.Answer("200 OK", "{}");
    RunToEnd(debugMode_->TryEnableDebugModeAsync("key", {}));
    for (const char* message : {"a", "b", "c"})
        logger_->Log(message);
    // Three messages were logged before the sink came, and it gets the latest two, "b" and "c",
    // ahead of the live "d". Connecting the same sink twice throws.
    debugMode_->Connect(sink);
    EXPECT_THROW(debugMode_->Connect(sink), InvalidOperation);
    logger_->Log("d");
    EXPECT_EQ(sink->Lines, QStringList({"b", "c", "d"}));
    debugMode_->Disconnect(sink);
    logger_->Log("e");
    EXPECT_EQ(sink->Lines.size(), 3);
}

// What is logged may hold a whole page, and with it the session.
TEST_F(DebugModeTest, KeepsNothingOfTheLogOnceItHasEnded) {
    server_.Answer("200 OK", "{}");
    RunToEnd(debugMode_->TryEnableDebugModeAsync("key", {}));
    // Lets go of the service before anything is logged, so whatever it had hooked into the logger
    // must be gone by then.
    debugMode_ = nullptr;
    auto page = New<Object>();
    const Weak<Object> logged = page;
    // The exchange hands over the only strong reference, so the test itself no longer keeps the
    // object alive. If the weak one could still be locked afterwards, something would have held on
    // to the logged value.
    logger_->Log("opened", {}, LogLevel::Information, Values{{"page", std::exchange(page, {})}});
    EXPECT_FALSE(logged.Lock());
}

// ---- Updates

namespace {
// Offers the updates in Found and ends an installation with Result, both of which a test may
// change between calls. The flag of an update marks it as required.
struct FakeStore : Object, IStoreUpdates {
    Task<List<StorePackageUpdate>> FindAsync(CancellationToken) override { co_return Found; }
    Task<StorePackageUpdateState> InstallAsync(
        List<StorePackageUpdate> updates, CancellationToken, Progress progress
    ) override {
        progress(0.5);
        Installed = int(updates.size());
        co_return Result;
    }

    List<StorePackageUpdate> Found{{"app", false}, {"codec", false}};
    StorePackageUpdateState Result = StorePackageUpdateState::Completed;
    int Installed = 0;
};
} // namespace

TEST(UpdateService, InstallsWhatTheLastCheckFound) {
    const auto store = New<FakeStore>();
    const auto service = New<UpdateService>(store);
    double progress = 0;
    const auto install = [&] {
        return service->InstallRequiredUpdatesAsync({}, [&](double share) { progress = share; });
    };
    // Nothing has been checked yet, so there is no list to install and the call throws.
    EXPECT_TRUE(Throws<InvalidOperation>(install()));
    // Neither update is required, so the answer is no; still the check keeps both, and the
    // installation after it passes 2 to the store.
    EXPECT_FALSE(RunToEnd(service->AreRequiredUpdatesAvailableAsync({})));
    RunToEnd(install());
    EXPECT_EQ(store->Installed, 2);
    EXPECT_EQ(progress, 0.5);

    store->Found.Add({"urgent", true});
    EXPECT_TRUE(RunToEnd(service->AreRequiredUpdatesAvailableAsync({})));
    // An outcome of the store other than Completed becomes an exception: Canceled turns into the
    // usual Cancelled, an error into InstallFailedException with the state in it.
    store->Result = StorePackageUpdateState::Canceled;
    EXPECT_TRUE(Throws<Cancelled>(install()));
    store->Result = StorePackageUpdateState::ErrorWiFiRequired;
    // Settle turns the failure into a value, so that the state inside the exception can be
    // compared too.
    const auto failed = RunToEnd(Settle(install()));
    EXPECT_EQ(failed.Failed<InstallFailedException>()->State, StorePackageUpdateState::ErrorWiFiRequired);
}

// A service without a store answers no and installs nothing without failing. The empty progress
// callback is accepted as well.
TEST(UpdateService, WithoutAStoreThereIsNothingToInstall) {
    const auto service = New<UpdateService>();
    EXPECT_FALSE(RunToEnd(service->AreRequiredUpdatesAvailableAsync({})));
    RunToEnd(service->InstallRequiredUpdatesAsync({}, {}));
}
