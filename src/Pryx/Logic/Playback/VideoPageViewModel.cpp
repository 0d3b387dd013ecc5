/*
 * Opens a video, or takes over one that is still playing, and looks after it until the page is
 * left. OnInitialize connects the listeners first; OpenAsync then reads the navigation and goes
 * through InitializeFromLoadedController or LoadMediaAsync. The latter finds the media, starts the
 * session and, without holding up the film, looks for the offer that ShowUpNext hands to the next
 * page. videoNavigation_ is shared with that page and read again by a retry, so results are
 * written back into it. OnDeactivateAsync keeps the session when IsGoingUpNext is set and ends it
 * otherwise.
 */
#include "VideoPageViewModel.h"

#include "GroupOnScreen.h"
#include "Kest/Sdk/SdkSession.h"
#include "MediaDescriber.h"
#include "MediaFinder.h"
#include "Platform/Foundation/Persist.h"
#include "Platform/System/LifeCycle.h"
#include "PlaybackDisplay.h"
#include "Pryx/Logic/Account/AccountService.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Analytics/Brisca/BriscaStateService.h"
#include "Pryx/Logic/Diagnostics/Diagnostics.h"
#include "Pryx/Logic/Diagnostics/Exceptions.h"
#include "Pryx/Logic/Diagnostics/Failures.h"
#include "Pryx/Logic/MediaSession/AgeVerificationService.h"
#include "Pryx/Logic/MediaSession/AppStoreReviewService.h"
#include "Pryx/Logic/MediaSession/ProfileTrackPreferences.h"
#include "Pryx/Logic/Navigation/ContentNavigation.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/SdkErrorsStrings.h"
#include "Pryx/Logic/Tracking/EventNames.h"
#include "Pryx/Logic/Tracking/TrackingKeys.h"
#include "Pryx/Media/Hls/HlsParser.h"
#include "UpNextFinder.h"

