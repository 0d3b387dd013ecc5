/*
 * Drives a session against a service whose state the test can reach, and judges it mainly by the
 * requests sent, the files left on disk and who is signed in afterwards. The tests share a
 * fixture: machine_ carries the files from one start to the next, outside_ counts the requests,
 * and service_ holds accounts, devices and faults. A usual test starts a session, moves Clock or
 * adds a fault, runs tasks to their end and compares counts. Kill ends a run but leaves the files,
 * so a test that needs an empty disk makes a new machine as well.
 */
#include "Kest/Sdk/tests/LocalSession.h"

#include <QDeadlineTimer>

using namespace Kest::Sdk;
using namespace Kest::Sdk::Orchestration::Requests;
using namespace Testing;

static const QString registration = "/graph/registerDevice";
static const QString exchange = "/token";
static const QString activeSession = "/graph/activeSession";

// "Access" becomes kest.sdk.quillon.prod/Access.json. The folder carries the client and the
// environment, so it has to match the configuration that the sessions are created with.
static QString PathOf(const char* kept) {
    return QString("kest.sdk.quillon.prod/%1.json").arg(kept);
}

namespace {
class SessionTest : public LocalSessionTest {
protected:
    // The grant that the account service gives a user who has signed in there.
    QString AccountGrant(const Ref<SdkSession>& session) const {
        LocalService::Claims claims;
        claims.Device = RunToEnd(session->GetSessionAsync())->Device->Id;
        claims.Account = service_->State.Accounts[0]->Id;
        claims.Era = service_->State.Accounts[0]->Era;
        return service_->Tokens().Issue(LocalService::TokenKind::AccountGrant, claims, 10min);
    }

    void LetTokenExpire() { Clock::Advance(service_->Options.AccessLifetime); }

    // The edge does not know a token any more, though its time has not come.
    void RejectTokenAt(const QByteArray& operation, int times = 1) {
        // The operation goes into the JSON as it stands: "me" makes the fault match
        // orchestration/me. With times above zero, the fault is used up by that many requests, and
        // then the operation is let through again.
        AddFault(
            R"({"status": 401, "code": "access-token.invalid", "description": "auth.expired", "where": "orchestration/)" +
            operation + R"(", "times": )" + QByteArray::number(times) + "}"
        );
    }
};
} // namespace

// ---- Starting

TEST_F(SessionTest, OnlyTheFirstStartRegistersTheDevice) {
    const auto first = Start();
    const QString device = RunToEnd(first->GetSessionAsync())->Device->Id;
    EXPECT_EQ(outside_->Count(registration), 1);
    EXPECT_FALSE(first->IsAuthorized("kest"));
    EXPECT_TRUE(Throws<InvalidOperation>(first->InitializeAsync()));

    for (const char* kept : {"Access", "DeviceGrant"}) {
        const QByteArray file = RunToEnd(machine_.Cache->ReadAsync(PathOf(kept)));
        EXPECT_FALSE(file.isEmpty());
        for (const QString& secret : std::as_const(outside_->Secrets))
            EXPECT_FALSE(file.contains(secret.toUtf8()));
    }

    Kill();
    const auto second = Start();
    EXPECT_EQ(RunToEnd(second->GetSessionAsync())->Device->Id, device);
    // Counts begin anew after Kill, so the registration of the first start is not in here. A sum
    // of zero means that neither request was made: the stored token still serves.
    EXPECT_EQ(outside_->Count(registration) + outside_->Count(exchange), 0);
    EXPECT_EQ(outside_->Count("/graph/updateDeviceOperatingSystem"), 1);
}

TEST_F(SessionTest, RegistersTheDeviceWithTheAttributesThatItIsGiven) {
    BootstrapConfiguration bootstrap;
    bootstrap.ClientId = "quillon";
    bootstrap.ClientApiKey = "key";
    bootstrap.Environment = "prod";
    const auto attributes = New<Orchestration::Models::DeviceAttributes>();
    attributes->Model = "Projector";
    machine_.Http = outside_;
    const auto session = RunToEnd(SdkSessionFactory::CreateAsync(
        bootstrap, {.Prod = service_->Origin()}, {}, {}, {}, &machine_, {}, attributes
    ));
    RunToEnd(session->InitializeAsync());
    // Stops the test when nothing was registered, because the next line dereferences the first
    // device.
    ASSERT_EQ(service_->State.Devices.size(), 1u);
    const Json& registered = service_->State.Devices.begin()->Value->Attributes;
    EXPECT_EQ(registered[u"attributes"][u"model"].ToText(), "Projector");
}

