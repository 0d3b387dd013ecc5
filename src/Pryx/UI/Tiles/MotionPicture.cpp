#include "MotionPicture.h"

#include "Platform/Media/LateFunction.h"
#include "Pryx/Logic/Tracking/BackgroundVideoMetadata.h"

#include <QCoreApplication>

namespace Pryx::UI {

namespace {
Ref<Media::Player> sharedPlayer;
MotionPicture* user = nullptr;

Ref<Media::Player> SharedPlayer() {
    if (!sharedPlayer) {
        sharedPlayer = New<Media::Player>(Media::MpvOptions{{"aid", "no"}, {"loop-file", "inf"}});
        QObject::connect(qApp, &QCoreApplication::aboutToQuit, [] { sharedPlayer = {}; });
    }
    return sharedPlayer;
}

// While one waits for the start anyway.
void LoadPlayerLibrary() {
    if (!sharedPlayer)
        Detach(OnWorker([] { Media::FindLateFunction("mpv_create"); }), "Unable to load the player");
}
} // namespace

MotionPicture::~MotionPicture() {
    if (Player())
        GiveBackPlayer();
}

void MotionPicture::OnPropertyChanged(const QString& name) {
    if (name == "Asset") { // the tile shows another title
        Stop();
        position_ = {};
    } else if (name != "IsDwelledOn") {
        return;
    }
    next_ = {};
    if (!IsDwelledOn()) {
        next_ = Timer(std::chrono::milliseconds(EndDelay()), [this] { Stop(); });
    } else if (Asset() && !Asset()->VideoUri().isEmpty() && !Player()) {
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
    playerConnections_.push_back(Player()->Failed.Connect([this](const Media::PlaybackFailed& /*failure*/) {
        Stop(); // the picture is there
    }));
    Player()->OpenFile(QUrl(Asset()->VideoUri()), position_);
}

void MotionPicture::OnOpened() {
    Player()->Play();
    timeout_ = Timer(std::chrono::milliseconds(AnimationTimeoutDelay()), [this] { Player()->Pause(); });
    if (const Ref<Ui::Command>& started = Asset()->Context()->BackgroundPlaybackStartedCommand) {
        const auto metadata = New<Logic::BackgroundVideoMetadata>();
        metadata->ContentAsset = Ref(Asset());
        metadata->BackgroundVideoUri = QUrl(Asset()->VideoUri());
        metadata->Duration = Player()->Duration();
        metadata->PlaybackStartupTimeSpan = Clock::Now() - playbackIntentStart_;
        started->Execute(QVariant::fromValue<QObject*>(metadata.Get()));
    }
    SetIsPlaying(true);
}

void MotionPicture::Stop() {
    next_ = {};
    timeout_ = {};
    if (!Player())
        return;
    position_ = Player()->Position();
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
