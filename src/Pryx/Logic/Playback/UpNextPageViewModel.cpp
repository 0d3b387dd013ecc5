/*
 * Turns the offer that a VideoNavigation carries into texts, a layout and buttons, and takes the
 * user on, back or out. LoadAsync needs a navigation with UpNextContent and splits there:
 * LoadUpNext serves a lone viewer and may start a countdown, InitializeTandroAsync serves a group,
 * whose events may later swap the offer or lead away. Both keep the offer in content_, which the
 * buttons and the reports read afterwards. The ways that lead to a video set isGoingToNextVideo_,
 * mediaPlaybackIntent_ or IsReturningToVideo before navigating, because OnDeactivateAsync decides
 * by them how the session ends and whether the display mode is restored.
 */
#include "UpNextPageViewModel.h"

#include "Platform/Foundation/Persist.h"
#include "Platform/System/LifeCycle.h"
#include "PlaybackDisplay.h"
#include "Pryx/Config/PlaybackConfiguration.h"
#include "Pryx/Logic/Navigation/ContentNavigation.h"
#include "Pryx/Logic/Shell/Messages.h"
#include "Pryx/Logic/Shell/TrackingHelper.h"
#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"
#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

using Pryx::Media::MediaClosedReason;
using enum UpNextContentStates::State;

namespace {
constexpr int SeriesExtrasTab = 2;
constexpr int MovieExtrasTab = 1;

Ref<DetailsNavigation> OnTab(const QString& id, int tabIndex) {
    const auto details = New<DetailsNavigation>();
    details->Id = id;
    details->TabIndex = tabIndex;
    return details;
}
} // namespace

// The base is built first, so needs.Playback is read before needs is moved into needs_; the body
// must therefore use needs_. The container starts without buttons and is filled by SetElements
// once the offer is known.
UpNextPageViewModel::UpNextPageViewModel(Needs needs)
    : PlaybackPageViewModelBase(needs.Playback),
      needs_(std::move(needs)),
      upNextContainer_(MakeContainer(TileContainerType::VideoPlayerUpNext, {})) {
    SetRatingsOverlay(New<RatingsOverlayControl>());
    RatingsOverlay()->AutoDismissTime = needs_.Configuration->AutoDismissRatingOverlayTime;
}

UpNextPageViewModel::~UpNextPageViewModel() = default;

// ---- The page's life

void UpNextPageViewModel::OnInitialize() {
    PlaybackPageViewModelBase::OnInitialize();
    // The video page also comes here after the film has ended and been unloaded, and then there is
    // no small player to show.
    SetIsMediaPlayerShown(HasLoadedMedia());
    Listen(Controller().MediaEnded, [this] { OnMediaEnded(); });
    Listen(Controller().MediaFailed, [this] { StopAutoStartCountdown(); }); // the session asks what to do
    Listen(Group().MovedOn, [this](Tandro::PlayheadUpdatedEventArgs& e) {
        NavigateToTandroVideo(*e.Playhead, false);
    });
    const auto offerAsHost = [this] {
        if (!videoNavigation_->HostUpNextContent)
            return;
        LoadTandro(videoNavigation_->HostUpNextContent, true);
        ReportSeen(upNextContainer_);
    };
    Listen(Group().BecameHost, offerAsHost);
    // An update may be the first sign that this member is host now. LoadTandro with isHost set
    // leaves TandroGuest for TandroEpisode or TandroComplete, so later updates do not load the
    // offer again.
    Listen(Group().PlayheadUpdated, [=, this](Tandro::PlayheadUpdatedEventArgs& e) {
        if (UpNextContentState() == TandroGuest && Group().IsHost()) // the service has said so late
            offerAsHost();
        FollowGroupBack(*e.Playhead);
    });
}

Task<> UpNextPageViewModel::OnActivateAsync(CancellationToken cancellation) {
    return LoadPageAsync([=, this] { return LoadAsync(cancellation); });
}