TEST_F(SessionTest, WhoeverWasSignedInStillIsAfterARestart) {
    LogIn(Start());
    Kill();
    // The token runs out while no session is running, so the new one finds a stored token past its
    // time. It stays signed in and fetches one new token, which has to do for the start and the
    // query.
    LetTokenExpire();
    const auto session = Start();
    EXPECT_TRUE(session->IsAuthorized("kest"));
    EXPECT_TRUE(RunToEnd(session->Orchestration->QueryAsync(MeRequest))->Account);
    EXPECT_EQ(outside_->Count(exchange), 1);
}

// A first start, a sign-in, a token that expires, a sign-out: cut off after each request and each access to
// the disk.
TEST_F(SessionTest, TheNextStartRecoversFromBeingKilledAnywhere) {
    const auto live = [this] {
        const auto session = Start();
        LogIn(session);
        LetTokenExpire();
        RunToEnd(session->Orchestration->QueryAsync(MeRequest));
        RunToEnd(session->ResetAsync());
    };
    // The rounds allow 0, 1, 2 steps and so on, until the whole of live gets through without being
    // cut off.
    int kills = 0;
    for (bool isKilled = true; isKilled;) {
        machine_ = System::MakeMachine();
        Kill();
        outside_->StepsLeft = kills++;
        try {
            live();
        } catch (const Failure&) {}
        isKilled = outside_->IsGone();
        // Both facts are taken before the next Kill, after which outside_ has to work again for
        // the following start.
        const bool hasLeft = outside_->Deleted.contains(PathOf("Access"));
        SCOPED_TRACE(kills);
        Kill();
        const auto next = Start();
        EXPECT_TRUE(RunToEnd(next->GetSessionAsync())->Device);
        // Once the Access file has been deleted, the sign-out must hold. Before that, the next
        // start may find the user signed in or not, and both are accepted.
        EXPECT_FALSE(hasLeft && next->IsAuthorized("kest"));
    }
    // Guards against a loop that ends early, for instance because live fails before it is cut off:
    // at least 16 rounds have to take place.
    EXPECT_GT(kills, 15);
}

// On a borrowed computer, the window is closed before the service has answered.
TEST_F(SessionTest, WhoeverSignsOutIsGoneAtOnce) {
    for (const bool isSuspended : {false, true}) {
        SCOPED_TRACE(isSuspended);
        const auto session = Start();
        LogIn(session);
        // The exchange that the sign-out asks for is held back by 60 seconds of Clock, which
        // nobody advances here, so the reset is still unfinished when Kill comes.
        AddFault(R"({"where": "token/exchange", "delay": 60})");
        const auto reset = session->ResetAsync();
        while (outside_->Count(exchange) == 0)
            RunToEnd(NextTurn());
        (void)session->Orchestration->QueryAsync(MeRequest); // which wants a token, too
        if (isSuspended)
            RunToEnd(session->SuspendAsync());
        Kill();
        // The fault has no times and would hold back the next start as well.
        service_->Faults.Clear();
        EXPECT_FALSE(Start()->IsAuthorized("kest"));
        Kill();
    }
}

TEST_F(SessionTest, StartsWithWhatIsLeftOfItsFiles) {
    struct Case {
        const char* Broken;
        int Registrations;
        int Exchanges;
    };
    // A broken Access file costs one exchange, which the device grant still makes possible. A
    // broken DeviceGrant costs nothing at this start, since the access token is still good.
    // Neither case may register the device again.
    for (const Case& row : {Case{"Access", 0, 1}, Case{"DeviceGrant", 0, 0}}) {
        SCOPED_TRACE(row.Broken);
        Start();
        Kill();
        RunToEnd(machine_.Cache->WriteAsync(PathOf(row.Broken), "half a fi"));
        Start();
        EXPECT_EQ(outside_->Count(registration), row.Registrations);
        EXPECT_EQ(outside_->Count(exchange), row.Exchanges);
    }
}

TEST_F(SessionTest, ADeviceThatTheServiceHasForgottenRegistersAgain) {
    const auto session = Start();
    // The result tells whether the device had to be registered anew: false while the service knows
    // it, true once its devices are gone.
    EXPECT_FALSE(RunToEnd(session->ResetAsync()));
    service_->State.Devices.Clear();
    EXPECT_TRUE(RunToEnd(session->ResetAsync()));
    EXPECT_TRUE(RunToEnd(session->GetSessionAsync())->Device);
}

