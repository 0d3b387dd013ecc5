/*
 * Turns short text scripts into calls around a media controller and collects the events it raises
 * as words. The constructor fills a service in memory with playlists, builds the controller and
 * subscribes to it before initializing it, so nothing raised during that step is missed. Run hands
 * each command to Do, which acts on the scripted player, the service, the clock or the controller.
 * Events arrive in Tell, which adds them to told_ and may call Do again for a waiting reaction.
 * After each command Run lets a few turns of the event loop pass, so posted work is told before
 * the next one.
 */
#include "PlayerFixture.h"

namespace Testing {

using namespace Pryx::Media;

namespace {
class Display final : public Object, public IScreenSaverManager {
public:
    void DisableScreenSaver() override { IsKept = true; }
    void EnableScreenSaver() override { IsKept = false; }

    bool IsKept = false;
};

// The English sound shares v.m3u8 with the picture while Deutsch has w.m3u8, so a change of
// language shows in which playlist is asked for.
const QByteArray master =
    "#EXTM3U\n"
    "#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID=\"a\",NAME=\"English\",LANGUAGE=\"en\",URI=\"v.m3u8\"\n"
    "#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID=\"a\",NAME=\"Deutsch\",LANGUAGE=\"de\",URI=\"w.m3u8\"\n"
    "#EXT-X-MEDIA:TYPE=SUBTITLES,GROUP-ID=\"s\",NAME=\"English\",LANGUAGE=\"en\",URI=\"s\"\n"
    "#EXT-X-MEDIA:TYPE=SUBTITLES,GROUP-ID=\"s\",NAME=\"Deutsch\",LANGUAGE=\"de\",URI=\"t\"\n"
    "#EXT-X-STREAM-INF:BANDWIDTH=1000000,AUDIO=\"a\",SUBTITLES=\"s\"\nv.m3u8\n";

// A failure that reaches the caller is told as well.
Task<> Watch(Task<> load, QStringList* told) {
    // Settle keeps a failed load from escaping the detached task. A load that succeeds adds no
    // word here, since the controller's own events tell of it.
    const auto loaded = co_await Settle(load);
    if (loaded.Failure)
        *told += loaded.Failed<Cancelled>() ? "[cancelled]" : "[failed]";
}
} // namespace

QByteArray PlayerFixture::MakePlaylist(int first, int count, bool hasEnded) {
    QByteArray text = "#EXTM3U\n#EXT-X-TARGETDURATION:10\n#EXT-X-MEDIA-SEQUENCE:" + QByteArray::number(first);
    // The date moves with the number of the first segment: with first at 6 it is 12:01:00.
    // Playlists that overlap therefore agree on when a segment was sent.
    const DateTime date = *DateTime::Parse(u"2024-01-01T12:00:00Z") + first * 10s;
    text += "\n#EXT-X-PROGRAM-DATE-TIME:" + date.ToText().toLatin1() + '\n';
    // Segments are named by their number in the whole stream: first 3 and count 2 list 3.ts and
    // 4.ts.
    for (int i = 0; i < count; ++i)
        text += "#EXTINF:10,\n" + QByteArray::number(first + i) + ".ts\n";
    // Without the end tag a player takes the playlist for a live one that will grow.
    return text + (hasEnded ? "#EXT-X-ENDLIST\n" : "");
}

PlayerFixture::PlayerFixture(bool hasControls) {
    for (const char* name : {"film/", "next/", "live/"}) {
        Service->Files[name + QStringLiteral("master.m3u8")] = master;
        // qstrcmp gives 0 for equal texts, so only live/ is left without an end.
        for (const char* playlist : {"v.m3u8", "w.m3u8"})
            Service->Files[QString(name) + playlist] = MakePlaylist(0, 10, qstrcmp(name, "live/") != 0);
    }
    User = New<UserSettings>(System::MakeSettings());
    Configuration = New<MediaControllerConfiguration>(User);
    const auto display = New<Display>();
    // The lambda holds a reference of its own to the display, which keeps it alive and lets
    // IsDisplayKept ask it without the header knowing the class.
    keepsDisplay_ = [display] { return display->IsKept; };
    Controller = New<MediaController>(Settings, Service, display);
    Controller->Configuration = Configuration;
    if (hasControls)
        Controls = New<ScriptedControls>();
    Follow();
    Controller->Initialize(Player, Controls);
}

PlayerFixture::~PlayerFixture() {
    // A script may end while the service is on hold; what waits there is let go before the
    // controller is taken down.
    Service->Release();
    Controller->Uninitialize();
}

void PlayerFixture::Follow() {
    // The lambda is generic because the events differ in type, and name is captured by value
    // because the handlers outlive this call.
    auto follow = [this](auto& event, QString name) {
        connections_.push_back(event.Connect([=, this] { Tell(name); }));
    };
    MediaController& from = *Controller;
    follow(from.MediaLoading, "Loading");
    follow(from.MediaLoaded, "Loaded");
    follow(from.MediaLoadCancelled, "LoadCancelled");
    follow(from.MediaReady, "Ready");
    follow(from.MediaStarted, "Started");
    follow(from.MediaEnded, "Ended");
    follow(from.MediaError, "Error");
    follow(from.MediaFailed, "Failed");
    follow(from.MediaReadyTimeoutReached, "ReadyTimeout");
    follow(from.BufferingTimeoutReached, "BufferingTimeout");
    follow(from.MediaBufferingStarted, "Buffering");
    follow(from.MediaBufferingEnded, "Buffered");
    // A pause or resume without a reason is told as the bare word; with one, its name follows in
    // brackets.
    auto suffix = [](const auto& reason) { return reason ? '(' + NameOf(*reason) + ')' : QString(); };
    connections_.push_back(from.MediaPaused.Connect([=, this](MediaPausedEventArgs& e) {
        Tell("Paused" + suffix(e.Reason));
    }));
    connections_.push_back(from.MediaResumed.Connect([=, this](MediaResumedEventArgs& e) {
        Tell("Resumed" + suffix(e.Reason));
    }));
    connections_.push_back(from.MediaClosed.Connect([=, this](MediaClosedEventArgs& e) {
        Tell("Closed(" + NameOf(e.Reason) + ')');
    }));
}

void PlayerFixture::Tell(const QString& event) {
    // The event is noted before any reaction runs, so it stands ahead of the events the reaction
    // causes.
    told_ += event;
    for (qsizetype i = 0; i < reactions_.size(); ++i) {
        // Only the beginning has to match, so "Closed" also catches an event told with its reason
        // in brackets. The oldest match wins, one for each event.
        if (event.startsWith(reactions_[i].first)) {
            // The reaction is removed before it runs: Do can raise events that come back here, and
            // the same one would fire again.
            const QString command = reactions_.takeAt(i).second;
            Do(command);
            return;
        }
    }
}

QString PlayerFixture::Run(const QString& script) {
    // Only the words are cleared. A reaction that has not fired yet stays for the next Run.
    told_.clear();
    for (const QString& part : script.split(';')) {
        const QString command = part.trimmed();
        if (command.startsWith("at ")) {
            // "at Closed: load film" becomes the pair "Closed" and "load film". The script was
            // already split at semicolons, so a reaction is a single command.
            reactions_ += {command.section(':', 0, 0).mid(3), command.section(':', 1).trimmed()};
            continue;
        }
        Do(command);
        for (int turn = 0; turn < 3; ++turn) // what was posted, and what that has posted
            RunToEnd(NextTurn());
    }
    return told_.join(' ');
}

Ref<MediaResource> PlayerFixture::MakeResource(const QString& name) const {
    const auto resource = New<MediaResource>();
    // "film" becomes film/master.m3u8 and "clip" becomes clip.mp4, while "gap" is left without an
    // address.
    if (name != "gap")
        resource->SourceUri = QUrl("http://service/" + name + (name == "clip" ? ".mp4" : "/master.m3u8"));
    resource->ContentType = name == "clip" ? "video/mp4" : "application/vnd.apple.mpegurl";
    resource->TimedTextSupportMode = TimedTextSupportMode::Subtitles;
    // This comes last, so a test can overrule anything set above.
    Prepare(*resource);
    return resource;
}

void PlayerFixture::Do(const QString& command) {
    const QStringList words = command.split(' ');
    const QString& verb = words[0];
    const QMap<QString, Streaming::PlayerState> states{
        {"buffering", Streaming::PlayerState::Buffering},
        {"closed", Streaming::PlayerState::None},
        {"jumping", Streaming::PlayerState::Buffering},
        {"opening", Streaming::PlayerState::Opening},
        {"paused", Streaming::PlayerState::Paused},
        {"playing", Streaming::PlayerState::Playing},
    };
    // "jumping" and "buffering" report the same state and differ only in this flag, so it is set
    // before the report. Any other command clears it.
    Platform->IsJumping = verb == "jumping";
    if (states.contains(verb)) {
        Platform->Report(states[verb]);
    } else if (verb == "load") {
        auto resources = List<Ref<MediaResource>>::Empty();
        for (const QString& name : words.mid(1))
            resources.Add(MakeResource(name));
        // The load is not awaited, because it may need later commands such as "opened" or
        // "release" to finish.
        Detach(Watch(Controller->LoadMediaAsync(New<MediaPlaylist>(resources)), &told_), "");
    } else if (verb == "unload") {
        Controller->UnloadMedia();
    } else if (verb == "reload") {
        // Unlike "load", a reload that fails adds no word of its own.
        Detach(Settle(Controller->ReloadMediaAsync()), "");
    } else if (verb == "uninitialize") {
        Controller->Uninitialize();
    } else if (verb == "opened") {
        Platform->Opened.Raise();
    } else if (verb == "end") {
        Platform->Ended.Raise();
    } else if (verb == "fail") {
        Platform->ReportFailure(std::make_exception_ptr(Streaming::MediaNetworkFailure()));
    } else if (verb == "at-position") {
        Platform->ReportPosition(std::chrono::seconds(words[1].toInt()));
    } else if (verb == "wait") {
        Clock::Advance(std::chrono::seconds(words[1].toInt()));
    } else if (verb == "hold") {
        Service->Hold();
    } else if (verb == "release") {
        Service->Release();
    } else if (verb == "pause") {
        Player->Pause(MediaPausedReason::User);
    } else if (verb == "play") {
        Player->Play(MediaResumedReason::User);
    } else {
        // The test is marked as failed but the script goes on. An empty command ends up here too,
        // so a script must not end with a semicolon.
        ADD_FAILURE() << "unknown command: " << command.toStdString();
    }
}

// The flag is set before the event, so a handler that asks IsInTrickPlay gets true.
void ScriptedTimeline::StartTrickPlay(TrickPlayDirection) {
    InTrickPlay = true;
    TrickPlayStarted.Raise();
}

void ScriptedTimeline::EndTrickPlay(TrickPlayEndedReason reason) {
    // Handlers of ScrubCompleted still find trick play on, those of TrickPlayEnded find it off.
    // Only the reason Closed makes the scrub count as cancelled.
    ScrubCompleted.Raise({Current, reason == TrickPlayEndedReason::Closed});
    InTrickPlay = false;
    TrickPlayEnded.Raise({reason});
}

void ScriptedTimeline::EndManualScrub(bool cancel) {
    // Here the flag falls first, so handlers of ScrubCompleted no longer see a scrub.
    SimulatesScrub = false;
    ScrubCompleted.Raise({Current, cancel});
}

} // namespace Testing