Task<> UpNextPageViewModel::LoadAsync(CancellationToken cancellation) {
    // Runs on every way out until it is dismissed, a thrown exception included. It stands before
    // the navigation is checked, so that a page without an offer does not leave a session behind
    // either. A guard cannot wait, hence the detached task.
    auto cleanUp = qScopeGuard([this] {
        SetIsMediaPlayerShown(false);
        Detach(
            WhenAll({EndSessionAsync(MediaClosedReason::User), Display().RestoreAsync()}),
            "Unable to end a playback"
        );
    });
    const auto navigation = Parameter().To<VideoNavigation>();
    if (!navigation || !navigation->UpNextContent)
        throw InvalidOperation(DescribeMissingNavigation());
    UseNavigation(navigation);
    if (navigation->GroupId && navigation->PlayheadId)
        co_await InitializeTandroAsync(cancellation);
    else
        LoadUpNext();
    ReportSeen(upNextContainer_);
    cleanUp.dismiss();
}

Task<> UpNextPageViewModel::OnDeactivateAsync() {
    // Comes first, so that a countdown still running cannot start the next video once the page is
    // being left.
    countdown_ = {};
    RatingsOverlay()->Dispose();
    // The video page takes over the playing session and its display mode, so neither may be ended
    // here.
    if (IsReturningToVideo())
        co_return;
    // A countdown that ran out closes the film as Ended. A click on play, see more or back leaves
    // the intent at UserAdvance, and the film closes as User.
    const bool hasAdvanced = mediaPlaybackIntent_ == MediaPlaybackIntent::AutoAdvance;
    const Task<> ended = EndSessionAsync(hasAdvanced ? MediaClosedReason::Ended : MediaClosedReason::User);
    if (!isGoingToNextVideo_) // whose page sets the mode by itself
        co_await Display().RestoreAsync();
    co_await ended;
}

Task<bool> UpNextPageViewModel::OnBackRequestedAsync() {
    TrackEvent(UpNextPageUrns::UpNextBackClickedUrn);
    TryReviewApp();
    co_return true;
}

Task<> UpNextPageViewModel::OnSuspendAsync() {
    return MediaSessionService()->SuspendAsync();
}

Task<> UpNextPageViewModel::OnResumeAsync() {
    if (!videoNavigation_)
        throw InvalidOperation(DescribeMissingNavigation());
    // A resumed page counts as a new view with a load time of zero. The load is reported first,
    // then the buttons, and what was held back follows once WasPageLoadTracked is set.
    BeginNewPageView();
    TrackPageLoaded(
        TrackingService(), UpNextPageUrns::PageResumedUrn, Clock::Now(), 0s, CreateTrackingVariables()
    );
    Reports.WasPageLoadTracked = true;
    ReportSeen(upNextContainer_);
    Reports.ProcessPendingContainerViews();
    Reports.ProcessPendingTrackingEvents();
    if (Controller().IsInitialized()) // the rest of the film is reported, too
        Controller().Resume();
    co_return;
}

// Nothing starts by itself in a window that nobody sees.
void UpNextPageViewModel::OnEnteredBackground() {
    StopAutoStartCountdown();
    PlaybackPageViewModelBase::OnEnteredBackground();
}

void UpNextPageViewModel::OnMediaEnded() {
    SetIsMediaPlayerShown(false);
    // Before the monitoring below, which asks HasLoadedMedia to learn whether the small player is
    // still there.
    Controller().UnloadMedia(MediaClosedReason::Ended);
    MonitorPlayheadUnlessPlaying();
}

// ---- The offer

void UpNextPageViewModel::UseContent(const Ref<UpNextContent>& content) {
    // From here on content_ is set, which FollowGroupBack and CreateTrackingVariables test for.
    // videoNavigation_ must be in place already, as its title fills in below when the offer names
    // no source.
    content_ = content;
    SetBackgroundImageUri(content->BackgroundImageUri);
    SetLogoImageUri(content->LogoImageUri);
    SetLogoText(FirstNonNullOrWhiteSpace({content->SeriesName, content->Title}));
    const QString priorTitle = FirstNonNullOrWhiteSpace({content->SourceTitle, videoNavigation_->Title});
    SetPlayerButtonAccessibilityLabel(
        Replacer(needs_.Accessibility->postplay_miniplayer_interact()).Add("prior_title", priorTitle).Render()
    );
}