namespace Pryx::Logic {

using Pryx::Media::MediaClosedReason;
using Layout = CustomPlayerTransportControlsLayoutType;

// needs.Playback goes to the base before needs is moved, and the body reads needs_. The skip
// duration set here is the one for VOD; InitializeTransportControlLayout chooses again once it is
// known whether the media is live.
VideoPageViewModel::VideoPageViewModel(Needs needs)
    : PlaybackPageViewModelBase(needs.Playback),
      needs_(std::move(needs)),
      playerContainer_(MakeContainer(TileContainerType::VideoPlayer, {TileElementType::VirtualPlayButton})) {
    const Config::MediaPlaybackConfiguration& configuration = *needs_.Configuration;
    const auto controls = New<CustomPlayerTransportControls>();
    controls->AutoDismissPlayerControlsTime = configuration.AutoDismissPlayerControlsTime;
    controls->AutoDismissVolumeTime = configuration.AutoDismissVolumeTime;
    controls->FlashMessageDuration = configuration.FlashMessageDuration;
    controls->ShowRatingOverlayAtEndOfMediaOffsetTime = configuration.ShowRatingOverlayAtEndOfMediaOffsetTime;
    controls->RatingsOverlay()->AutoDismissTime = configuration.AutoDismissRatingOverlayTime;
    controls->SetSkipDuration(configuration.VodSkipDuration);
    SetControls(controls);
    SetSkipButtons(needs_.SkipButtons);
    SetScaleVideo(needs_.MediaConfiguration->ScaleVideo);
    SetIsActivationProgressEnabled(false);
}

VideoPageViewModel::~VideoPageViewModel() = default;

// ---- The page's life

void VideoPageViewModel::OnInitialize() {
    PlaybackPageViewModelBase::OnInitialize();
    FollowMilestones();
    FollowController();
    FollowControls();
    KeepMute();
}

Task<> VideoPageViewModel::OnActivateAsync(CancellationToken cancellation) {
    return LoadPageAsync([=, this] { return OpenAsync(cancellation); });
}

Task<> VideoPageViewModel::OpenAsync(CancellationToken cancellation) {
    ReadNavigation();
    if (HasLoadedMedia())
        co_return InitializeFromLoadedController(cancellation);

    if (!LifeCycle().IsAnybodyThere() && !videoNavigation_->GroupId) // hidden before the page could hear it
        Controls()->OnPause(PauseReason::EnteredBackground);
    SetIsProgressIndicationEnabled(true);
    // Called by hand, since FollowControls reacts to the waiting of the controls but not to this
    // progress flag.
    FollowWaiting();
    // The failure comes back as a value, so that the progress is switched off and its text
    // withdrawn before it is dealt with.
    const Caught failure = co_await FailureOfLoadAsync(LoadMediaAsync(cancellation));
    SetIsProgressIndicationEnabled(false);
    FollowWaiting();
    if (!failure)
        co_return;
    Detach(
        WhenAll({EndSessionAsync(MediaClosedReason::User), Display().RestoreAsync()}),
        "Unable to end a playback"
    );
    ThrowActivationFailure(failure);
}

Task<> VideoPageViewModel::OnDeactivateAsync() {
    // The timers go first: either could still navigate away or write a text while the page is
    // closing.
    pauseLimit_.Cancel();
    longWait_ = {};
    SkipButtons()->Hide();
    needs_.GroupOnScreen->CloseHints();
    // Before the session ends, because it reads the last position and the duration. It also counts
    // for a film that goes on at up-next.
    ReportWatched();
    // The film goes on in the small player, so its session and display mode are kept and no exit
    // is reported.
    if (IsGoingUpNext())
        co_return;
    // Reaches the reports only if no other exit did before, such as the UserExited of the back
    // button.
    TrackPlaybackExited(PlaybackExitedReason::MediaEnded); // while the session still knows its ids
    co_await WhenAll({EndSessionAsync(MediaClosedReason::User), Display().RestoreAsync()});
    TryReviewApp();
}

void VideoPageViewModel::OnSaveState(Ui::PageState& state) {
    // ReadNavigation turns this into ResumeFrom when the page is restored. Without a known
    // position nothing is saved, and the start is not overridden.
    if (const auto position = Controller().LastGoodPosition())
        state["Position"] = ToSeconds(*position);
}

Task<bool> VideoPageViewModel::OnBackRequestedAsync() {
    TrackPlaybackExited(PlaybackExitedReason::UserExited);
    co_return true;
}

Task<> VideoPageViewModel::OnSuspendAsync() {
    const Task<> suspended = MediaSessionService()->SuspendAsync();
    TrackPlaybackExited(PlaybackExitedReason::AppSuspended
    ); // the network may not answer before the process ends
    return suspended;
}

Task<> VideoPageViewModel::OnResumeAsync() {
    if (!videoNavigation_ || !Controller().IsInitialized())
        co_return;
    // Checked before anything is reported or resumed: where the allowed pause has run out
    // meanwhile, the page is left.
    if (!pauseLimit_.CatchUp())
        co_return NavigateAway();
    BeginNewPageView();
    TrackPageLoad(Clock::Now(), 0s);
    Reports.ProcessPendingContainerViews();
    Reports.ProcessPendingTrackingEvents();
    Controller().Resume();
}

// ---- Loading

void VideoPageViewModel::ReadNavigation() {
    Ref<VideoNavigation> navigation = Parameter().To<VideoNavigation>();
    // A bare id is accepted as well and wrapped into a navigation, so that the rest deals with one
    // form.
    if (const auto id = Parameter().As<QString>()) {
        navigation = New<VideoNavigation>();
        navigation->Id = *id;
        SetParameter(navigation); // what a retry begins with
    }
    if (!navigation)
        throw ArgumentFailure("parameter", DescribeMissingNavigation());
    // A saved position overrides the navigation's own; one that is no number counts as 0.
    if (const Value* position = State().Find("Position"))
        navigation->ResumeFrom = FromSeconds(position->As<double>().value_or(0));
    UseNavigation(navigation);
    Controls()->SetIsInTandro(navigation->GroupId.has_value());
}

Task<> VideoPageViewModel::LoadMediaAsync(CancellationToken cancellation) {
    // Location, profile and media are asked for side by side, so the wait is that of the slowest
    // and not the sum.
    const auto location = FindLocationAsync(cancellation);
    // If the service fails, the profile last known is used. It may be null, which
    // ApplyMediaPreferences and FollowGroup allow for.
    const auto profile =
        Try(needs_.Profiles->GetActiveProfileAsync(cancellation),
            "Unable to get the profile.",
            needs_.Profiles->ActiveProfile());
    const auto find = [=, finder = needs_.Finder, wanted = videoNavigation_] {
        return finder->GetMediaAsync(wanted, cancellation);
    };
    // Offline after a click there is one attempt, and the error shows at once. Offline after an
    // automatic advance the search is repeated for the configured time, or for 20 seconds if none
    // is configured.
    const bool isHopeless = !needs_.Connectivity->IsOnline() && // and the user is there to try again
        videoNavigation_->PlaybackIntent != MediaPlaybackIntent::AutoAdvance;
    const auto finding = isHopeless
        ? find()
        : Persist(needs_.MediaConfiguration->MediaReadyTimeout.value_or(20s), find, cancellation);
    co_await WhenAll({finding, profile, location});
    ThrowIfCancelled(cancellation);
    // Set before UseMedia, which needs the profile for the aspect ratio.
    profile_ = co_await profile;
    const FoundMedia found = co_await finding;
    // A finished search may still have found nothing. The group is left first, so that the member
    // does not stay in it without a film.
    if (!found.Media) {
        co_await LeaveGroupWithoutMediaAsync();
        throw QuendaMediaUnavailableException();
    }

    // The steps below read media_, and the ratings are put into videoNavigation_ before the
    // overlay takes them from there.
    UseMedia(found.Media);
    needs_.Describer->InitializeRatings(*videoNavigation_, media_, locationCountryCode_);
    Controls()->RatingsOverlay()->SetRatings(*videoNavigation_);
    OfferBroadcasts(found.Broadcasts);
    // The preferences for sound and languages must be in place before the session loads the media
    // below.
    ApplyMediaPreferences();
    FollowGroup(cancellation);
    Detach(
        PauseDueToNegativeStereotypeAdvisoryAsync(cancellation),
        "Unable to send pause event for negative stereotype advisory prior to start."
    );
    const Task<> loaded = PrepareAndLoadMediaAsync(cancellation); // first in line: the user waits for it
    // Not awaited: a slow or failed search must not hold up the film. Its result is needed at the
    // up-next milestone or the end.
    Detach(TryLoadUpNextContentAsync(cancellation), "Unable to load up next content.");
    co_await loaded;
}

// The user is back from up-next. Nothing is waited for, so that the picture never leaves the screen.
void VideoPageViewModel::InitializeFromLoadedController(CancellationToken cancellation) {
    // Keeps ReportWatched from counting the same film twice.
    wasMediaLoadedPriorToActivation_ = true;
    profile_ = needs_.Profiles->ActiveProfile();
    Detach(FindLocationAsync(cancellation), "Unable to get the location");
    UseMedia(MediaSessionService()->Media());
    FollowGroup(cancellation);
    // Takes back what ShowUpNext switched off.
    MediaSessionService()->EnableSystemTransportControls();
    const auto player = Controller().MediaPlayer();
    const auto ofGroup =
        videoNavigation_->GroupId ? Group().Api()->GetPlayhead(*videoNavigation_->GroupId) : nullptr;
    // A paused group pauses the player, and a playing one is left to the session's add-in. Without
    // a known playhead the player is started unless it already plays.
    if (ofGroup && !ofGroup->IsPlaying())
        Controls()->OnPause(PauseReason::TandroEvent);
    else if (!ofGroup && player->CurrentState() != Pryx::Media::MediaPlayerState::Playing)
        player->Play(); // also while it buffers, since it may have been paused before
    // The overlay was open on the up-next page and goes on here; the controls make room for it.
    if (videoNavigation_->ShowRatingOverlay) {
        Controls()->RatingsOverlay()->SetRatings(*videoNavigation_);
        Controls()->Hide();
    }
}

Task<> VideoPageViewModel::FindLocationAsync(CancellationToken cancellation) {
    // Without an answer the code is empty. On the way back from up-next it may arrive after the
    // first pause, which then goes by the empty one.
    locationCountryCode_ = co_await Try(
        needs_.Account->GetPrioritizedLocationAsync(cancellation),
        "VideoPageViewModel: Unable to get location.",
        QString()
    );
}

void VideoPageViewModel::UseMedia(const Ref<KavoMedia>& media) {
    media_ = media;
    pageIdentifier_ = media->ContentId;
    SetActiveAspectRatio(needs_.Describer->GetActiveAspectRatio(*media, profile_));
    InitializeTransportControlLayout();

    const MediaTitles titles = needs_.Describer->GetTitles(*media, videoNavigation_->Title);
    // Written back, because the up-next page names the film by this title when its offer has no
    // SourceTitle.
    videoNavigation_->Title = titles.Title;
    videoNavigation_->Subtitle = titles.Subtitle;
    Controls()->SetTitle(titles.Title);
    Controls()->SetSubtitle(titles.Subtitle);
    Controls()->SetAccessibleTitle(titles.AccessibleTitle);
    Controls()->SetSubtitleLogoUri(titles.ChannelLogoUri);
    Controls()->SetSubtitleLogoAccessibilityText(titles.ChannelLogoAccessibilityText);
}

void VideoPageViewModel::InitializeTransportControlLayout() {
    const bool isLive = PlaybackRequest{.Media = media_}.IsLive();
    Controls()->SetLayoutType(
        isLive                   ? Layout::Live
            : media_->IsReplay() ? Layout::Replay
                                 : Layout::GeneralEntertainment
    );
    Controls()->SetSkipDuration(
        isLive ? needs_.Configuration->LiveSkipDuration : needs_.Configuration->VodSkipDuration
    );
}

void VideoPageViewModel::OfferBroadcasts(const List<Ref<KavoMedia>>& media) {
    const List<Ref<Broadcast>> broadcasts = needs_.Describer->BuildBroadcastList(media);
    // Media that is missing from the list leaves no broadcast selected.
    const auto playing =
        std::ranges::find(broadcasts, media_->Id(), [](const Ref<Broadcast>& each) { return each->Id(); });
    Controls()->SetBroadcastSource(broadcasts);
    Controls()->SetSelectedBroadcast(playing == broadcasts.end() ? nullptr : *playing);
    Controls()->SetAreBroadcastOptionsVisible(broadcasts.size() > 1); // a single one is no choice
}

void VideoPageViewModel::ApplyMediaPreferences() {
    if (!profile_)
        return;
    needs_.TrackPreferences->Apply(*profile_, videoNavigation_->Sound);
    const QString original = MemberOf(media_.As<KavoVideo>(), &KavoVideo::OriginalLanguage);
    auto& configuration = *Controller().Configuration;
    configuration.FallbackAudioLanguages =
        needs_.Localization->GetAudioFallbackLanguages(profile_->PlaybackLanguage, original);
    configuration.FallbackTimedTextLanguages =
        needs_.Localization->GetTimedTextFallbackLanguages(profile_->SubtitleLanguage, original);
}

Task<> VideoPageViewModel::PrepareAndLoadMediaAsync(CancellationToken cancellation) {
    // Awaited before the session gets its request, so that the film starts in the mode its
    // features call for.
    co_await Display().SetDisplayModeAsync(
        MemberOf(media_->MediaMetadata, &MediaMetadata::Features), cancellation
    );
    const VideoNavigation& wanted = *videoNavigation_;
    const PlaybackRequest request{
        .Media = media_,
        .PlaybackIntent = wanted.PlaybackIntent,
        .StartFromBeginning = wanted.StartFromBeginning,
        .InteractionId = needs_.Interactions->CurrentInteractionId(),
        .GroupId = wanted.GroupId,
        .PlayheadId = wanted.PlayheadId,
        .GroupProfileId = wanted.GroupProfileId,
        .GroupDeviceId = wanted.GroupDeviceId,
        .ResumeFromPdt = wanted.ResumeFromPdt,
        .ResumeFrom = wanted.ResumeFrom,
        .Sound = std::exchange(videoNavigation_->Sound, {}), // if it fails, not again
    };
    // Settled, so that a refusal for age can be told from other failures; those are thrown by
    // awaiting Work.
    const auto loaded = co_await Settle(MediaSessionService()->LoadMediaAsync(request, cancellation));
    // Returns with nothing loaded and lets the question run by itself, so the page's progress
    // indication ends while the user decides.
    if (CallsForAgeVerification(loaded.Failure))
        co_return Detach(
            LeaveIfItFailsAsync(VerifyAgeAsync(loaded.Failure, cancellation), cancellation),
            "Unable to verify the age"
        );
    co_await loaded.Work;
    ThrowIfCancelled(cancellation);
    // The start that was asked for is over: opened again, the page goes on from where the user was.
    videoNavigation_->StartFromBeginning = false;
    videoNavigation_->ResumeFromPdt.reset();
    videoNavigation_->ResumeFrom.reset();
    videoNavigation_->PlaybackIntent = MediaPlaybackIntent::UserAction;
    // Counts from a loading that worked; a failure or a cancellation has left the method before.
    needs_.BingeLimit->StartTimer();
}

Task<> VideoPageViewModel::VerifyAgeAsync(Caught refusal, CancellationToken cancellation) {
    co_await needs_.Modals->WaitForAllViewsToCloseAsync(cancellation);
    const VerifyAgeResult result =
        co_await needs_.AgeVerification->VerifyAsync(profile_, refusal, cancellation);
    ThrowIfCancelled(cancellation);
    // Starts the loading again from the display mode. That can ask for the age once more if the
    // session still refuses.
    if (result == VerifyAgeResult::Continue) {
        if (LifeCycle().IsAnybodyThere()) // a window that was hidden meanwhile has paused the film
            Controls()->SetIsPaused(false);
        Controls()->SetIsWaiting(true); // the player, which would say so, has nothing yet
        co_await PrepareAndLoadMediaAsync(cancellation);
    } else if (result == VerifyAgeResult::BlockedSingapore) {
        NavigationService()->NavigateToPage(NavigationPage::HomePage);
        // The history goes too, so that going back cannot reopen the video.
        NavigationService()->ClearNavigationHistory();
    } else {
        NavigateAway();
    }
}

// The page counts as loaded, but has nothing to show.
Task<> VideoPageViewModel::LeaveIfItFailsAsync(Task<> loading, CancellationToken cancellation) {
    // A cancelled page is being left already, and navigating once more could take the user off the
    // page that follows.
    if (!co_await TryActionAsync(loading) && !cancellation.stop_requested()) // the message may lead elsewhere
        NavigateAway();
}

void VideoPageViewModel::ThrowActivationFailure(const Caught& failure) const {
    using namespace Pryx::Media::Hls;
    if (failure.IsFatalOrCanceled())
        failure.Throw();
    if (!failure.As<Pryx::Media::MediaSourceCreationFailureException>()) {
        Alert("Unable to load media.", failure);
        // The second argument below is false for failures that may pass and for a missing active
        // profile, and true for the rest.
        const bool mayPlayLater = IsTransient(failure);
        ErrorService()->ThrowActivationException(
            failure, !mayPlayLater && !failure.As<ActiveProfileNotFoundException>()
        );
    }
    // A media source failure wraps its cause, and the cause decides the Alert and the message.
    const auto* download = failure->Inner.As<DownloadMasterPlaylistFailedException>();
    if (download)
        Alert("Unable to load media. Issue downloading the master playlist.", failure->Inner);
    else if (failure->Inner.As<ParseHlsPlaylistFailedException>())
        Alert("Unable to load media. Issue parsing the master playlist.", failure->Inner);
    else
        Alert("Unable to load media.", failure);
    const bool hasNoLine =
        download && download->Reason == DownloadMasterPlaylistFailedReason::NetworkConnection;
    const bool isUnplayable = FindFailure<Streaming::MediaCodecNotSupported>(failure) != nullptr;
    // The network comes first, then the codec. A download that failed by NetworkConnection gets
    // networkconnectionexception; a playlist that did not parse, with no codec failure found, gets
    // generic.
    throw Ui::ActivationException( // it can be tried again
        hasNoLine          ? needs_.SdkErrors->networkconnectionexception()
            : isUnplayable ? needs_.SdkErrors->drmerror()
                           : needs_.SdkErrors->generic(),
        failure
    );
}

void VideoPageViewModel::SetActivationErrorViewModelFor(const Caught& failure) {
    PlaybackPageViewModelBase::SetActivationErrorViewModelFor(failure);
    // Without media there is no title to lead to; other failures keep the button of the base
    // class.
    if (!media_ || !failure.As<NotEntitledActivationException>())
        return;
    // Kept before it is replaced, because ShowHowToGetItAsync still runs it for those without a
    // subscription.
    subscribe_ = ActivationErrorViewModel()->PrimaryButtonCommand();
    ActivationErrorViewModel()->SetPrimaryButtonCommand(
        New<Ui::Command>(this, &VideoPageViewModel::ShowHowToGetItAsync)
    );
}

// A subscriber lacks only this title: its page says how to get it. Only the service knows who is one by now.
Task<> VideoPageViewModel::ShowHowToGetItAsync() {
    const CancellationToken page = PageToken();
    // First the authorization is renewed, then the session read, so that a subscription bought
    // meanwhile counts. Either may fail without ending the method.
    co_await Try(needs_.Session->ReauthorizeAsync(page), "Unable to ask for the subscription");
    const auto session =
        co_await Try(needs_.Profiles->GetSessionAsync(page), "Unable to read the session", nullptr);
    const ContentNavigationOptions toDetails{.RemoveFromBackStack = true, .ForceLoadDetails = true};
    const auto details = needs_.ContentNavigation->GetDetailPageAndParameter(media_, toDetails);
    // A session that could not be read is treated like that of a subscriber.
    if (session && !session->IsSubscriber)
        subscribe_->Execute();
    else if (!details || details->Page == NavigationPage::VideoPage) // an extra has no page of its own
        NavigateAway();
    else
        needs_.ContentNavigation->NavigateToContentDestinationPage(media_, toDetails);
}

// ---- While it plays

void VideoPageViewModel::FollowMilestones() {
    using enum MilestoneStates::State;
    IMediaSessionService& session = *MediaSessionService();
    // Connects one kind of skip to its two milestones. The listeners keep kind by value, as the
    // parameter is gone when they run.
    const auto offer = [this](MilestoneStates::State kind, auto& start, auto& end) {
        Listen(start, [=, this](RangedMilestoneReachedEventArgs& e) {
            SkipButtons()->OnStartReached(kind, e.EndPosition);
        });
        Listen(end, [=, this] { SkipButtons()->OnEndReached(kind); });
    };
    offer(SkipRecap, session.RecapStartMilestoneReached, session.RecapEndMilestoneReached);
    offer(SkipIntro, session.IntroStartMilestoneReached, session.IntroEndMilestoneReached);
    offer(SkipCredits, session.SkipCreditsStartMilestoneReached, session.SkipCreditsEndMilestoneReached);
    Listen(session.UpNextMilestoneReached, [this] { ShowUpNext(); });
    Listen(SkipButtons()->Skipped, [this](SkipChoice& skip) { OnSkipped(skip); });
}

void VideoPageViewModel::FollowController() {
    using namespace Pryx::Media;
    IMediaController& controller = Controller();
    // The allowance is looked up at each pause, by the country known at that moment.
    Listen(controller.MediaPaused, [this] {
        pauseLimit_.Start(PauseLimit::GetAllowedPauseDuration(
            needs_.MediaConfiguration->ExitPlaybackIfPaused, locationCountryCode_
        ));
    });
    Listen(controller.MediaResumed, [this] { pauseLimit_.Cancel(); });
    Listen(controller.MediaStarted, [this] { pauseLimit_.Cancel(); }); // also on another network
    Listen(pauseLimit_.Reached, [this] { NavigateAway(); });
    Listen(controller.MediaEnded, [this] { OnMediaEnded(); });
    Listen(controller.MediaError, [this](MediaErrorEventArgs& e) { OnMediaError(e); });
    Listen(controller.MediaScrubbingStarted, [this] { SkipButtons()->OnScrubbingStarted(); });
    Listen(controller.MediaScrubbingCompleted, [this](ScrubCompletedEventArgs& e) {
        SkipButtons()->OnScrubbingCompleted(e.Time);
    });
}

void VideoPageViewModel::FollowControls() {
    CustomPlayerTransportControls& controls = *Controls();
    Listen(controls.Opened, [this] { SkipButtons()->OnTransportControlsOpened(); });
    Listen(controls.Closed, [this] { SkipButtons()->OnTransportControlsClosed(); });
    Listen(controls.PropertyChanged, [this](Ui::PropertyChange& change) {
        if (change.Name == CustomPlayerTransportControls::IsWaitingProperty)
            FollowWaiting();
    });
    Listen(controls.BroadcastClicked, [this](Ref<Broadcast>& broadcast) { SwitchBroadcast(broadcast); });
    Listen(controls.BackClicked, [this] {
        // Before leaving, or OnDeactivateAsync would report MediaEnded instead.
        TrackPlaybackExited(PlaybackExitedReason::UserExited);
        NavigateAway();
    });
}

void VideoPageViewModel::KeepMute() {
    if (const auto player = Controller().MediaPlayer())
        player->SetIsMuted(Sound().IsMuted);
    Controls()->SetIsMuted(Sound().IsMuted);
    // Connected after the first value is set, so that setting it does not come back as a change.
    Listen(Controls()->PropertyChanged, [this](Ui::PropertyChange& change) {
        if (change.Name == CustomPlayerTransportControls::IsMutedProperty)
            Sound().IsMuted = Controls()->IsMuted();
    });
}

// The player tries for long before it gives up. Long before that the user reads what holds up the film.
void VideoPageViewModel::FollowWaiting() {
    constexpr TimeSpan Patience = 5s; // most interruptions are shorter
    // Two sources make one state. If the loading ends while the controls still wait, nothing
    // changes and the 5 seconds go on counting instead of starting anew.
    const bool isWaiting = IsProgressIndicationEnabled() || Controls()->IsWaiting();
    if (std::exchange(isWaiting_, isWaiting) == isWaiting)
        return;
    SetProgressIndicationText({});
    longWait_ = isWaiting ? Timer(Patience, [this] { TellWhatItWaitsFor(); }) : Timer();
}

void VideoPageViewModel::TellWhatItWaitsFor() {
    constexpr TimeSpan Interval = 1s; // the line may be lost, or found, meanwhile
    // Renews itself, so the text appears after 5 seconds and is checked at about 6, 7 and so on,
    // until FollowWaiting replaces the timer.
    longWait_ = Timer(Interval, [this] { TellWhatItWaitsFor(); });
    const bool isOnline = needs_.Connectivity->IsOnline();
    const bool isAsked = needs_.Modals->HasView(); // it waits for the user
    SetProgressIndicationText(
        isAsked        ? QString()
            : isOnline ? StringService()->video_slow_connection()
                       : StringService()->no_internet_connection()
    );
}

void VideoPageViewModel::OnMediaEnded() {
    // For ReportWatched, which counts the film as completed by this and not by its position.
    mediaEnded_ = true;
    Controller().UnloadMedia(MediaClosedReason::Ended);
    // If the search for an offer has not finished by now, the page is left as if there were none.
    if (videoNavigation_->UpNextContent)
        return ShowUpNext();
    TrackPlaybackExited(PlaybackExitedReason::MediaEnded);
    NavigateAway();
}

// The session tells the user, and leaves the page.
void VideoPageViewModel::OnMediaError(const Pryx::Media::MediaErrorEventArgs& error) {
    Controls()->Hide();
    Detach(Controls()->ExitMiniOverlayAsync(), "Unable to leave the mini overlay");
    // A requested CDN fallback is not an exit. Reporting it would use up the one report that
    // TrackPlaybackExited makes.
    if (!error.IsCdnFallbackRequested)
        TrackPlaybackExited(PlaybackExitedReason::Error, error.Source);
}

void VideoPageViewModel::OnSkipped(const SkipChoice& skip) {
    Controller().Seek(skip.Position);
    if (skip.Kind == MilestoneStates::SkipRecap)
        Controls()->OnSkippedRecap(skip.Position);
    else if (skip.Kind == MilestoneStates::SkipIntro)
        Controls()->OnSkippedIntro(skip.Position);
    else
        Controls()->OnSkippedCredits(skip.Position);
}

// A new page plays the other broadcast, from the same moment of the event unless that is its live edge.
void VideoPageViewModel::SwitchBroadcast(const Ref<Broadcast>& broadcast) {
    // The broadcast already playing is no change, and choosing it must not restart it.
    if (!broadcast || broadcast->Id() == media_->Id())
        return;
    VideoNavigation& wanted = *videoNavigation_;
    const bool keepsMoment = media_->IsReplay() || Controls()->IsGoLiveEnabled();
    // The same navigation object is altered and handed on, so what is not set here stays as it
    // was.
    wanted.Id = broadcast->Id();
    wanted.OverrideDefaultBroadcastPrioritization = true;
    wanted.PlaybackIntent = MediaPlaybackIntent::FeedSwitch;
    if (!media_->IsReplay()) // of which the profile has it
        wanted.Sound = needs_.TrackPreferences->Sound();
    // The program date-time names a moment of the event itself, which both broadcasts share; the
    // position within each stream may differ.
    wanted.ResumeFromPdt = keepsMoment ? Controller().MediaPlayer()->GetProgramDateTime() : std::nullopt;
    NavigationService()->CacheContent(broadcast->Media);
    NavigationService()->NavigateToPage(NavigationPage::VideoPage, videoNavigation_, true);
}

// ---- Up next

Task<> VideoPageViewModel::TryLoadUpNextContentAsync(CancellationToken cancellation) {
    // The role is that of this moment. When this member becomes the host, FollowGroup calls the
    // method again.
    const UpNextViewer viewer{
        .IsAutoplayEnabled = profile_ && profile_->IsAutoplayEnabled,
        .IsInGroup = videoNavigation_->GroupId.has_value(),
        .IsHost = Group().IsHost(),
    };
    const auto video = media_.As<KavoVideo>();
    UpNextOffer offer;
    const auto find = [=, finder = needs_.UpNext] { return finder->FindAsync(video, viewer, cancellation); };
    // Media that is no KavoVideo keeps the empty offer, as does a lone viewer whose navigation has
    // IsUpNextDisabled, or a search that fails to the end. In a group that flag does not count.
    if (video && (viewer.IsInGroup || !videoNavigation_->IsUpNextDisabled)) // it is needed only at the end
        offer = co_await Try(Persist(10min, find, cancellation), "Unable to load up next content.", offer);
    ThrowIfCancelled(cancellation);
    videoNavigation_->UpNextContent = offer.Content;
    videoNavigation_->HostUpNextContent = offer.HostContent;
    videoNavigation_->AutoPlayUpNext = offer.AutoPlay;

    const TimeSpan storyEnd = media_->Milestones.StoryEnd().value_or(0s);
    // Example: 45 minutes long with the story ending at 43:00 leaves 120 seconds. With a dismiss
    // time of 15 seconds the up-next page has room for the rating, so the overlay is not shown
    // here as well.
    const bool upNextShowsRating = offer.Content && storyEnd != 0s &&
        media_->RunTime() - storyEnd > needs_.Configuration->AutoDismissRatingOverlayTime;
    Controls()->ShowRatingOverlayAtEndOfMedia = !upNextShowsRating;
}

void VideoPageViewModel::ShowUpNext() {
    needs_.GroupOnScreen->CloseHints();
    // Without an offer the milestone passes, and the film plays on to its end.
    if (!videoNavigation_->UpNextContent)
        return;
    if (Controls()->IsMenuOpen()) // it has hidden the subtitles of a player that goes on
        Controls()->CloseMenu();
    // Before the hand-over, because OnDeactivateAsync would otherwise end the session that the
    // small player needs.
    SetIsGoingUpNext(true);
    MediaSessionService()->DisableSystemTransportControls();
    // Both ids together tell TrackPageLoad that a later activation is a return and no new page
    // load.
    videoNavigation_->PageId = PageId();
    videoNavigation_->PageViewId = PageViewId();
    HandOverTo(NavigationPage::UpNextPage);
}

// ---- With a group. The session's add-in keeps the player in step; the page shows who is there.

void VideoPageViewModel::FollowGroup(CancellationToken cancellation) {
    using namespace Tandro;
    if (!videoNavigation_->GroupId)
        return;
    // The offer depends on the role, so a new host has it searched for again, with IsHost now
    // true.
    Listen(Group().BecameHost, [this] {
        Detach(
            TryLoadUpNextContentAsync(PageToken()),
            "Host changed. Unable to refresh group state on video page."
        );
    });
    Listen(Group().MovedOn, [this](PlayheadUpdatedEventArgs& e) {
        Group().NavigateToVideo(*e.Playhead, videoNavigation_);
    });
    needs_.GroupOnScreen->Show(
        Ref(&Group()), *videoNavigation_, Controls(), profile_ ? profile_->Id : QString(), cancellation
    );
}

// The host of a group that has not started yet has all wait while the advisory is shown.
Task<> VideoPageViewModel::PauseDueToNegativeStereotypeAdvisoryAsync(CancellationToken cancellation) {
    // IsHost comes first: the group id is dereferenced below, and a lone viewer has none.
    if (!Group().IsHost() || !needs_.Configuration->IsNegativeStereotypeInterstitialEnabled ||
        !needs_.Describer->HasNegativeStereotypeAdvisory(media_))
        co_return;
    const auto playhead = Group().Api()->GetPlayhead(*videoNavigation_->GroupId);
    // UserCreated is read as a playhead untouched since it was made, so a running group is not
    // paused. The pause is at 0s, the start.
    if (playhead && playhead->LastUpdateReason == Tandro::PlayheadUpdatedReason::UserCreated)
        co_await Group().Api()->PauseAsync(playhead->GroupId, playhead->PlayheadId, 0s, cancellation);
}

// The group is not followed yet, so that leaving it does not take the error off the screen.
Task<> VideoPageViewModel::LeaveGroupWithoutMediaAsync() {
    const VideoNavigation& wanted = *videoNavigation_;
    if (!wanted.GroupId || !wanted.GroupProfileId)
        co_return;
    RemoveRoomFromBackStack();
    // Settled, because having left already is as good as leaving. Awaiting Work throws other
    // failures again; after a success it just completes.
    const auto left =
        co_await Settle(Group().Api()->LeaveGroupAsync(*wanted.GroupId, *wanted.GroupProfileId, {}));
    const auto* refusal = left.Failed<Tandro::ProfileLeaveException>();
    if (!refusal || !refusal->HasLeftAlready())
        co_await left.Work;
}

void VideoPageViewModel::OnUserInteracted() {
    needs_.GroupOnScreen->OnUserInteracted();
}

// ---- Reports

QString VideoPageViewModel::PageLoadEventName() const {
    return VideoPageUrns::PageActivatedUrn;
}

QString VideoPageViewModel::ContainerViewEventName() const {
    return VideoPageUrns::ContainerViewedUrn;
}

QString VideoPageViewModel::PrimaryActivationErrorButtonClickEventName() const {
    return VideoPageUrns::PrimaryActivationErrorButtonClickedUrn;
}

void VideoPageViewModel::TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables) {
    // ShowUpNext has set both ids, so this load belongs to a view already reported.
    const bool isBackFromUpNext =
        videoNavigation_ && !videoNavigation_->PageId.isEmpty() && videoNavigation_->PageViewId;
    if (WasPageLoadCanceled() || isBackFromUpNext)
        return;
    variables[TrackingKeys::Container] = playerContainer_;
    ViewModelBase::TrackPageLoad(startTime, loadTime, std::move(variables));
    ReportSeen(playerContainer_);
}