// ---- Tokens that expire in the middle of everything

TEST_F(SessionTest, AHundredCallersCauseOneRefresh) {
    const auto session = Start();
    LogIn(session);
    // The token is either past its time, which the session can see for itself, or turned down by
    // the service, which it learns from the answers. In the second case there is one rejection for
    // each caller, so the repeated requests get through.
    for (const bool isRejected : {false, true}) {
        SCOPED_TRACE(isRejected);
        outside_->Requests.clear();
        if (isRejected)
            RejectTokenAt("me", 100);
        else
            LetTokenExpire();
        AddFault(R"({"where": "token/exchange", "delay": 1, "times": 1})"); // until all have been rejected
        std::vector<Task<Ref<Orchestration::Models::Me>>> callers;
        for (int i = 0; i < 100; ++i)
            callers.push_back(session->Orchestration->QueryAsync(MeRequest));
        // Used-up faults leave the list, so an empty one means that the rejections have been given
        // out and the exchange has reached the service. Were the clock moved sooner, a late caller
        // could start with the new token and prove nothing.
        while (!service_->Faults.All().empty())
            RunToEnd(NextTurn());
        Clock::Advance(1s);
        for (const auto& caller : callers)
            EXPECT_TRUE(RunToEnd(caller)->Account);
        EXPECT_EQ(outside_->Count(exchange), 1);
    }
}

TEST_F(SessionTest, ARefusedRefreshFailsForEveryCaller) {
    const auto session = Start();
    LogIn(session);
    outside_->Requests.clear();
    Clock::Advance(service_->Options.RefreshLifetime);
    std::vector<Task<Ref<Orchestration::Models::Me>>> callers;
    for (int i = 0; i < 100; ++i)
        callers.push_back(session->Orchestration->QueryAsync(MeRequest));
    callers.push_back(session->Orchestration->QueryAsync(MeRequest));
    for (const auto& caller : callers)
        EXPECT_TRUE(Throws<ExpiredAuthenticationException>(caller));
    // This caller comes after the refusal is known and gets the same failure. With the 101 before
    // it, that makes 102 queries for one exchange.
    EXPECT_TRUE(Throws<ExpiredAuthenticationException>(session->Orchestration->QueryAsync(MeRequest)));
    EXPECT_EQ(outside_->Count(exchange), 1); // the service is not asked again
    EXPECT_EQ(outside_->Count("/graph/me"), 0);

    RunToEnd(session->ResetAsync());
    LogIn(session);
    EXPECT_TRUE(RunToEnd(session->Orchestration->QueryAsync(MeRequest))->Account);
}

TEST_F(SessionTest, ARefusedTokenIsAskedForAgainWhenSomebodyTriesAgainOrComesBack) {
    const auto session = Start();
    LogIn(session);
    const auto fails = [&] {
        return bool(RunToEnd(Settle(session->Orchestration->QueryAsync(MeRequest))).Failure);
    };
    for (const bool isResumed : {false, true}) {
        SCOPED_TRACE(isResumed);
        LetTokenExpire();
        // The service refuses just once. The second failure below is therefore a remembered one,
        // as the count of zero exchanges confirms, and it lasts until TryAgain or ResumeAsync
        // clears it.
        AddFault(R"({"where": "token/exchange", "status": 400, "code": "busy", "times": 1})");
        EXPECT_TRUE(fails());
        outside_->Requests.clear();
        EXPECT_TRUE(fails());
        EXPECT_EQ(outside_->Count(exchange), 0);
        if (isResumed)
            RunToEnd(session->ResumeAsync());
        else
            session->TryAgain();
        EXPECT_FALSE(fails());
    }
}