void UpNextPageViewModel::LoadUpNext() {
    UseContent(videoNavigation_->UpNextContent);
    SetDescription(content_->Description);
    SetReleaseYear(content_->Year);
    SetRuntime(needs_.Formatter->GetRunningTimeDescription(content_->RunTime));
    SetRatings(content_->Ratings);
    // Must come before StopAutoStartCountdown, which puts the labels on the button that
    // ChooseLayout stores.
    ChooseLayout();
    SetElements({TileElementType::PlayNextButton, TileElementType::SeeMoreButton});
    RatingsOverlay()->AutoOpen = IsMediaPlayerShown();
    RatingsOverlay()->SetRatings(*videoNavigation_);

    // Nothing is counting yet; the call is made to give the play button its plain labels.
    if (!videoNavigation_->AutoPlayUpNext || !LifeCycle().IsAnybodyThere())
        return StopAutoStartCountdown();
    const int seconds = needs_.Configuration->AutoPlayCountdownSeconds;
    SetIsAutoStart(true);
    SetPlayButtonLabel(StringService()->postplay_countdown_text());
    SetPlayButtonAccessibilityLabel( // once: a name that changes is read again and again
        Replacer(needs_.Accessibility->postplay_autoplay())
            .Add("seconds_left", needs_.Formatter->Format(seconds))
            .Render()
    );
    // A configured 0 waits for a timer of 0s, so that PlayUpNext does not navigate from within the
    // loading of this page. A negative number goes the same way: CountDown stops at exactly 0, so
    // handing it on would never end.
    if (seconds > 0)
        CountDown(seconds);
    else // when the navigation to this page has ended
        countdown_ = Timer(0s, [this] { CountDown(0); });
}

// The first match decides: a sneak peek whatever its program type, then the next episode of the
// series, then the rest by program type.
void UpNextPageViewModel::ChooseLayout() {
    const IAppStringService& strings = *StringService();
    const IAccessibilityStringService& spoken = *needs_.Accessibility;
    const auto use = [this](
                         UpNextContentStates::State state,
                         const QString& play,
                         const QString& spokenPlay,
                         const QString& more
                     ) {
        // Stored, not shown: the button may have the countdown's label first.
        // StopAutoStartCountdown brings these out.
        originalPlayButtonLabel_ = play;
        originalPlayButtonAccessibilityLabel_ = spokenPlay;
        SetMoreButtonLabel(more);
        SetUpNextContentState(state);
    };
    if (content_->UpNextType == UpNextType::SneakPeek) {
        SetSneakPeekText(RenderSneakPeekText());
        return use(
            UpNextSneakPeek,
            strings.btn_postplay_sneakpeek(),
            strings.btn_postplay_sneakpeek(),
            strings.btn_see_all_ep()
        );
    }
    // An offer without a program type is handled like Unknown and ends in the Alert below, yet
    // still gets a layout.
    const ProgramType type = content_->ProgramType.value_or(ProgramType::Unknown);
    const bool isEpisode = type == ProgramType::Episode;
    // An episode that is not the next one, say of another series, goes on below and becomes
    // UpNextSeries.
    if (isEpisode && content_->IsNextEpisode) {
        SetTitleText(content_->Title);
        SetAccessibleTitleText(RenderEpisodicAccessibleTitle());
        return use(
            UpNextEpisode,
            strings.btn_play_next_ep(),
            spoken.postplay_play_episode(),
            strings.btn_see_all_ep()
        );
    }
    SetAccessibleTitleText(RenderAccessibleTitle());
    if (isEpisode || type == ProgramType::Movie || type == ProgramType::Short)
        SetBecauseYouWatchedTitle(RenderBecauseYouWatchText());
    else
        SetTitleText(content_->Title);
    if (type == ProgramType::Extra)
        return use(
            UpNextVideo, strings.btn_play_extra(), spoken.postplay_play_extra(), strings.btn_see_all_extras()
        );
    if (BecauseYouWatchedTitle().isNull())
        Alert("Program type not accounted for " + (content_->ProgramType ? NameOf(type) : QString()));
    use(isEpisode ? UpNextSeries : UpNextVideo,
        strings.btn_postplay_play(),
        spoken.postplay_play_generic(),
        strings.btn_postplay_seedetails());
}

QString UpNextPageViewModel::RenderAccessibleTitle() const {
    return Replacer(needs_.Accessibility->postplay_title_content())
        .Add("content_title", content_->Title)
        .Render();
}

QString UpNextPageViewModel::RenderEpisodicAccessibleTitle() const {
    const IAccessibilityStringService& spoken = *needs_.Accessibility;
    return WithEpisode(
        content_->IsStudioShow ? spoken.postplay_title_series_studio_show() : spoken.postplay_title_series()
    );
}