Values VideoPageViewModel::CreateTrackingVariables(Values variables) const {
    variables = ViewModelBase::CreateTrackingVariables(std::move(variables));
    // Before the media is found the offer stands in, if there is one; with neither, the report
    // goes out without an asset and a log entry says so.
    if (media_)
        variables[TrackingKeys::ContentAsset] = media_;
    else if (videoNavigation_ && videoNavigation_->UpNextContent)
        variables[TrackingKeys::ContentAsset] = videoNavigation_->UpNextContent;
    else
        Core::Logger::Current()->Log("No content asset available for tracking", LogCategories::DevAlert);
    variables[TrackingKeys::PlaybackSessionId] = MediaSessionService()->PlaybackSessionId();
    variables[TrackingKeys::ViewerId] = MediaSessionService()->ViewerId();
    return variables;
}

void VideoPageViewModel::TrackPlaybackExited(PlaybackExitedReason reason, const Caught& failure) {
    // The exchange stands last, so that a call made too early, without media, does not use up the
    // one report. The first reason wins: after UserExited a later MediaEnded is dropped.
    if (WasPageLoadCanceled() || !media_ || std::exchange(playbackExitedTracked_, true))
        return;
    Values variables =
        CreateContainerTrackingVars(playerContainer_, {{TrackingKeys::Container, playerContainer_}});
    variables[TrackingKeys::PlaybackExitReason] = reason;
    variables[TrackingKeys::InteractionId] =
        needs_.Interactions->CurrentInteractionId(); // navigation ends it
    if (failure)
        variables[TrackingKeys::Exception] = New<TrackedFailure>(failure);
    // Left out rather than sent as 0 when no position is known.
    if (const auto position = Controller().LastGoodPosition())
        variables[TrackingKeys::PlaybackPosition] = *position;
    const bool hasFailed = reason == PlaybackExitedReason::Error;
    TrackingService()->TrackEvent(
        hasFailed ? VideoPageUrns::PlaybackEndedErrorUrn : VideoPageUrns::PlaybackEndedUrn, variables
    );
}

// For the requests for a review. One that goes on after up-next has been reported before.
void VideoPageViewModel::ReportWatched() const {
    if (wasMediaLoadedPriorToActivation_)
        return;
    if (mediaEnded_)
        return Review().OnVideoCompleted();
    Review().OnVideoLeft(
        Controller().LastGoodPosition().value_or(0s), Controller().MediaPlayer()->Duration().value_or(0s)
    );
}

} // namespace Pryx::Logic

#include "moc_VideoPageViewModel.cpp"