TEST_F(SessionTest, TheRefreshAndTheSessionNeverWaitForEachOther) {
    struct Case {
        const char* Name;
        bool IsRead; // before
        std::function<void()> Trouble;
        // An upper bound and not an exact number: one read for a token that is refreshed first,
        // two when the first read is rejected and repeated, three for both together.
        int MostReads;
    };
    const Case cases[]{
        {"the first read meets a token that is due", false, [this] { LetTokenExpire(); }, 1},
        {"the first read is rejected", false, [this] { RejectTokenAt("activeSession"); }, 2},
        {"both", false, [this] { LetTokenExpire(), RejectTokenAt("activeSession"); }, 3},
        {"a session that is known", true, [this] { LetTokenExpire(); }, 1},
    };
    for (const Case& row : cases) {
        SCOPED_TRACE(row.Name);
        // Leaves a device and a token on the disk. Create then gives a session that is not yet
        // initialized, so that InitializeAsync can run in the midst of the other work.
        Start();
        Kill();
        const auto session = Create();
        if (row.IsRead)
            RunToEnd(session->GetSessionAsync());
        outside_->Requests.clear();
        row.Trouble();
        // The elements of a braced list are evaluated from left to right, so a read of the session
        // is begun before InitializeAsync, and the rest overlap with both. If the refresh waited
        // for the session while the session waited for a token, they would not finish.
        const std::vector<AnyTask> everything{
            session->GetSessionAsync(),
            session->InitializeAsync(),
            session->GetExperimentAssignmentAsync("local-service"),
            session->Orchestration->QueryAsync(DocumentsRequest, New<LanguageVariables>()),
            session->ReauthorizeAsync(),
            session->GetSessionAsync(),
        };
        for (const AnyTask& work : everything) {
            ASSERT_TRUE(Ends(work));
            EXPECT_FALSE(work.Failure()) << Caught(work.Failure()).Text().toStdString();
        }
        EXPECT_LE(outside_->Count(activeSession), row.MostReads);
    }
}

TEST_F(SessionTest, ASessionThatIsAlwaysRejectedFailsInTheEnd) {
    const auto session = Start();
    outside_->Requests.clear();
    // Zero times stands for a rejection that does not run out.
    RejectTokenAt("activeSession", 0);
    // Getting a new token succeeds, since just the read of the session is rejected. The read
    // afterwards has to give up with a failure instead of refreshing for ever.
    const auto renewed = session->ReauthorizeAsync();
    ASSERT_TRUE(Ends(renewed));
    EXPECT_FALSE(renewed.Failure());
    const auto read = session->GetSessionAsync();
    ASSERT_TRUE(Ends(read));
    EXPECT_TRUE(read.Failure());
    EXPECT_LE(outside_->Count(activeSession) + outside_->Count(exchange), 20);

    // The repeated reads get more tokens, but nobody storms the service.
    outside_->Requests.clear();
    // Thirty rounds of 10 seconds are five minutes of Clock. The inner timer runs on real time, 50
    // milliseconds a round, so that whatever the clock set free gets its turns. The limit of 100
    // requests comes to about three a round.
    for (int i = 0; i < 30; ++i) {
        Clock::Advance(10s);
        for (const QDeadlineTimer time(50); !time.hasExpired();)
            RunToEnd(NextTurn());
    }
    EXPECT_LE(outside_->Count(activeSession) + outside_->Count(exchange), 100);
}

namespace {
// Each of its answers about the session brings a new token, but does not say whose session that is.
struct GenerousService : Object, Orchestration::IOrchestrationManager {
    explicit GenerousService(const SessionCore& core) : Real(core.Orchestration), Tokens(core.Tokens) {}

    Task<Ref<Orchestration::GraphQl::GraphQlResponse>> SendAsync(
        Orchestration::RequestRow request, Ref<Record> input, CancellationToken cancellation
    ) override {
        ++Reads;
        const auto answer = co_await Real->SendAsync(request, input, cancellation);
        // A copy, so that the token manager is given another object with the same content. An
        // AccessContext has to be stored by now, which the started session has seen to.
        const auto next = New<AccessContext>(*Tokens->StoredAccessToken().As<AccessContext>());
        // The token changes before the answer is handed back, so the answer is already older than
        // the active token when the reader gets it. A reader that began again after every such
        // change would never end.
        co_await Tokens->SetActiveTokenAsync(next, false);
        co_return answer;
    }

    Task<Ref<Orchestration::GraphQl::GraphQlResponse>> RegisterDeviceAsync(
        Ref<Orchestration::Models::RegisterDeviceInput> input, QString key, CancellationToken cancellation
    ) override {
        return Real->RegisterDeviceAsync(input, key, cancellation);
    }

    Ref<Orchestration::IOrchestrationManager> Real;
    Ref<TokenManager> Tokens;
    int Reads = 0;
};
} // namespace