// Fills the same four placeholders for the spoken title of a lone viewer and for the title a host
// sees, so the strings must agree on these names.
QString UpNextPageViewModel::WithEpisode(const QString& text) const {
    return Replacer(text)
        .Add("series_name", content_->SeriesName)
        .Add("season_number", content_->SeasonNumber)
        .Add("episode_number", content_->EpisodeNumber)
        .Add("episode_name", content_->EpisodeName)
        .Render();
}

QString UpNextPageViewModel::RenderBecauseYouWatchText() const {
    const QString watched = content_->SourceTitle.isNull() ? videoNavigation_->Title : content_->SourceTitle;
    return Replacer(StringService()->postplay_becauseyouwatched())
        .Add("CURRENT_CONTENT_TITLE", watched)
        .Render();
}

QString UpNextPageViewModel::RenderSneakPeekText() const {
    if (!content_->AvailableDate)
        return {};
    return Replacer(StringService()->postplay_sunriseday())
        .Add(
            needs_.Promotion->UpNextComingDateReplacerKey,
            needs_.Formatter->FormatDate(*content_->AvailableDate)
        )
        .Render();
}

// ---- What the user does, or lets happen

void UpNextPageViewModel::CountDown(int seconds) {
    // Called with 3 it shows 3, then 2 and 1 a second apart, and plays on the call with 0, three
    // seconds after the first. A new timer replaces the old one in countdown_, so at most one is
    // running.
    if (seconds == 0)
        return PlayUpNext(MediaPlaybackIntent::AutoAdvance);
    countdown_ = Timer(1s, [=, this] { CountDown(seconds - 1); });
    SetAutoPlayTimeRemainingText(needs_.Formatter->Format(seconds));
}

void UpNextPageViewModel::StopAutoStartCountdown() {
    // Works with no countdown running, too. The plain labels come from ChooseLayout, so before
    // that the button has none to go back to.
    countdown_ = {};
    SetIsAutoStart(false);
    SetAutoPlayTimeRemainingText({});
    SetPlayButtonLabel(originalPlayButtonLabel_);
    SetPlayButtonAccessibilityLabel(originalPlayButtonAccessibilityLabel_);
}

void UpNextPageViewModel::PlayUpNext(MediaPlaybackIntent intent) {
    // A click may come while a timer runs; without this the next video could be started twice.
    countdown_ = {};
    // This mark and the intent are for OnDeactivateAsync and must be set before the navigation
    // below leads to it.
    isGoingToNextVideo_ = true;
    mediaPlaybackIntent_ = intent;
    const bool isAutomatic = intent == MediaPlaybackIntent::AutoAdvance;
    TrackButton(
        isAutomatic ? UpNextPageUrns::UpNextAutoPlayedUrn : UpNextPageUrns::PlayUpNextClickedUrn,
        TileElementType::PlayNextButton
    );
    // The product type is that of the video just watched. This page leaves the back stack, so that
    // going back from the next video does not lead to an offer already taken.
    needs_.ContentNavigation->NavigateToVideoPage(
        content_->ContentId,
        videoNavigation_->ProductType,
        {.Intent = intent, .StartFromBeginning = true, .RemoveFromBackStack = true}
    );
}

void UpNextPageViewModel::SeeMore() {
    StopAutoStartCountdown();
    TrackButton(UpNextPageUrns::SeeMoreClickedUrn, TileElementType::SeeMoreButton);
    INavigationService& navigation = *NavigationService();
    // A sneak peek belongs to a series and opens by its series id, an extra by its family id.
    // Other offers bring their own destination; without one the click is reported but leads
    // nowhere.
    if (content_->UpNextType == UpNextType::SneakPeek)
        navigation.NavigateToPage(
            NavigationPage::SeriesDetailsPage, OnTab(content_->EncodedSeriesId, SeriesExtrasTab), true
        );
    else if (content_->ProgramType == ProgramType::Extra)
        navigation.NavigateToPage(
            NavigationPage::MovieDetailsPage, OnTab(content_->EncodedFamilyId, MovieExtrasTab), true
        );
    else if (const auto details = content_->SeeMoreDetails)
        navigation.NavigateToPage(details->Page, details->Parameter, true);
}

void UpNextPageViewModel::ReturnToVideo() {
    if (!HasLoadedMedia())
        return;
    TrackEvent(UpNextPageUrns::ReturnToVideoClickedUrn);
    GoBackToVideo();
}

