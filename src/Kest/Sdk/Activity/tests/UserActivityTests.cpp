/*
 * Checks what the activity API hands to the log and to the socket. The fixture is itself the log
 * sink, the source of the session and the socket. Its socket records each message and then fails,
 * so every exposure that is sent also shows that such a failure stays hidden from the caller.
 */
#include "../UserActivityApi.h"
#include "Platform/Testing/Testing.h"

using namespace Kest::Sdk;
using namespace Kest::Sdk::UserActivity;
using Kest::Sdk::Orchestration::Models::Session;

namespace {
class UserActivityTest : public testing::Test, public ILogSink, public Object {
protected:
    // The body runs after all members are initialised, so logger_ already exists here.
    UserActivityTest() { logger_->AddSink(Ref<ILogSink>(this)); }

    void Log(const Ref<LogEvent>& event) override {
        logged_ += event->Message + ' ' + QString::fromUtf8(event->ExtraData.Write());
    }

    QString Expose(const char* session) {
        session_ = session ? FromJson<Session>(Json::Parse(session)) : nullptr;
        // Cleared so that a case that sends nothing gives an empty text and not the message of the
        // case before.
        sent_.clear();
        // Called through the interface because only its declaration has a default for the
        // cancellation token.
        RunToEnd(Ref<IUserActivityApi>(api_)->TrackExperimentExposureAsync("tiles"));
        return sent_;
    }

    Task<> Send(Ref<ExperimentExposureMessageData> exposure, CancellationToken cancellation) {
        // Recorded before the first suspension and before the throw, so the message is there to
        // compare although the send fails.
        sent_ = QString::fromUtf8(ToJson(*exposure).Write());
        co_await NextTurn();
        // Must come before the throw below: the API swallows InvalidOperation, and a cancelled
        // call would then seem to succeed.
        ThrowIfCancelled(cancellation);
        throw InvalidOperation("The socket is closed.");
    }

    QStringList logged_;
    QString sent_;
    Ref<Session> session_;
    Ref<Logger> logger_ = New<Logger>(LogLevel::Info);
    // Declared after logger_, which its initialiser uses. The lambda reads session_ at the time of
    // the call, so a test can change the session without a new API.
    Ref<UserActivityApi> api_ = New<UserActivityApi>(
        [this] { return session_; },
        [this](auto exposure, auto cancellation) { return Send(exposure, cancellation); },
        New<EnvironmentInfo>(),
        logger_
    );
};
} // namespace

TEST_F(UserActivityTest, EventsReachTelemetryUnderTheirNames) {
    Json view = Json::Object();
    view.Add("page", "home");
    api_->TrackEvent(BriscaEvent::ViewLoaded, view);
    api_->TrackEvent(BriscaEvent::BackgroundPlaybackStarted, {});
    api_->TrackEvent(PersonalizationEvent::ContentRecommendationReward, {});
    api_->SendContentReward("token", "id", UserActivityAction::Click, {"a", "b"});
    EXPECT_EQ(
        logged_,
        (QStringList{
            R"(MERVO:urn:kesttech:mervo:kestsdk:event:brisca:urn:pryx:brisca:event:track-state:view-loaded {"page":"home"})",
            "MERVO:urn:kesttech:mervo:kestsdk:event:brisca:urn:pryx:brisca:track-action:background-playback-"
            "started null",
            "MERVO:urn:kesttech:mervo:kestsdk:event:brisca:"
            "urn:kesttech:mervo:kestsdk:app:content-recommendation-reward:v1 null",
            R"(MERVO:urn:kesttech:mervo:kestsdk:event:app:content-recommendation-reward:v1 )"
            R"({"rewardToken":"token","rewardedContentId":"id","action":"CLICK","recommendedContentIds":["a","b"]})",
        })
    );
}

TEST_F(UserActivityTest, OnlyThoseWhoTakePartReportAnExperiment) {
    // Holds the time still, so that the timestamp in the expected text is fixed.
    const Testing::FrozenClock clock;
    // %1 is the participant. %2 is either empty or the whole featureVersion member with its comma,
    // since a missing version is left out of the message.
    const QString exposed =
        R"({"participantId":"%1","featureId":"tiles",%2"variantId":"big","sessionId":"s",)"
        R"("exposureTimestamp":"0001-01-01T00:00:00.000Z","originatingSource":"urn:pryx:source:sdk:microsoft:uwp:"})";
    // The first four send nothing: no session, no experiments, a feature id in other case, and
    // nobody to name as participant.
    const std::pair<const char*, QString> cases[]{
        {nullptr, ""},
        {R"({"device":{"id":"d"}})", ""},
        {R"({"device":{"id":"d"},"experiments":[{"featureId":"Tiles"}]})", ""},
        {R"({"experiments":[{"featureId":"tiles"}]})", ""},
        {R"({"sessionId":"s","device":{"id":"d"},"experiments":[{"featureId":"tiles","variantId":"big"}]})",
         exposed.arg("d", "")},
        {R"({"sessionId":"s","account":{"id":"a"},"device":{"id":"d"},
             "experiments":[{"featureId":"tiles","variantId":"big","version":2}]})",
         exposed.arg("a", R"("featureVersion":2,)")},
    };
    for (const auto& [session, sent] : cases)
        EXPECT_EQ(Expose(session), sent) << session;
    // The session of the last case is still in place, so there is an exposure to send and the
    // socket gets to see the cancellation.
    const CancellationSource leaving;
    const auto task = api_->TrackExperimentExposureAsync("tiles", leaving.Token());
    leaving.Cancel();
    EXPECT_TRUE(Testing::Throws<Cancelled>(task));
}
