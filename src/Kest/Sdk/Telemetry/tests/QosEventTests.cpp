/*
 * Fixes the exact JSON of the events about a playback: the names and order of their members, their
 * units, and which unset ones appear as null. Written makes an empty event, lets the test fill it
 * and returns its text. The last test checks what is told about a request that got no answer.
 */
#include "Kest/Sdk/Telemetry/QosEvents.h"
#include "Platform/Testing/Testing.h"

using namespace Kest::Sdk;

// The compiler can't deduce T from a lambda here, so each call names the class, and auto& in the
// lambda stands for it.
template <class T>
static QString Written(std::function<void(T&)> fill) {
    T event;
    fill(event);
    return ToJson(event).Write();
}

TEST(QosEventTest, HaveTheirFormOnTheWire) {
    EXPECT_EQ(
        Written<PlaybackStartedEventData>([](auto& e) { e.PlaybackSessionId = "p"; }),
        R"({"playbackSessionId":"p"})"
    );
    // The units differ within one event: the playhead of 90 s is written as 90000 milliseconds,
    // the seek size of 12.6 s as 13 whole seconds.
    EXPECT_EQ(
        Written<PlaybackSeekedEventData>([](auto& e) {
            e.Cause = PlaybackSeekedCause::Scrub;
            e.ToPlayhead = 90s;
            e.SeekSize = FromSeconds(12.6);
        }),
        R"({"playbackSessionId":null,"cause":"scrub","fromPlayhead":null,"toPlayhead":90000,"seekDirection":null,"seekSize":13})"
    );
    EXPECT_EQ(
        Written<PlaybackReadyEventData>([](auto& e) {
            e.MediaBufferedTime = FromSeconds(2.5);
            // Entries of QoS appear beside the named members, not in an object of their own.
            e.QoS["retries"] = 2;
        }),
        R"({"playbackSessionId":null,"bufferedTime":2,"retries":2})"
    );
    EXPECT_EQ(
        Written<PlaybackReattemptEventData>([](auto& e) {
            e.Error = PlaybackError::NetworkFailure;
            // The flag isCdnFallback is not passed, yet comes out as true along with the count of
            // 1.
            SetCdnFallback(e, {"near", "far"}, {"near"}, 1);
        }),
        R"({"playbackSessionId":null,"error":"networkFailure","errorDetail":null,"cdnRequestedTrail":["near","far"],)"
        R"("cdnFailedTrail":["near"],"cdnFallbackCount":1,"isCdnFallback":true})"
    );
    EXPECT_EQ(
        Written<PlaybackSampledEventData>([](auto& e) { e.PlayheadProgramDateTime = DateTime::FromUnix(5s); }
        ),
        R"({"playbackSessionId":null,"playhead":0,"currentBitrateAvg":null,"currentBitratePeak":null,)"
        R"("playheadProgramDateTime":5000,"seekableRangeEndProgramDateTime":null,"isLiveEdge":null})"
    );
}

TEST(QosEventTest, TellOfTheirRequest) {
    HttpServerDataCollector collector;
    collector.OnAttemptRequest(QUrl("https://keys.example/a?token=x"), "GET");
    // No response came before the timeout, so the status code and the times stay null. Of the
    // address only host and path are told, not the query with its token.
    collector.OnTimeout();
    EXPECT_EQ(
        ToJson(*GetServerRequest(collector)).Write(),
        R"({"serverIP":null,"cdnName":null,"method":"get","statusCode":null,"roundTripTime":null,"networkType":"unknown",)"
        R"("host":"keys.example","path":"/a","timeToFirstByte":null,"status":"noNetwork","error":"timeout","requestId":null})"
    );
}
