/*
 * Plays a title's film on one of two shared players, one for loops and one for films that play
 * once. Dwelling starts a timer, then Start() takes the player from its former user, and Open()
 * follows once the window has synchronized a frame. A film comes as a progressive download or is
 * opened directly, which is also the fallback. Every way out while a player is held passes through
 * GiveBackPlayer(), which saves a loop's position and cancels its download.
 */
#include "MotionPicture.h"

#include "Platform/Streaming/LateFunction.h"
#include "Platform/Streaming/MediaFailure.h"
#include "Platform/System/Machine.h"
#include "Platform/System/WebAddress.h"
#include "Pryx/Config/ContentConfiguration.h"
#include "Pryx/Media/ProgressiveDownloadStream.h"
#include "ViewTracking.h"

#include <QCoreApplication>
#include <QQuickWindow>

namespace Pryx::UI {

namespace {
struct Stage {
    Ref<Streaming::Player> Player;
    MotionPicture* User = nullptr;
};
Stage stages[2]; // for the loops of tiles and for the films behind them

Stage& StageOf(const MotionPicture& picture) {
    // The bool is the index: 0 for loops, 1 for what plays once.
    return stages[picture.PlaysOnce()];
}

// Creates the player on first use and keeps it, so later films skip that cost.
Ref<Streaming::Player> PlayerFor(const MotionPicture& picture) {
    Ref<Streaming::Player>& player = StageOf(picture).Player;
    if (!player) {
        player =
            New<Streaming::Player>(Streaming::MpvOptions{{"aid", "no"}, {"panscan", "1"}, {"cache", "no"}});
        qAddPostRoutine([] { // it cannot outlive the application
            for (Stage& stage : stages)
                stage.Player = {};
        });
    }
    return player;
}

Ref<Config::ContentConfiguration> Settings() {
    const Ref<TileServices> services = TileServices::Current();
    return services ? services->Configuration->Content : New<Config::ContentConfiguration>();
}

// While the user waits for the start anyway.
void LoadPlayerLibrary() {
    // Once either player exists, the library is loaded and the worker has nothing to do.
    if (!stages[0].Player && !stages[1].Player)
        Detach(OnWorker([] { Streaming::FindLateFunction("mpv_create"); }), "Unable to load the player");
}
} // namespace

MotionPicture::~MotionPicture() {
    // Otherwise the stage would keep pointing to a destroyed picture.
    if (Player())
        GiveBackPlayer();
}

void MotionPicture::OnPropertyChanged(const QString& name) {
    if (name == AssetProperty || name == SourceProperty) { // another title is shown
        Stop();
    } else if (name != IsDwelledOnProperty) {
        return;
    }
    // Drops a waiting start or stop. Who comes back within EndDelay thus keeps the running film,
    // as the test for Player() below prevents a second start.
    next_ = {};
    if (!IsDwelledOn()) {
        next_ = Timer(std::chrono::milliseconds(EndDelay()), [this] { Stop(); });
    } else if ((Asset() || PlaysOnce()) && System::IsWebAddress(QUrl(Source())) && !Player()) {
        LoadPlayerLibrary();
        playbackIntentStart_ = Clock::Now();
        next_ = Timer(std::chrono::milliseconds(StartDelay()), [this] { StartWhenLoaded(); });
    }
}

void MotionPicture::StartWhenLoaded() {
    if (Streaming::IsLibraryTried()) // else the window would stand still for it
        return Start();
    next_ = Timer(100ms, [this] { StartWhenLoaded(); });
}

void MotionPicture::Start() {
    // End() clears the stage's user, so this has to come before the new one is entered. It also
    // tells the former user's listeners that its film is over.
    if (MotionPicture* before = StageOf(*this).User)
        before->End();
    StageOf(*this).User = this;
    if (PlaysOnce()) // nobody has waited for it until now
        playbackIntentStart_ = Clock::Now();
    SetPlayer(PlayerFor(*this));
    playerConnections_.push_back(Player()->Opened.Connect([this] { OnOpened(); }));
    playerConnections_.push_back(Player()->Failed.Connect([this](const Streaming::PlaybackFailed& failure) {
        OnFailed(failure);
    }));
    playerConnections_.push_back(Player()->Ended.Connect([this] { End(); }));
    Player()->Mpv()->Set("loop-file", PlaysOnce() ? "no" : "inf");
    // Asset() may already be another title when the film stops; this one still gets its loop
    // position.
    playing_ = Ref(Asset());

    // Before the view has something to draw on, each film would fail.
    const auto open = [this, cancellation = downloading_.Token()] {
        if (!cancellation.stop_requested())
            Open(Settings()->IsProgressiveDownloadStreamEnabled);
    };
    // The signal comes from the render thread, so it is queued to this object's thread, and it
    // serves for one frame only.
    const auto once = Qt::ConnectionType(Qt::QueuedConnection | Qt::SingleShotConnection);
    if (!window())
        return;
    connect(window(), &QQuickWindow::afterSynchronizing, this, open, once);
    // An idle window draws no frame by itself, and the signal would not come.
    window()->update();
}

void MotionPicture::Open(bool isProgressive) {
    isProgressive_ = isProgressive;
    const TimeSpan start = PlaysOnce() ? TimeSpan() : playing_->LoopPosition;
    if (isProgressive)
        Detach(DownloadAsync(this, start, downloading_.Token()), "TrySetupMediaPlayerAsync");
    else
        Player()->OpenFile(QUrl(Source()), start);
}

// The film plays while it arrives. It is kept, so that a loop is fetched only once.
Task<> MotionPicture::DownloadAsync(MotionPicture* picture, TimeSpan start, CancellationToken cancellation) {
    const auto http = System::Machine::Current().Http;
    const auto opened = co_await Settle(
        Pryx::Media::ProgressiveDownloadStream::OpenAsync(http, QUrl(picture->Source()), cancellation)
    );
    // Giving back the player cancels the token, also from the destructor. So this comes before the
    // pointer is used again.
    ThrowIfCancelled(cancellation);
    if (!opened.Failure) {
        picture->Player()->OpenStream(co_await opened.Work, start);
        co_return;
    }
    Alert("CreateMediaSourceAsync", opened.Failure);
    picture->Open(false);
}

// A film that nobody can see has nothing to draw on: that is no fault.
bool MotionPicture::IsSeen() const {
    return isVisible() && window() && window()->isVisible() && window()->visibility() != QWindow::Minimized;
}

// Tries the direct way at most once, since Open(false) clears isProgressive_. A failure out of
// sight is neither alerted nor retried, but still stops the film and raises Failed.
void MotionPicture::OnFailed(const Streaming::PlaybackFailed& failure) {
    if (IsSeen()) {
        Alert("MediaPlayer_MediaFailed", failure.Failure);
        // What has been refused as unsafe would not be checked on the other way.
        if (isProgressive_ && !failure.Failure.As<Streaming::MediaNotSupported>())
            return Open(false);
    }
    Stop(); // the picture is there
    Failed.Raise();
}

void MotionPicture::End() {
    Stop();
    Ended.Raise();
}

void MotionPicture::OnOpened() {
    Player()->Play();
    // Pausing leaves IsPlaying true, so the position is still saved when the player is given back.
    if (!PlaysOnce())
        timeout_ = Timer(Settings()->MotionTileAnimationTimeoutDuration, [this] { Player()->Pause(); });
    auto metadata = New<Logic::BackgroundVideoMetadata>();
    metadata->ContentAsset = Ref(Asset());
    metadata->BackgroundVideoUri = QUrl(Source());
    metadata->Duration = Player()->Duration();
    // For a loop this includes StartDelay: 250 ms of waiting and 400 ms of opening make 650. A
    // film that plays once counts from Start().
    metadata->PlaybackStartupTimeSpan = Clock::Now() - playbackIntentStart_;
    SetIsPlaying(true);
    if (PlaysOnce())
        metadata->PlaybackTrigger = Logic::BackgroundVideoPlaybackTrigger::Autoplay;
    else if (const Ref<Ui::Command>& started = Asset()->Context()->BackgroundPlaybackStartedCommand)
        started->Execute(QVariant::fromValue<QObject*>(metadata.Get()));
    Started.Raise(metadata);
}

void MotionPicture::Stop() {
    next_ = {};
    timeout_ = {};
    if (!Player())
        return;
    // Needs Player() and IsPlaying() as they were, so both are reset only afterwards.
    GiveBackPlayer();
    SetIsPlaying(false);
    SetPlayer(nullptr);
}

void MotionPicture::GiveBackPlayer() {
    if (IsPlaying() && !PlaysOnce())
        playing_->LoopPosition = Player()->Position();
    playing_ = nullptr;
    // Comes before Close(), so that nothing raised by closing leads back into End() or OnFailed().
    playerConnections_.clear();
    Player()->Close();
    StageOf(*this).User = nullptr;
    // The next film needs a fresh source, as a cancelled one stays cancelled.
    std::exchange(downloading_, CancellationSource()).Cancel();
}

} // namespace Pryx::UI

#include "moc_MotionPicture.cpp"