void UpNextPageViewModel::GoBackToVideo() {
    videoNavigation_->ShowRatingOverlay = RatingsOverlay()->IsOpen();
    // Before the hand-over, or OnDeactivateAsync would end the session that the video page is to
    // go on with.
    SetIsReturningToVideo(true);
    HandOverTo(NavigationPage::VideoPage);
}

// ---- With a group

// When the service does not answer, the page goes by what is known of the group. It must not wait long: the
// film's picture is given up after a second without a page.
Task<> UpNextPageViewModel::InitializeTandroAsync(CancellationToken cancellation) {
    constexpr TimeSpan Patience = 500ms;
    const QUuid groupId = *videoNavigation_->GroupId;
    // Settle keeps a failure inside the result, so that it is thrown just where Work is awaited.
    const auto asking = Settle(Group().Api()->GetGroupStateAsync(groupId, cancellation));
    // Waits for 500 ms at most, but the request itself goes on and can still be awaited below.
    co_await Settle(Wait(asking, cancellation, Patience));
    ThrowIfCancelled(cancellation);
    // Answers from what is already known of the group. Where that is nothing, the request is
    // awaited in full, and its failure ends the loading.
    auto group = Group().Api()->GetGroupState(groupId);
    if (!group) // it has ended, or was forgotten with a change of the profile
        group = co_await (co_await asking).Work;
    // MonitorPlayheadUnlessPlaying returns at once while no group is followed, so this has to come
    // first.
    Group().Follow(groupId, videoNavigation_->PlayheadId, TandroProfiles(), cancellation);
    // The lambda holds its own reference to the follower, since the attempts may go on for five
    // minutes.
    const auto show = [follower = Ref(&Group())] { return follower->ShowMembersAsync(); };
    Detach(Persist(5min, show, cancellation), "Unable to show the members of the group");
    // The role may have changed since the video page chose the offer.
    const Ref<UpNextContent> forHost = videoNavigation_->HostUpNextContent;
    LoadTandro(group->IsHost() && forHost ? forHost : videoNavigation_->UpNextContent, group->IsHost());
    MonitorPlayheadUnlessPlaying();
}

// The user has gone back into the film: it takes the page again.
void UpNextPageViewModel::FollowGroupBack(const Tandro::Playhead& playhead) {
    if (!content_ || GroupFollower::HasSeen(*MediaSessionService()->Media(), playhead))
        return;
    // A film still loaded is handed back with its session. Otherwise the video page has to open it
    // anew from the playhead, and the mark below keeps OnDeactivateAsync from restoring the
    // display mode in between.
    if (HasLoadedMedia())
        return GoBackToVideo();
    isGoingToNextVideo_ = true;
    Group().NavigateToVideo(playhead, videoNavigation_);
}

void UpNextPageViewModel::LoadTandro(const Ref<UpNextContent>& content, bool isHost) {
    using enum TileElementType;
    const IAppStringService& strings = *StringService();
    // A guest's content need not be what comes next; whether there is a next episode shows in the
    // offer meant for the host.
    const Ref<UpNextContent> forHost = isHost ? content : videoNavigation_->HostUpNextContent;
    // Example: after episode 3 the host has episode 4 with IsNextEpisode, and the state becomes
    // TandroEpisode for the host and TandroGuest for the others. After a movie goesOn is false,
    // and both get TandroComplete.
    const bool goesOn = content->ProgramType == ProgramType::Episode && forHost && forHost->IsNextEpisode;
    UseContent(content);
    if (goesOn && isHost) {
        SetTandroHeader(strings.tandro_player_postplay_series_header());
        SetTitleText(WithEpisode(strings.tandro_player_postplay_episode_name()));
        SetDescription(Replacer(strings.tandro_player_postplay_episode_desc())
                           .Add("episode_description_brief", content->Description)
                           .Render());
        SetElements({PlayNextEpisodeButton, LeaveTandroButton});
    } else if (goesOn) {
        SetTandroHeader(strings.tandro_player_postplay_series_header_guest());
        SetElements({VirtualPlayButton, LeaveTandroButton});
    } else {
        SetTandroHeader(strings.tandro_player_postplay_complete_header());
        SetTandroSubheader(strings.tandro_player_postplay_complete_subheader());
        SetElements({LeaveTandroButton});
    }
    SetUpNextContentState(!goesOn ? TandroComplete : isHost ? TandroEpisode : TandroGuest);
}

