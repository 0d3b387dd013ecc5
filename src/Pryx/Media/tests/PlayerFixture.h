/*
 * Declares a fixture that drives a real media controller from scripts, and the timeline and
 * controls it can be given. The controller writes to these through their interfaces, and the
 * values land in public fields that a test reads between two runs. In the other direction a test
 * plays the viewer by writing those fields or by calling methods such as FastForward and
 * EndManualScrub, which raise the timeline's events.
 */
#pragma once
// PlayerFixture: a media controller with everything around it that a test can play.
//
// Run takes a script of commands, separated by semicolons, and returns what the controller has told
// meanwhile:
//     fixture.Run("load film; opened; playing")  ->  "Loading Loaded Ready Started"
// "at Closed: load film" runs a command inside the next event of that name.

#include "MemoryService.h"
#include "Platform/Testing/Testing.h"
#include "Pryx/Media/MediaController.h"
#include "Pryx/Media/MediaPlayerAdapter.h"
#include "ScriptedPlayer.h"

namespace Testing {

// Named ahead so that the fixture can hold a reference to the controls, which are defined further
// down.
class ScriptedControls;

// The members are made in the order written here, and Player needs Platform, so Platform must stay
// above it. User, Configuration and Controller are empty until the body of the constructor fills
// them.
class PlayerFixture {
public:
    explicit PlayerFixture(bool hasControls = false);
    ~PlayerFixture();

    // The answer holds only what was told during this call, separated by spaces; the state of the
    // controller carries over from one call to the next.
    QString Run(const QString& script);
    // Segments of 10 s; the one numbered 0 was sent at noon.
    static QByteArray MakePlaylist(int first, int count, bool hasEnded);
    // Gives the same resource that "load" would put into its playlist, including the changes made
    // by Prepare.
    Ref<Pryx::Media::MediaResource> MakeResource(const QString& name) const;

    Ref<MemoryService> Service = New<MemoryService>();
    Ref<ScriptedPlayer> Platform = New<ScriptedPlayer>();
    Ref<Pryx::Media::MediaPlayerAdapter> Player = New<Pryx::Media::MediaPlayerAdapter>(Platform);
    // Stays null unless the constructor was asked for controls, and the controller is then
    // initialized without any.
    Ref<ScriptedControls> Controls;
    Ref<Pryx::Config::MediaConfiguration> Settings = New<Pryx::Config::MediaConfiguration>();
    Ref<Pryx::Media::UserSettings> User;
    Ref<Pryx::Media::MediaControllerConfiguration> Configuration;
    Ref<Pryx::Media::MediaController> Controller;
    // Called for each resource as the last step of making it. A test that wants other settings
    // replaces it before the run that loads.
    std::function<void(Pryx::Media::MediaResource&)> Prepare = [](auto&) {}; // what is loaded
    bool IsDisplayKept() const { return keepsDisplay_(); }

private:
    void Do(const QString& command);
    void Follow();
    void Tell(const QString& event);

    // The command "wait 5" moves this clock on by five seconds, so a timeout can be reached
    // without real waiting.
    FrozenClock clock_;
    QStringList told_;
    // Pairs of the beginning of an event's name and the command to run, in the order they were
    // added; each is used once.
    QList<QPair<QString, QString>> reactions_;
    std::vector<Connection> connections_;
    // Set by the constructor, and a plain function so that the class behind it can stay in the
    // source file.
    std::function<bool()> keepsDisplay_;
};

// What the viewer would see and press.
class ScriptedTimeline : public Object, public Pryx::Media::IMediaTimeline {
public:
    void SetStartTime(const TimeSpan& time) override { Start = time; }
    void SetEndTime(const TimeSpan& time) override { End = time; }
    void SetMaximumTime(const TimeSpan& time) override { Maximum = time; }
    void SetCurrentTime(const TimeSpan& time) override { Current = time; }
    TimeSpan StartTime() const override { return Start; }
    TimeSpan EndTime() const override { return End; }
    TimeSpan MaximumTime() const override { return Maximum; }
    TimeSpan CurrentTime() const override { return Current; }
    // Download progress and the size of thumbnails are dropped, so a test can't ask for them
    // afterwards.
    void SetDownloadProgress(const double&) override {}
    void SetIsEnabled(const bool& enabled) override { IsEnabled = enabled; }
    void SetThumbnail(const QImage& picture) override { Thumbnail = picture; }
    void SetThumbnailSize(const QSizeF&) override {}
    // Both questions about scrubbing read the same field, so setting SimulatesScrub answers yes to
    // each of them.
    bool IsScrubbing() const override { return SimulatesScrub; }
    // A reference to the field itself is returned, so a caller that holds on to it sees later
    // changes.
    const bool& IsInTrickPlay() const override { return InTrickPlay; }
    const bool& IsSimulatingScrub() const override { return SimulatesScrub; }
    void StartTrickPlay(Pryx::Media::TrickPlayDirection direction) override;
    void EndTrickPlay(Pryx::Media::TrickPlayEndedReason reason) override;
    // Each attempt is refused and changes nothing. A test starts a scrub by setting SimulatesScrub
    // and ends it with EndManualScrub.
    bool TryManualScrub(TimeSpan, Pryx::Media::TrickPlayDirection) override { return false; }
    void EndManualScrub(bool cancel) override;
    // There is no list to return a reference to, so a call throws instead of giving an answer that
    // would be wrong.
    const Ref<Ui::ObservableList<Pryx::Media::PositionedItem>>& Markers() const override {
        throw InvalidOperation("The engine needs no markers.");
    }

