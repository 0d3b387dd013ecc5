/*
 * Runs the common course of a title page, from loading to the play button, the watchlist and the
 * reports. LoadAndShowAsync wipes the last state, shows the tile's artwork and hands over to the
 * page's own LoadAsync; IsLoaded turns true only after that, and the page load report depends on
 * it. Within LoadAsync, ShowResumePoint has to precede ShowPlayButton, which reads its result, and
 * ShowTitle has to precede ShowWatchlistAsync, which may change the list for shownTitle_.
 */
#include "TitlePageViewModelBase.h"

#include "Platform/Foundation/Persist.h"
#include "Pryx/Logic/Collections/WatchlistPageViewModel.h"
#include "Pryx/Logic/Shell/TrackingHelper.h"
#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Tracking/TrackingKeys.h"

namespace Pryx::Logic {

// The base reads services before the move, as bases are initialised before members. buttonContext_
// uses services_ and callToActionContainer_, so both must stay declared above it in the header.
TitlePageViewModelBase::TitlePageViewModelBase(Ref<TitleServices> services, const TitleEvents& events)
    : ViewModelBase(services->Page),
      Events(events),
      services_(std::move(services)),
      buttonContext_(services_->Items->MakeContext(callToActionContainer_, nullptr)) {}

// ---- Loading

Task<> TitlePageViewModelBase::OnActivateAsync(CancellationToken cancellation) {
    return LoadPageAsync([=, this] { return LoadAndShowAsync(cancellation); }, {.MarksCancelledLoad = true});
}

// A page is loaded again after a failure: nothing of the last time may stay.
Task<> TitlePageViewModelBase::LoadAndShowAsync(CancellationToken cancellation) {
    SetIsLoaded(false);
    SetLayoutState(DetailsLayout::UsualLayout);
    SetContent(nullptr);
    SetTrailer(nullptr);
    ShowResumePoint(nullptr, {});
    Ratings()->Clear();
    auto navigation = Parameter().To<DetailsNavigation>();
    // LoadAsync can thus count on a navigation object, even when the page was opened without one.
    if (!navigation)
        navigation = New<DetailsNavigation>();
    if (navigation->Tile) // its artwork comes while the services are asked
        ShowPictures(*navigation->Tile, SourceOfTilePictures());
    co_await LoadAsync(navigation, cancellation);
    // A load that finishes after its cancellation must not count as loaded, or TrackPageLoad could
    // report it.
    ThrowIfCancelled(cancellation);
    SetIsLoaded(true);
}

Task<Ref<PersonalizedProgramBundle>> TitlePageViewModelBase::TryContinueWatchingVideoByFamilyIdAsync(
    QString familyId, CancellationToken cancellation
) const {
    if (!services_->Content->IsContinueWatchingOnMovieDetailEnabled)
        co_return nullptr;
    const auto ask = [=, service = services_->ContentService] {
        return service->GetPersonalizedProgramBundleAsync(familyId, cancellation);
    };
    // Null stands for both "switched off" and "failed or took too long": the user's place is a
    // help, and its lack must not fail the page.
    co_return co_await Try(
        Persist(PatienceWithOwnPlace, ask, cancellation), "TryContinueWatchingVideoByFamilyIdAsync", nullptr
    );
}

// From here on PageId() and the watchlist steps work on this title, which must not be null. The
// empty source lifts the limit that was set for the tile's pictures.
void TitlePageViewModelBase::ShowTitle(const Ref<KavoTitle>& title) {
    shownTitle_ = title;
    SetTitle(title->Title());
    ShowPictures(*title, {});
}

void TitlePageViewModelBase::ShowPictures(const KavoAsset& title, const QString& source) {
    constexpr int BackgroundImageWidth = 1920;
    const ImageSearch search{
        .Purposes = services_->Content->DetailImagePurposes->BackgroundPurposes,
        .AspectRatio = AspectRatios::SixteenByNine,
        .SourceEntity = source,
    };
    SetBackgroundImageUri(services_->Pictures->Addresses()->GetImageUri(
        title.Images.Find(search), BackgroundImageWidth, ImageFormat::Jpeg
    ));
}

// With a bookmark at 30 min, marked as 40 min long, the share is 30 / 40 = 0.75 and 10 min remain;
// runTime is not used then. A bookmark at 0 sets IsResuming but not IsResumeDisplayed. A null
// bookmark clears it all, as LoadAndShowAsync does.
void TitlePageViewModelBase::ShowResumePoint(const Ref<BookmarkUserMetadata>& bookmark, TimeSpan runTime) {
    const TimeSpan position = MemberOf(bookmark, &BookmarkUserMetadata::PlayheadPosition);
    const TimeSpan marked = MemberOf(bookmark, &BookmarkUserMetadata::Runtime);
    const TimeSpan whole = marked > 0s ? marked : runTime;
    const TimeSpan remaining = std::max(marked - position, TimeSpan());
    SetIsResuming(bool(bookmark));
    SetIsResumeDisplayed(position > 0s);
    SetWatchedShare(whole > 0s ? ToSeconds(position) / ToSeconds(whole) : 0);
    SetRemainingTimeDescription(bookmark ? services_->Formatter->GetRemainingTimeDescription(remaining) : "");
}

void TitlePageViewModelBase::ShowPlayButton(const Ref<KavoMedia>& media) {
    SetContent(New<VideoItemViewModel>(media, buttonContext_));
    Content()->RunTime = media->RunTime();
    if (IsResumeDisplayed())
        SetPlayButtonTexts(
            StringService()->btn_continue_details(), services_->AccessibilityStrings->continue_btn()
        );
    else
        SetPlayButtonTexts(StringService()->btn_play(), services_->AccessibilityStrings->details_play());
}

void TitlePageViewModelBase::SetPlayButtonTexts(const QString& label, const QString& accessibleString) {
    SetPlayButtonLabel(label);
    SetPlayButtonAccessibleString(accessibleString);
}

void TitlePageViewModelBase::RestartSelected(Item item) {
    TrackButton(
        Events.Restart, TileElementType::RestartButton, GetReportedContent(item), NavigationPage::VideoPage
    );
    services_->Navigation->NavigateToVideoPage(
        item->Asset(), {.Intent = MediaPlaybackIntent::Restart, .StartFromBeginning = true}
    );
}

void TitlePageViewModelBase::OnPropertyChanged(const QString& name) {
    ViewModelBase::OnPropertyChanged(name);
    // The two arrive separately, so either one triggers the check: a resume point without content
    // gives false, and true follows once ShowPlayButton sets the content.
    if (name == ContentProperty || name == IsResumeDisplayedProperty)
        SetCanRestart(Content() && IsResumeDisplayed());
}

// ---- Watchlist

// A link adds the title once: not again when the user has taken it off and comes back to the page.
Task<> TitlePageViewModelBase::ShowWatchlistAsync(Ref<PersonalizedBundle> personal, bool isToBeAdded) {
    constexpr char DoneKey[] = "AddedToWatchlist";
    SetIsInWatchlist(personal && personal->IsInWatchlist());
    if (!isToBeAdded || State().Find(DoneKey))
        co_return;
    // Marked before the outcome is known: a title already on the list, or one that could not be
    // added, is not tried again on return.
    State()[DoneKey] = true;
    if (IsInWatchlist())
        co_return;
    // One task with two waiters: TryActionAsync deals with its failure, while the page waits only
    // until the change has ended.
    const auto adding = ChangeWatchlistAsync(true);
    Detach(TryActionAsync(adding), "Unable to add to the watchlist"); // the page doesn't wait for a message
    co_await WaitUntilCompleted(adding, PageToken());
}

Task<> TitlePageViewModelBase::TryModifyWatchlistAsync() {
    co_await TryActionAsync(ChangeWatchlistAsync(!IsInWatchlist()));
}

// The change is made also when the user leaves meanwhile.
Task<> TitlePageViewModelBase::ChangeWatchlistAsync(bool isToBeIn) {
    const CancellationToken page = PageToken();
    // Sent before the change, because WatchlistElement() reads IsInWatchlist: it must name the
    // button that was pressed, not the one that replaces it.
    TrackContentEvent(
        TrackingService(),
        isToBeIn ? Events.AddToWatchlist : Events.RemoveFromWatchlist,
        {WatchlistElement(), shownTitle_},
        DescribeContainer(GetCallToActionTrackingContainer())
    );
    // The empty token keeps the page's cancellation from stopping the request.
    const auto change = [&](const auto& title) {
        const auto& watchlist = services_->Watchlist;
        return isToBeIn ? watchlist->AddToWatchlistAsync(title, {})
                        : watchlist->RemoveFromWatchlistAsync(title, {});
    };
    const auto series = shownTitle_.As<KavoSeries>();
    // Settle keeps a failure for inspection instead of throwing it here.
    const auto changed = co_await Settle(series ? change(series) : change(shownTitle_.As<KavoMedia>()));
    // The service does not remove what another device has removed.
    const bool isDone = changed.Failed<WatchlistRemoveOperationFailedException>() &&
        !co_await Try(IsOnWatchlistAsync(), "Unable to ask for the watchlist", true);
    // Throws the kept failure, or passes straight on after a success. If the check above fails
    // too, its fallback "still on the list" leads here, so the user's removal is not taken for
    // done.
    if (!isDone)
        co_await changed.Work;
    // Other pages must learn of the change even when this one has been left, so this comes before
    // the test of the token.
    services_->KeptPages->Remove("Watchlist_Containers");
    Messenger()->Send(WatchlistChanged());
    if (page.stop_requested())
        co_return;
    SetIsInWatchlist(isToBeIn);
    // While the page still loads, TrackPageLoad will report the buttons later; reporting here as
    // well would count them twice.
    if (IsLoaded())
        TrackCallToActionContainerViewImpression();
}

// Lets failures through, as its caller wraps it in Try.
Task<bool> TitlePageViewModelBase::IsOnWatchlistAsync() const {
    const auto& content = services_->ContentService;
    if (shownTitle_.As<KavoSeries>())
        co_return (co_await content->GetPersonalizedSeriesBundleAsync(PageId(), {}))->IsInWatchlist();
    co_return (co_await content->GetPersonalizedProgramBundleAsync(PageId(), {}))->IsInWatchlist();
}

// ---- Reports

TileElementType TitlePageViewModelBase::WatchlistElement() const {
    return IsInWatchlist() ? TileElementType::RemoveFromWatchListButton
                           : TileElementType::AddToWatchListButton;
}

// Refills the one container that buttonContext_ also refers to, rather than making a new one.
// Elements come from buttons_, so a button that vanishes and returns is the same element in the
// reports.
Ref<VirtualTileContainer> TitlePageViewModelBase::GetCallToActionTrackingContainer() {
    callToActionContainer_->Elements.Clear();
    for (const TileElementType type : GetCallsToAction()) {
        Ref<TileElement>& button = buttons_[type];
        if (!button)
            button = New<TileElement>(type);
        callToActionContainer_->Elements.Add(button);
    }
    return callToActionContainer_;
}

Values TitlePageViewModelBase::DescribeContainer(const Ref<VirtualTileContainer>& container) const {
    return CreateContainerViewTrackingVars(ContainerViewMessage(PageViewId(), container), {});
}

void TitlePageViewModelBase::TrackButton(
    const char* eventName, TileElementType element, const Ref<KavoAsset>& content, NavigationPage target
) {
    TrackContentClickNavigation(
        TrackingService(),
        eventName,
        {element, content},
        target,
        DescribeContainer(GetCallToActionTrackingContainer())
    );
}

void TitlePageViewModelBase::TrackCallToActionContainerViewImpression() {
    ReportSeen(GetCallToActionTrackingContainer());
}

void TitlePageViewModelBase::TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables) {
    // IsLoaded is reset at the start of each load, so a failed reload is not reported on the
    // strength of an earlier success.
    if (WasPageLoadCanceled() || !IsLoaded())
        return;
    ViewModelBase::TrackPageLoad(startTime, loadTime, std::move(variables));
    TrackCallToActionContainerViewImpression();
}

Values TitlePageViewModelBase::CreateTrackingVariables(Values variables) const {
    variables = ViewModelBase::CreateTrackingVariables(std::move(variables));
    variables[TrackingKeys::ContentAsset] = shownTitle_;
    return variables;
}

} // namespace Pryx::Logic

#include "moc_TitlePageViewModelBase.cpp"
