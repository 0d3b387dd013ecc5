/*
 * Collects the events of one viewing in events_ and posts them as JSON reports. Add stamps and
 * stores an event, and Send empties the list into a report. The constructor records the start and
 * sets a timer that renews itself; the destructor records the end and sends the rest without
 * waiting for the answer.
 */
#include "VideoAnalyticsSession.h"

namespace Pryx::Media::Conviva {

static qint64 Milliseconds(TimeSpan span) {
    return std::chrono::duration_cast<std::chrono::milliseconds>(span).count();
}

VideoAnalyticsSession::VideoAnalyticsSession(Gateway gateway, const ContentInfo& content)
    : gateway_(std::move(gateway)),
      content_(ToJson(content)) {
    // Not sent at once. A viewing of 12 s thus makes a single report, with sequence 0 and both
    // start and end in it.
    Add("start");
    SendLater();
}

VideoAnalyticsSession::~VideoAnalyticsSession() {
    Add("end");
    // Guarded, because an exception that leaves a destructor ends the program.
    Guarded("Unable to end a session of video analytics", [this] { Send(); })();
}

void VideoAnalyticsSession::AttachPlayer(const Ref<IMediaPlayer>& player) {
    player_ = player;
    // Assigning states_ replaces the connection to an earlier player. The handler holds a plain
    // pointer, since a Ref inside the player's own event would keep the player alive.
    states_ = player->CurrentStateChanged.Connect([this, player = player.Get()] {
        Add("state", NameOf(player->CurrentState()));
    });
}

void VideoAnalyticsSession::ReportError(const QString& message, ErrorSeverity severity) {
    Add(severity == ErrorSeverity::Fatal ? "error" : "warning", message);
}

void VideoAnalyticsSession::SetSeekStart(TimeSpan target) {
    Add("seek", Milliseconds(target));
}

void VideoAnalyticsSession::Add(const char* type, Json value) {
    Json& event = events_.emplace_back(Json::Object());
    event.Add("type", type);
    // Counted from the making of the session: an event 1.5 s later has the time 1500.
    event.Add("time", Milliseconds(Clock::Elapsed() - began_));
    if (!value.IsNull())
        event.Add("value", std::move(value));
}

void VideoAnalyticsSession::Send() {
    Json report = Json::Object();
    report.Add("customerKey", gateway_.CustomerKey);
    report.Add("sessionId", id_);
    report.Add("sequence", sequence_++);
    report.Add("content", content_);
    // Takes the events out before the post, so a report that fails is not repeated.
    report.Add("events", Json::Array(std::exchange(events_, {})));
    // Tested only after the events are taken, or events_ would grow for the whole viewing when
    // there is no address.
    if (gateway_.Url.isEmpty())
        return;
    const System::HttpRequest request{
        .Method = "POST",
        .Url = gateway_.Url,
        .Headers = {{"Content-Type", "application/json"}},
        .Body = report.Write(),
        .Limit = 10s,
    };
    Detach(Settle(gateway_.Http->Send(request)), "Unable to send video analytics");
}

void VideoAnalyticsSession::SendLater() {
    heartbeat_ = Timer(20s, Guarded("Unable to send video analytics", [this] {
                           const auto player = player_.Lock();
                           const bool plays = player && player->CurrentState() == MediaPlayerState::Playing;
                           // While playing, a report goes out even without events, as a sign that
                           // the viewing goes on. Paused, or with the player gone, only waiting
                           // events cause one.
                           if (plays || !events_.empty())
                               Send();
                           SendLater();
                       }));
}

} // namespace Pryx::Media::Conviva
