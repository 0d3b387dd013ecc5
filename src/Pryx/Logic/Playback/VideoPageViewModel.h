#pragma once
// VideoPageViewModel: finds the title that the page was opened for, has the media session play it, tells the
// transport controls what to show, and leads on to what is up next.

#include "Controls/CustomPlayerTransportControls.h"
#include "PauseLimit.h"
#include "Platform/System/Connectivity.h"
#include "PlaybackPageViewModelBase.h"
#include "Pryx/Logic/Tracking/PlaybackExitedReason.h"
#include "SkipButtons.h"

namespace Kest::Sdk {
class SdkSession;
}

namespace Pryx::Config {
struct MediaConfiguration;
} // namespace Pryx::Config

namespace Pryx::Logic {

class BingeLimitService;
class BriscaStateService;
class ContentNavigation;
class GroupOnScreen;
class IAgeVerificationService;
class ILocalizationService;
class IModalService;
class IProfileService;
class IQuillonAccountService;
class MediaDescriber;
class MediaFinder;
struct Profile;
class ProfileTrackPreferences;
class UpNextFinder;

class VideoPageViewModel : public Pryx::Logic::PlaybackPageViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    OBJECT(Pryx::Logic::CustomPlayerTransportControls, Controls, controls)
    OBJECT(Pryx::Logic::SkipButtons, SkipButtons, skipButtons)
    PROPERTY(bool, ScaleVideo, scaleVideo, true)
    PROPERTY(double, ActiveAspectRatio, activeAspectRatio, 0)
    PROPERTY(bool, IsGoingUpNext, isGoingUpNext, false)
    COMMAND(UserInteractedCommand, userInteractedCommand, &VideoPageViewModel::OnUserInteracted)

public:
    struct Needs {
        Ref<PlaybackPageServices> Playback;
        Ref<MediaFinder> Finder;
        Ref<MediaDescriber> Describer;
        Ref<UpNextFinder> UpNext;
        Ref<Logic::SkipButtons> SkipButtons;
        Ref<Logic::GroupOnScreen> GroupOnScreen;
        Ref<IProfileService> Profiles;
        Ref<IQuillonAccountService> Account;
        Ref<ProfileTrackPreferences> TrackPreferences;
        Ref<ILocalizationService> Localization;
        Ref<IAgeVerificationService> AgeVerification;
        Ref<IModalService> Modals;
        Ref<System::IConnectivity> Connectivity;
        Ref<BingeLimitService> BingeLimit;
        Ref<BriscaStateService> Interactions;
        Ref<Kest::Sdk::SdkSession> Session;
        Ref<Logic::ContentNavigation> ContentNavigation;
        Ref<ISdkErrorsStringService> SdkErrors;
        Ref<Config::MediaConfiguration> MediaConfiguration;
        Ref<Config::MediaPlaybackConfiguration> Configuration;
    };

    explicit VideoPageViewModel(Needs needs);
    ~VideoPageViewModel() override;

    void OnSaveState(Ui::PageState& state) override;
    Task<bool> OnBackRequestedAsync() override;

protected:
    void OnInitialize() override;
    Task<> OnActivateAsync(CancellationToken cancellation) override;
    Task<> OnDeactivateAsync() override;
    Task<> OnSuspendAsync() override;
    Task<> OnResumeAsync() override;
    void SetActivationErrorViewModelFor(const Caught& failure) override;

    QString PageLoadEventName() const override;
    QString ContainerViewEventName() const override;
    QString PrimaryActivationErrorButtonClickEventName() const override;
    void TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables = {}) override;
    Values CreateTrackingVariables(Values variables = {}) const override;

private:
    // Loading
    void ReadNavigation();
    Task<> OpenAsync(CancellationToken cancellation);
    Task<> LoadMediaAsync(CancellationToken cancellation);
    void InitializeFromLoadedController(CancellationToken cancellation);
    Task<> FindLocationAsync(CancellationToken cancellation);
    void InitializeTransportControlLayout();
    void UseMedia(const Ref<KavoMedia>& media);
    void OfferBroadcasts(const List<Ref<KavoMedia>>& media);
    void ApplyMediaPreferences();
    Task<> PrepareAndLoadMediaAsync(CancellationToken cancellation);
    Task<> VerifyAgeAsync(Caught refusal, CancellationToken cancellation);
    Task<> LeaveIfItFailsAsync(Task<> loading, CancellationToken cancellation);
    [[noreturn]] void ThrowActivationFailure(const Caught& failure) const;
    Task<> ShowHowToGetItAsync();

    // While it plays
    void FollowMilestones();
    void FollowController();
    void FollowControls();
    void KeepMute();
    void FollowWaiting();
    void TellWhatItWaitsFor();
    void OnMediaEnded();
    void OnMediaError(const Pryx::Media::MediaErrorEventArgs& error);
    void OnSkipped(const SkipChoice& skip);
    void SwitchBroadcast(const Ref<Broadcast>& broadcast);
    Task<> TryLoadUpNextContentAsync(CancellationToken cancellation);
    void ShowUpNext();

    // With a group
    void FollowGroup(CancellationToken cancellation);
    Task<> PauseDueToNegativeStereotypeAdvisoryAsync(CancellationToken cancellation);
    Task<> LeaveGroupWithoutMediaAsync();
    void OnUserInteracted();

    void TrackPlaybackExited(PlaybackExitedReason reason, const Caught& failure = {});
    void ReportWatched() const;

    const Needs needs_;
    const Ref<VirtualTileContainer> playerContainer_;
    Ref<KavoMedia> media_; // absent until it is found
    Ref<Profile> profile_; // may be absent
    Ref<Ui::Command> subscribe_;
    QString locationCountryCode_;
    PauseLimit pauseLimit_;
    bool isWaiting_ = false;
    Timer longWait_;
    bool playbackExitedTracked_ = false;
    bool mediaEnded_ = false;
    bool wasMediaLoadedPriorToActivation_ = false;
};

} // namespace Pryx::Logic
