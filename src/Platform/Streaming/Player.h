#pragma once
// Player: plays an AdaptiveSource or a plain file through libmpv. A VideoView shows its picture.
//     player->Open(source);
//     co_await player->Opened.Next(cancellation);
//     player->Play();

#include "AdaptiveSource.h"
#include "MpvHandle.h"
#include "Platform/System/Heap.h"
#include "RandomAccessStream.h"
#include "Subtitles.h"

#include <QQmlEngine>
#include <QSize>

struct mpv_event;
struct mpv_event_end_file;
struct mpv_event_property;
struct mpv_node;

namespace Streaming {

ENUM(PlayerState, None, Opening, Buffering, Playing, Paused)

class IPlayer {
public:
    virtual ~IPlayer() = default;

    // Raised from the event loop, never inside a call. The new state is there before the event, and nothing
    // follows the event: handlers may do anything.
    Event<> Prepared;      // the source has read its playlists
    Event<> Opened;        // with the first frame
    Event<> SeekCompleted; // with the first frame at the newest target
    Event<> Ended;
    Event<PlaybackFailed> Failed;
    Event<> StateChanged;
    Event<> PositionChanged; // some ten times a second, and after each seek
    Event<> VolumeChanged;
    Event<PlaybackFailed> SubtitlesFailed;

    // Opening leaves the player paused. Without a start, a live stream begins at its edge; a start outside
    // the seekable range means its nearest end.
    virtual void Open(Ref<AdaptiveSource> source, std::optional<TimeSpan> start = {}) = 0; // an opened one
    virtual void OpenFile(const QUrl& file, TimeSpan start = {}) = 0;
    virtual void Close() = 0;

    virtual void Play() = 0;
    virtual void Pause() = 0;
    virtual void Seek(TimeSpan position) = 0;        // exact
    virtual void SelectAudio(qsizetype index) = 0;   // of the source's AudioTracks
    virtual void ShowSubtitles(qsizetype index) = 0; // of the source's SubtitleTracks; -1: none
    virtual void SetVolume(double volume) = 0;       // 0 to 1, on a cubic curve
    virtual void SetMuted(bool muted) = 0;
    virtual void SetRate(double rate) = 0;   // at the same pitch; other media begins at 1
    virtual void SetTitle(const QString&) {} // as the desktop's mixer shows it

    virtual PlayerState State() const = 0;
    virtual bool IsSeeking() const { return false; } // it buffers because it was told to go elsewhere
    virtual TimeSpan Position() const = 0; // while seeking, the target; after a failure, where it happened
    virtual TimeSpan Duration() const = 0;
    virtual QList<TimeRange> Buffered() const = 0;
    virtual double Volume() const = 0;
    virtual bool IsMuted() const = 0;
    virtual double Rate() const = 0;
};

// A QObject only so that QML can hand it from a view model to a VideoView.
class Player : public QObject, public Object, public IPlayer {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Players are made in C++.")
    // The words to show now: {text, top, left, width, alignment}, as in ShownCue. `top` may be undefined.
    Q_PROPERTY(QVariantList cues READ CuesInQml NOTIFY cuesChanged FINAL)
    Q_PROPERTY(QSize videoSize READ VideoSize NOTIFY videoSizeChanged FINAL)

public:
    explicit Player(const MpvOptions& options = {}); // in addition to ours, or in their place
    ~Player() override;
    static MpvOptions WithoutOutput(); // for tests: no sound device, no picture

    // libmpv brings 180 libraries. Loaded ahead on a worker, they do not hold up the first player.
    static void LoadLibraries();

    void Open(Ref<AdaptiveSource> source, std::optional<TimeSpan> start = {}) override;
    void OpenFile(const QUrl& file, TimeSpan start = {}) override;
    void OpenStream(Ref<IRandomAccessStream> file, TimeSpan start = {}); // one that may still be arriving
    void Close() override;

    void Play() override;
    void Pause() override { mpv_->Set("pause", "yes"); }
    void Seek(TimeSpan position) override;
    void SelectAudio(qsizetype index) override;
    void ShowSubtitles(qsizetype index) override;
    void SetRate(double rate) override;
    void SetVolume(double volume) override;
    void SetMuted(bool muted) override;
    void SetTitle(const QString& title) override { mpv_->Set("force-media-title", title.toUtf8()); }