    // Current is also the position that ScrubCompleted carries: to let go at 30 s, a test writes
    // Current first and then ends the scrub or trick play.
    TimeSpan Start{}, End{}, Maximum{}, Current{};
    bool IsEnabled = true;
    bool InTrickPlay = false;
    bool SimulatesScrub = false;
    QImage Thumbnail;
};

// One object plays both the transport controls and the element around them, so what the controller
// does through either interface is found in one place.
class ScriptedControls : public Object,
                         public Pryx::Media::IMediaTransportControls,
                         public Pryx::Media::IMediaPlayerElement {
public:
    using AudioTrack = Pryx::Media::AudioTrack;
    using TimedTextTrack = Pryx::Media::TimedTextTrack;

    const Ref<Pryx::Media::IMediaTimeline>& Timeline() const override { return timeline_; }
    void Show() override {}
    void Hide() override {}
    // Only the last state is kept; those passed through on the way are lost.
    void GoToState(const QString& name) override { State = name; }
    void SetIsLive(const bool& live) override { isLive_ = live; }
    const bool& IsLive() const override { return isLive_; }
    void SetIsGoLiveEnabled(const bool& enabled) override { isGoLiveEnabled_ = enabled; }
    const bool& IsGoLiveEnabled() const override { return isGoLiveEnabled_; }
    void SetIsAtLeftEdge(const bool& atLeftEdge) override { isAtLeftEdge_ = atLeftEdge; }
    const bool& IsAtLeftEdge() const override { return isAtLeftEdge_; }
    void SetInteractivityMode(Pryx::Media::InteractivityMode mode) override { mode_ = mode; }
    const Pryx::Media::InteractivityMode& InteractivityMode() const override { return mode_; }
    // The choice of a track is a plain field: a test selects one by writing SelectedAudio or
    // SelectedText, and no event is raised for it here.
    const Ref<AudioTrack>& SelectedAudioTrack() const override { return SelectedAudio; }
    const Ref<TimedTextTrack>& SelectedTimedTextTrack() const override { return SelectedText; }
    const Pryx::Media::TimedTextLayout& TimedTextLayout() const override { return Layout; }
    void SetTimedTextLayout(const Pryx::Media::TimedTextLayout& layout) override { Layout = layout; }
    const List<Ref<AudioTrack>>& AudioTrackSource() const override { return Audio; }
    void SetAudioTrackSource(const List<Ref<AudioTrack>>& tracks) override { Audio = tracks; }
    void SetSelectedAudioTrack(const Ref<AudioTrack>& track) override { SelectedAudio = track; }
    const List<Ref<TimedTextTrack>>& TimedTextTrackSource() const override { return Text; }
    void SetTimedTextTrackSource(const List<Ref<TimedTextTrack>>& tracks) override { Text = tracks; }
    void SetSelectedTimedTextTrack(const Ref<TimedTextTrack>& track) override { SelectedText = track; }
    // The interface wants a reference, so the constant answer needs a member to live in; a
    // reference to a literal true would dangle.
    const bool& IsFastForwardEnabled() const override { return yes_; }
    const bool& IsFastRewindEnabled() const override { return yes_; }

    Ref<Pryx::Media::IMediaTransportControls> TransportControls() const override {
        // The method is const but the reference it returns is not, hence the cast. The object
        // hands out itself.
        return Ref<Pryx::Media::IMediaTransportControls>(const_cast<ScriptedControls*>(this));
    }
    bool IsFullScreen() const override { return false; }
    void EnterFullScreen() override {}
    void ExitFullScreen() override {}
    // Both directions end in the same StartTrickPlay, which ignores the direction, so the
    // timeline's state and event are the same for either.
    void FastForward() override { timeline_->StartTrickPlay(Pryx::Media::TrickPlayDirection::Forward); }
    void Rewind() override { timeline_->StartTrickPlay(Pryx::Media::TrickPlayDirection::Reverse); }
    void AttachMediaPlayer(const Ref<Pryx::Media::IMediaPlayer>&) override {}
    void DetachMediaPlayer() override {}

    // The cast holds because timeline_ is made as a ScriptedTimeline below and no method here
    // replaces it. It gives a test the fields that the interface hides.
    ScriptedTimeline& Line() const { return *timeline_.As<ScriptedTimeline>(); }

    QString State;
    Pryx::Media::TimedTextLayout Layout = Pryx::Media::TimedTextLayout::None;
    List<Ref<AudioTrack>> Audio;
    List<Ref<TimedTextTrack>> Text;
    Ref<AudioTrack> SelectedAudio;
    Ref<TimedTextTrack> SelectedText;

private:
    // Held by its interface type, because Timeline returns a reference to this very member.
    Ref<Pryx::Media::IMediaTimeline> timeline_ = New<ScriptedTimeline>();
    Pryx::Media::InteractivityMode mode_{};
    bool isLive_ = false;
    bool isGoLiveEnabled_ = false;
    bool isAtLeftEdge_ = false;
    bool yes_ = true;
};

} // namespace Testing