TEST_F(SessionTest, AnAnswerMayBringItsOwnToken) {
    const SessionCore core = Start()->Core;
    const auto service = New<GenerousService>(core);
    // Shares the tokens, devices and identity of the started session, but sends its requests
    // through the generous service.
    const auto sessions = New<SessionManager>(service, core.Tokens, core.Devices, core.Identity);
    const auto read = sessions->GetSessionAsync();
    ASSERT_TRUE(Ends(read));
    EXPECT_TRUE(RunToEnd(read)->Device);
    EXPECT_LE(service->Reads, 4);
}

// A caller who asks for the session gets that of the token which is active in the end.
TEST_F(SessionTest, ASignInDuringAReadBeatsItsAnswer) {
    for (const bool bringsSession : {false, true}) {
        SCOPED_TRACE(bringsSession);
        const auto session = Start();
        const QString grant = AccountGrant(session);
        RunToEnd(session->ResetAsync());
        std::vector<SessionChangedEventArgs> changes;
        const auto connection = session->SessionChanged().Connect([&](SessionChangedEventArgs& change) {
            changes.push_back(change);
        });
        RunToEnd(session->ReauthorizeAsync());
        changes.clear();

        AddFault(R"({"where": "orchestration/activeSession", "delay": 5, "times": 1})");
        session->Core.Tokens->AccessTokenChanged.Raise(); // the session is outdated
        // This read is begun as the anonymous user, and its answer is held back for 5 seconds
        // while the sign-in overtakes it.
        const auto read = session->GetSessionAsync();
        if (bringsSession)
            LogIn(session);
        else
            RunToEnd(session->AuthorizeAsync(grant, "kest"));
        ASSERT_TRUE(Ends(read));
        EXPECT_TRUE(RunToEnd(read)->Account);
        // Now the old answer is released. It must neither replace the session with the account nor
        // raise a second change.
        Clock::Advance(5s);
        EXPECT_TRUE(RunToEnd(session->GetSessionAsync())->Account);
        ASSERT_EQ(changes.size(), 1u);
        EXPECT_FALSE(changes[0].OldSession->Account);
        EXPECT_TRUE(changes[0].NewSession->Account);
        Kill();
        machine_ = System::MakeMachine();
        Kill();
    }
}

TEST_F(SessionTest, AChangeIsToldByWhoeverReadsItFirst) {
    const auto session = Start();
    LogIn(session);
    std::vector<SessionChangedEventArgs> changes;
    const auto connection = session->SessionChanged().Connect([&](SessionChangedEventArgs& change) {
        changes.push_back(change);
    });
    // Without times the fault stands until it is cleared. The reset gets through nevertheless, but
    // the new session cannot be read, so there is no change to tell until the first read that
    // succeeds.
    AddFault(R"({"where": "orchestration/activeSession", "status": 500})");
    RunToEnd(session->ResetAsync());
    EXPECT_TRUE(changes.empty());
    service_->Faults.Clear();
    RunToEnd(session->GetSessionAsync());
    ASSERT_EQ(changes.size(), 1u);
    EXPECT_TRUE(changes[0].OldSession->Account);
    EXPECT_FALSE(changes[0].NewSession->Account);
}

// ---- Who is signed in