    PlayerState State() const override { return state_; }
    TimeSpan Position() const override { return target_.value_or(position_); }
    TimeSpan Duration() const override;
    QList<TimeRange> Buffered() const override { return buffered_; }
    double Volume() const override { return volume_; }
    bool IsMuted() const override { return isMuted_; }
    double Rate() const override { return rate_; }
    bool IsSeeking() const override { return target_.has_value(); }
    QSize VideoSize() const { return videoSize_; }
    const Ref<AdaptiveSource>& Source() const { return source_; }
    const QList<ShownCue>& Cues() const { return cues_; }
    Q_SIGNAL void cuesChanged();
    Q_SIGNAL void videoSizeChanged();

    // For VideoView. A picture that nobody draws would hold libmpv up for 0.2 s with each frame.
    const Ref<MpvHandle>& Mpv() const { return mpv_; }
    void SetPictureWanted(bool wanted) { mpv_->Set("vid", wanted ? "auto" : "no"); }

private:
    Task<> OpenSourceAsync(Ref<AdaptiveSource> source);
    Task<> OpenFileAsync(QUrl file);
    void Reset();
    void LoadSource(TimeSpan start);
    void LoadFile(const QUrl& url, TimeSpan start, QByteArrayList options);
    void Load(const QUrl& url, TimeSpan start, QByteArrayList options);
    void StartSeek(TimeSpan position);
    void SendSeek(TimeSpan position);
    bool CanReach(TimeSpan position) const; // without another playlist
    bool IsBuffered(TimeSpan position) const;
    void Fail(const Caught& failure);

    void HandleWaitingEvents();
    void Handle(const mpv_event& event);
    void OnAnswer(const mpv_event_property& property);
    void OnFirstFrame();
    void OnEndOfFile(const mpv_event_end_file& end);
    void OnPropertyChanged(const mpv_event_property& property);
    void OnNumberChanged(QByteArrayView name, double number);
    void OnFlagChanged(QByteArrayView name, bool flag);
    void OnMapChanged(QByteArrayView name, const mpv_node& map);
    void OnPictureChanged(const mpv_node& parameters);
    void OnBufferChanged(const mpv_node& state);
    void OnPositionChanged();
    void OnSoundOutputChanged(QByteArrayView name);
    void WaitForSound(TimeSpan pause);
    Task<> RestoreSoundAsync();
    void UpdateCues();
    QVariantList CuesInQml() const;
    void UpdateState();
    void AnnounceState();
    void Later(std::function<void()> run); // from the event loop, unless the player has ended

    Ref<MpvHandle> mpv_;
    Ref<AdaptiveSource> source_;
    Ref<Subtitles> subtitles_;                 // of that source
    std::optional<System::FilmMemory> memory_; // while it is open
    Ref<LoopbackServer> fileServer_;
    std::vector<Connection> sourceConnections_;
    PlayerState state_ = PlayerState::None;
    PlayerState announcedState_ = PlayerState::None;
    QSize videoSize_;
    QList<ShownCue> cues_;
    QString caption_; // inside the picture, as libmpv decodes it
    bool showsCaptions_ = false;
    Timer soundRetry_; // while the sound goes nowhere
    double volume_ = 1;
    double rate_ = 1;
    bool isMuted_ = false;

    TimeSpan position_{};
    TimeSpan announcedPosition_{};
    TimeSpan duration_{}; // of a plain file
    TimeSpan timestampOfStart_{};
    QList<TimeRange> buffered_;
    std::optional<TimeSpan> target_;       // of the newest seek
    TimeSpan wanted_{};                    // before the source has said where that can be
    std::optional<TimeSpan> soundBegins_;  // of which libmpv does not know
    std::optional<TimeSpan> seekUnderWay_; // the one libmpv is at: it gets one at a time
    Caught sourceFailure_;                 // nothing more comes, but the buffer can still be played

    quint64 media_ = 0; // changes whenever the caller opens or closes something
    quint64 loads_ = 0;
    quint64 loadsBegun_ = 0; // events of earlier loads still arrive after a new one was ordered
    bool isOpen_ = false;
    bool isPreparing_ = false; // libmpv has nothing to load yet
    bool hasFirstFrame_ = false;
    bool isPaused_ = true;
    bool isStarved_ = false;
};

} // namespace Streaming
