#pragma once
// CustomMediaController: the engine's controller with what the application's transport controls add: skip
// buttons, menus that hide the subtitles, and the sign that the media is being loaded again.

#include "ICustomPlayerTransportControls.h"
#include "Platform/System/LifeCycle.h"
#include "Pryx/Media/MediaController.h"

namespace Pryx::Logic {

class CustomMediaController : public Pryx::Media::MediaController {
    using Base = Pryx::Media::MediaController;

public:
    CustomMediaController(
        Ref<Config::MediaConfiguration> configuration,
        Ref<System::IHttpClient> http,
        Ref<Pryx::Media::IScreenSaverManager> screenSaver,
        Ref<System::ILifeCycle> lifeCycle
    );

    Event<> ResumingComplete;

    void Initialize(
        Ref<Pryx::Media::IMediaPlayer> mediaPlayer, Ref<Pryx::Media::IMediaPlayerElement> element = {}
    ) override;
    void Uninitialize(Pryx::Media::MediaClosedReason reason = Pryx::Media::MediaClosedReason::User) override;
    Task<> ReloadMediaAsync(std::optional<TimeSpan> resumePosition = {}, CancellationToken cancellation = {})
        override;
    Task<> ResumePlaybackAsync(CancellationToken cancellation = {}) override;

    // Lets play what is ready, unless it has been paused already.
    void Start();

    // Pauses what plays, is searched in or is about to start, because nobody can see it any more.
    void EnterBackground();

protected:
    void OnMediaLoaded() override;
    void OnMediaError(Pryx::Media::MediaErrorEventArgs& args) override;
    void OnResuming() override;
    void OnIsInsideLeftEdgeThresholdChanged() override;
    void OnIsOutsideLeftEdgeChanged() override;
    void OnAttachedMediaPlayerElement() override;
    void OnDetachingMediaPlayerElement() override;
    void TogglePlayPause() override;
    bool PlaysAfterTrickPlay() const override;

private:
    Ref<Pryx::Media::IMediaTransportControls> TransportControls() const; // both may be absent
    Ref<ICustomPlayerTransportControls> CustomControls() const;
    void Tell(void (ICustomPlayerTransportControls::*what)()) const;
    void KeepLivePlace();
    void ReturnToWindow();
    void FollowReload();
    void ShowPicture();
    void AnnounceTimedText();

    const Ref<System::ILifeCycle> lifeCycle_;
    std::vector<Connection> playerEvents_;
    std::vector<Connection> controlsEvents_;
    bool hasMediaLoaded_ = false; // ever
    bool isReloading_ = false;
    bool isPictureDetached_ = false;
    bool isCdnFallbackRequested_ = false;
    bool hasInitializedTimedTextAvailability_ = false;
};

} // namespace Pryx::Logic
