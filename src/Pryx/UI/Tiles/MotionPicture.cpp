#include "MotionPicture.h"

#include "Platform/Streaming/LateFunction.h"

#include <QCoreApplication>

namespace Pryx::UI {

namespace {
Ref<Streaming::Player> sharedPlayer;
MotionPicture* user = nullptr;

Ref<Streaming::Player> SharedPlayer() {
    if (!sharedPlayer) {
        sharedPlayer = New<Streaming::Player>(Streaming::MpvOptions{{"aid", "no"}, {"panscan", "1"}});
        qAddPostRoutine([] { sharedPlayer = {}; }); // it cannot outlive the application
    }
    return sharedPlayer;
}

// While one waits for the start anyway.
void LoadPlayerLibrary() {
    if (!sharedPlayer)
        Detach(OnWorker([] { Streaming::FindLateFunction("mpv_create"); }), "Unable to load the player");
}
} // namespace

MotionPicture::~MotionPicture() {
    if (Player())
        GiveBackPlayer();
}

void MotionPicture::OnPropertyChanged(const QString& name) {
    if (name == AssetProperty || name == SourceProperty) { // another title is shown
        Stop();
        position_ = {};
    } else if (name != IsDwelledOnProperty) {
        return;
    }
    next_ = {};
    if (!IsDwelledOn()) {
        next_ = Timer(std::chrono::milliseconds(EndDelay()), [this] { Stop(); });
    } else if (Asset() && !Source().isEmpty() && !Player()) {
        LoadPlayerLibrary();
        playbackIntentStart_ = Clock::Now();
        next_ = Timer(std::chrono::milliseconds(StartDelay()), [this] { Start(); });
    }
}

void MotionPicture::Start() {
    if (user)
        user->Stop();
    user = this;
    SetPlayer(SharedPlayer());
    playerConnections_.push_back(Player()->Opened.Connect([this] { OnOpened(); }));
    playerConnections_.push_back(
        Player()->Failed.Connect([this](const Streaming::PlaybackFailed& /*failure*/) {
            Stop(); // the picture is there
        })
    );
    playerConnections_.push_back(Player()->Ended.Connect([this] { Stop(); }));
    Player()->Mpv()->Set("loop-file", PlaysOnce() ? "no" : "inf");
    Player()->OpenFile(QUrl(Source()), position_);
}

void MotionPicture::OnOpened() {
    Player()->Play();
    if (!PlaysOnce())
        timeout_ = Timer(std::chrono::milliseconds(AnimationTimeoutDelay()), [this] { Player()->Pause(); });
    auto metadata = New<Logic::BackgroundVideoMetadata>();
    metadata->ContentAsset = Ref(Asset());
    metadata->BackgroundVideoUri = QUrl(Source());
    metadata->Duration = Player()->Duration();
    metadata->PlaybackStartupTimeSpan = Clock::Now() - playbackIntentStart_;
    SetIsPlaying(true);
    const Ref<Ui::Command>& started = Asset()->Context()->BackgroundPlaybackStartedCommand;
    if (started && !PlaysOnce())
        started->Execute(QVariant::fromValue<QObject*>(metadata.Get()));
    Started.Raise(metadata);
}

void MotionPicture::Stop() {
    next_ = {};
    timeout_ = {};
    if (!Player())
        return;
    position_ = PlaysOnce() ? TimeSpan() : Player()->Position();
    GiveBackPlayer();
    SetIsPlaying(false);
    SetPlayer(nullptr);
}

void MotionPicture::GiveBackPlayer() {
    playerConnections_.clear();
    Player()->Close();
    user = nullptr;
}

} // namespace Pryx::UI

#include "moc_MotionPicture.cpp"