TEST_F(SessionTest, AnAnonymousTokenThatComesLateSignsNobodyOut) {
    const auto session = Start();
    for (const char* where : {"token/exchange", "orchestration/registerDevice"}) {
        SCOPED_TRACE(where);
        LogIn(session);
        if (where != QString("token/exchange"))
            service_->State.Devices.Clear(); // so it has to register again
        AddFault(QByteArray(R"({"delay": 1, "times": 1, "where": ")") + where + R"("})");
        const auto reset = session->ResetAsync();
        while (!service_->Faults.All().empty())
            RunToEnd(NextTurn());
        // Signs in while the answer to the reset is still held back. The anonymous token is
        // released afterwards and must not take over.
        LogIn(session);
        Clock::Advance(1s);
        // Whether the overtaken reset succeeds is left open, so Settle keeps a failure from ending
        // the test.
        RunToEnd(Settle(reset));
        EXPECT_TRUE(session->IsAuthorized("kest"));
    }
}

static Task<bool> Answer(bool isHandled) {
    co_return isHandled;
}

// Takes the Ref by value, so the coroutine itself keeps the session alive until the reset is
// through.
static Task<bool> SignOutAsync(Ref<SdkSession> session) {
    co_await session->ResetAsync();
    co_return true;
}

TEST_F(SessionTest, AnAnonymousSessionBeginsAnewWhenItsTimeIsOver) {
    const auto session = Start();
    int asked = 0;
    session->SetAuthenticationExpiredCallback([&asked](CancellationToken) {
        ++asked;
        return Answer(false);
    });
    Clock::Advance(service_->Options.RefreshLifetime);
    EXPECT_TRUE(RunToEnd(session->GetSessionAsync())->Device);
    EXPECT_EQ(asked, 0);

    LogIn(session);
    Clock::Advance(service_->Options.RefreshLifetime);
    EXPECT_TRUE(Throws<ExpiredAuthenticationException>(session->Orchestration->QueryAsync(MeRequest)));
    EXPECT_EQ(asked, 1);
    // The query before has asked once, and ReauthorizeAsync asks twice more, which makes three.
    const auto refused = RunToEnd(Settle(session->ReauthorizeAsync()));
    EXPECT_TRUE(refused.Failed<ExpiredAuthenticationException>());
    EXPECT_FALSE(refused.Failure->IsTransient); // nobody waits until it passes
    EXPECT_EQ(asked, 3);                        // of the new refusal, and before it is final

    // Captures the bare pointer, because a Ref inside the session's own callback would have the
    // session hold itself. The callback answers true after the reset, which lets ReauthorizeAsync
    // succeed with nobody signed in.
    session->SetAuthenticationExpiredCallback([session = session.Get()](CancellationToken) {
        return SignOutAsync(Ref<SdkSession>(session));
    });
    RunToEnd(session->ReauthorizeAsync());
    EXPECT_FALSE(session->IsAuthorized("kest"));
}

TEST_F(SessionTest, ASignInThatRunsOutDuringSleepIsNoFaultToBeReported) {
    const auto session = Start();
    LogIn(session);
    RunToEnd(session->SuspendAsync());
    Clock::Advance(service_->Options.RefreshLifetime);
    QStringList faults;
    // The handler refers to a local list, so the former one is put back before the test ends.
    // Transient failures are let pass; an expired sign-in must not be reported as anything worse.
    const auto before = SetAlertHandler([&faults](const QString& context, const Caught& failure) {
        if (!failure->IsTransient)
            faults += context + ": " + failure.Text();
    });
    RunToEnd(session->ResumeAsync());
    SetAlertHandler(before);
    EXPECT_EQ(faults.join('\n'), "");
}

TEST_F(SessionTest, ARequestOfTheExpiryCallbackDoesNotWaitForItsOwnRefresh) {
    const auto session = Start();
    LogIn(session);
    session->SetAuthenticationExpiredCallback([session = session.Get()](CancellationToken) {
        return Async(session, [session]() -> Task<bool> {
            // The refresh is waiting for this callback, so a query that waited for the refresh
            // would block both. It has to fail instead, and then the callback can go on to the
            // reset.
            const auto refused = co_await Settle(session->Orchestration->QueryAsync(MeRequest));
            EXPECT_TRUE(refused.Failed<ExpiredAuthenticationException>());
            co_await session->ResetAsync();
            co_return true;
        });
    });
    Clock::Advance(service_->Options.RefreshLifetime);
    EXPECT_FALSE(RunToEnd(session->GetSessionTokenAsync()).isEmpty());
    EXPECT_FALSE(session->IsAuthorized("kest"));
}

TEST_F(SessionTest, TheAccessStateRestoresASessionElsewhere) {
    const auto session = Start();
    LogIn(session);
    const QString state = session->GetAccessState();
    EXPECT_TRUE(state.startsWith(R"({"version":"2.0","data":{"refreshToken":")"));
    EXPECT_TRUE(state.endsWith(R"(","contextState":{"modes":["kest"]}}})"));

    Kill();
    // A new machine has no files of the first session, so the sign-in can come from the state
    // alone.
    machine_ = System::MakeMachine();
    Kill();
    const auto other = Create();
    // A state that cannot be read does not use up the session: the next attempt still succeeds.
    // After that one, a further restore is refused.
    EXPECT_TRUE(Throws<JsonFailure>(other->RestoreAccessStateAsync("{broken")));
    RunToEnd(other->RestoreAccessStateAsync(state));
    EXPECT_TRUE(other->IsAuthorized("kest"));
    EXPECT_TRUE(RunToEnd(other->Orchestration->QueryAsync(MeRequest))->Account);
    EXPECT_TRUE(Throws<InvalidOperation>(other->RestoreAccessStateAsync(state)));
}

TEST_F(SessionTest, TellsWhatTheServiceKnows) {
    EXPECT_TRUE(Throws<InvalidOperation>(Create()->GetSessionTokenAsync()));
    const auto session = Start();
    EXPECT_EQ(RunToEnd(session->GetExperimentAssignmentAsync("local-service"))->VariantId, "on");
    // The name is case-sensitive, and an unknown one gives null instead of a failure.
    EXPECT_FALSE(RunToEnd(session->GetExperimentAssignmentAsync("Local-Service")));
    EXPECT_EQ(RunToEnd(session->CreateCustomerSupportCodeAsync()).size(), 6);
}

// ---- Telemetry lives with the session

namespace {
struct WatchedTelemetry : TelemetryManager {
    explicit WatchedTelemetry(const SessionCore& core)
        : TelemetryManager(
              New<TelemetryManagerExtrasConfiguration>(),
              New<TelemetryClient>(core.CallerOf(core.Configuration->Services->Telemetry)),
              core.Platform.Cache,
              core.Logger
          ) {}

    // Notes the step before it fails, and fails one turn of the event loop later, while the
    // session is waiting for it. ResumeAsync does the same.
    Task<> SuspendAsync(CancellationToken) override {
        Steps += "suspend";
        co_await NextTurn();
        throw TimeoutFailure();
    }

    Task<> ResumeAsync(CancellationToken) override {
        Steps += "resume";
        co_await NextTurn();
        throw TimeoutFailure();
    }

    QStringList Steps;
};

struct EventNames : Object, ILogSink {
    void Log(const Ref<LogEvent>& event) override {
        // Passes over other kinds of events. section keeps what follows the first five fields:
        // a:b:c:d:e:session:reset becomes session:reset.
        if (const auto mervo = event.As<MervoLogEvent>())
            Names += mervo->Event.section(u':', 5);
    }

    QStringList Names;
};

// To be called before InitializeAsync, which already resumes the telemetry that the session has
// then.
Ref<WatchedTelemetry> Watch(const Ref<SdkSession>& session) {
    const auto telemetry = New<WatchedTelemetry>(session->Core);
    session->Telemetry = telemetry;
    return telemetry;
}
} // namespace

// The request that ends the start finds its token rejected and the refresh token expired: the session is
// reset meanwhile.
TEST_F(SessionTest, AStartIsCompletedOnce) {
    Start();
    Kill();
    const auto session = Create();
    const auto telemetry = Watch(session);
    const auto events = New<EventNames>();
    session->TelemetrySink = events;
    // The two faults work in turn: the rejection makes the session exchange its token, and the
    // refused exchange makes it reset.
    RejectTokenAt("updateDeviceOperatingSystem");
    AddFault(
        R"({"where": "token/exchange", "status": 400, "code": "invalid_grant", "description": "expired-token", "times": 1})"
    );
    RunToEnd(session->InitializeAsync());
    const QDeadlineTimer patience(10'000); // the start does not wait for that request
    while (!events->Names.contains("session:reset") && !patience.hasExpired())
        RunToEnd(NextTurn());
    // A single resume shows that the reset did not complete the start a second time.
    EXPECT_EQ(telemetry->Steps, QStringList("resume"));
    EXPECT_EQ(events->Names.first(), "session:create"); // from before there was any telemetry
    EXPECT_TRUE(events->Names.contains("session:reset"));
    events->Names.clear();
    RunToEnd(session->GetSessionTokenAsync());
    EXPECT_EQ(events->Names, QStringList("session:getSessionToken"));
}

TEST_F(SessionTest, RestsWithTheApplicationWhateverFails) {
    const auto session = Create();
    const auto telemetry = Watch(session);
    RunToEnd(session->SuspendAsync()); // too early
    RunToEnd(session->ResumeAsync());
    EXPECT_TRUE(telemetry->Steps.isEmpty());

    RunToEnd(session->InitializeAsync());
    RunToEnd(session->SuspendAsync());
    // The token runs out while the session rests, so ResumeAsync has to fetch a new one, and it
    // must do so although the telemetry throws.
    LetTokenExpire();
    outside_->Requests.clear();
    RunToEnd(session->ResumeAsync());
    EXPECT_EQ(outside_->Count(exchange), 1);
    // The first resume comes from InitializeAsync.
    EXPECT_EQ(telemetry->Steps, (QStringList{"resume", "suspend", "resume"}));
}