// While the small player runs, the session's add-in does it. But that has stopped if the host went on
// before this page was listening.
void UpNextPageViewModel::MonitorPlayheadUnlessPlaying() {
    const auto group = Group().Group();
    if (!group)
        return;
    const auto playhead = Group().Api()->GetPlayhead(group->GroupState->GroupId);
    // An unknown playhead does not count as moved on; then monitoring starts only if no media is
    // loaded.
    const bool hasMovedOn = playhead && videoNavigation_->PlayheadId != playhead->PlayheadId;
    if (hasMovedOn || !HasLoadedMedia())
        Group().MonitorPlayhead();
}

void UpNextPageViewModel::NavigateToTandroVideo(const Tandro::Playhead& playhead, bool clicked) {
    if (!clicked) {
        auto& elements = upNextContainer_->Elements;
        List<Ref<ITile>> withPlay{New<TileElement>(TileElementType::PlayNextEpisodeButton)};
        for (const Ref<ITile>& element : elements)
            withPlay.Add(element);
        // Assigned once the new list is complete, as the loop reads the old one. VirtualPlayButton
        // and LeaveTandroButton become PlayNextEpisodeButton, VirtualPlayButton and
        // LeaveTandroButton.
        elements = withPlay;
    }
    isGoingToNextVideo_ = true;
    TrackButton(
        clicked ? UpNextPageUrns::PlayNextEpisodeClickedUrn : UpNextPageUrns::PlayNextEpisodeAutoJoinedUrn,
        TileElementType::PlayNextEpisodeButton
    );
    Group().NavigateToVideo(playhead, videoNavigation_);
}

Task<> UpNextPageViewModel::TryTandroPlayUpNextAsync() {
    co_await TryActionAsync(WithProgressAsync(StartNextEpisodeAsync()));
}

Task<> UpNextPageViewModel::StartNextEpisodeAsync() {
    const CancellationToken cancellation = PageToken();
    const QUuid groupId = *videoNavigation_->GroupId;
    const auto current = Group().Api()->GetPlayhead(groupId);
    // The next playhead follows the current one, or the navigation's if none is known. It is
    // created paused.
    const auto next = co_await Group().Api()->CreatePlayheadAsync(
        groupId,
        current ? current->PlayheadId : videoNavigation_->PlayheadId,
        content_->ContentId,
        content_->RunTime,
        Tandro::PlayState::Paused,
        cancellation
    );
    // The page may have been left while the service was asked; it must not navigate any more then.
    ThrowIfCancelled(cancellation);
    NavigateToTandroVideo(*next, true);
}

Task<> UpNextPageViewModel::TryLeaveTandroAsync() {
    TrackButton(UpNextPageUrns::LeaveTandroClickedUrn, TileElementType::LeaveTandroButton);
    if (co_await Group().PromptUserToLeaveAsync())
        co_await TryActionAsync(WithProgressAsync(Group().LeaveAsync()));
}

// ---- Reports

QString UpNextPageViewModel::PageLoadEventName() const {
    return UpNextPageUrns::PageActivatedUrn;
}

QString UpNextPageViewModel::ContainerViewEventName() const {
    return UpNextPageUrns::ContainerViewedUrn;
}

Values UpNextPageViewModel::CreateTrackingVariables(Values variables) const {
    variables = ViewModelBase::CreateTrackingVariables(std::move(variables));
    if (content_) {
        variables[TrackingKeys::ContentAsset] = content_;
        variables[TrackingKeys::ExperimentTokens] = content_->ExperimentToken;
    }
    return variables;
}

void UpNextPageViewModel::SetElements(const std::vector<TileElementType>& elements) {
    // Swaps the list inside the one container instead of the container itself, which is const and
    // is what the reports are given.
    upNextContainer_->Elements = MakeContainer(TileContainerType::VideoPlayerUpNext, elements)->Elements;
}

// The report has the buttons as they are now: a guest who is taken along presses one that was never shown.
void UpNextPageViewModel::TrackButton(const QString& eventName, TileElementType element) const {
    TrackInteraction(
        TrackingService(),
        eventName,
        element,
        CreateContainerViewTrackingVars(ContainerViewMessage(PageViewId(), upNextContainer_), Values())
    );
}

} // namespace Pryx::Logic

#include "moc_UpNextPageViewModel.cpp"
