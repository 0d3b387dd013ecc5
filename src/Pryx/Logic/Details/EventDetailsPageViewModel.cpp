/*
 * Fills the page of one event. Loading asks for the programme, the user's progress and what is
 * live now together, then shows the on-demand video if there is one, else the airing, and fails
 * when there is neither. For an airing the live data is applied first, because the event state
 * decides the layout and IsOffAir. IsOffAir in turn makes GetCallsToAction leave out the play
 * button.
 */
#include "EventDetailsPageViewModel.h"

#include "Pryx/Logic/Diagnostics/Exceptions.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

namespace {
// Matched by position. Resume has no entry here, since PlaySelectedAsync names that event itself.
constexpr TitleEvents EventEvents{
    EventDetailsPageUrns::PageActivatedUrn,
    EventDetailsPageUrns::ContainerViewedUrn,
    EventDetailsPageUrns::PlayClickedUrn,
    EventDetailsPageUrns::RestartClickedUrn,
    EventDetailsPageUrns::AddToWatchlistClickedUrn,
    EventDetailsPageUrns::RemoveFromWatchlistClickedUrn,
};
} // namespace

EventDetailsPageViewModel::EventDetailsPageViewModel(
    Ref<TitleServices> services, Ref<ILiveNowService> liveNowService
)
    : TitlePageViewModelBase(std::move(services), EventEvents),
      liveNowService_(std::move(liveNowService)) {}

Task<> EventDetailsPageViewModel::LoadAsync(
    Ref<DetailsNavigation> navigation, CancellationToken cancellation
) {
    const auto bundling = Services().ContentService->GetKavoProgramBundleAsync(navigation->Id, cancellation);
    const auto personalizing = TryContinueWatchingVideoByFamilyIdAsync(navigation->Id, cancellation);
    const auto liveNow = liveNowService_->GetLiveNowAsync(cancellation);
    co_await WhenAll({bundling, personalizing, liveNow});
    const auto bundle = co_await bundling;
    const auto personal = co_await personalizing;

    // Start values for each load. An on-demand video keeps them, and so does an airing when
    // ShowAiring returns early, so nothing of a previous load is left in them.
    SetIsOffAir(false);
    SetLayoutState(DetailsLayout::VodLayout);
    if (const auto video = MemberOf(bundle, &KavoProgramBundle::Video)) {
        ShowResumePoint(
            MemberOf(personal, &PersonalizedProgramBundle::Resume, &Bookmark::UserMetadata), video->RunTime()
        );
        ShowPlayButton(video);
        ShowFacts(video);
    } else if (const auto airing = MemberOf(bundle, &KavoProgramBundle::Airing)) {
        // The state is tested after this update, so an airing that the first answer has already
        // put on the air costs no second request.
        liveNowService_->UpdateAiring(airing, co_await liveNow);
        // The catalogue may be minutes old. Only what it has off the air is worth ten seconds in all.
        if (Contains(std::array{EventState::Pre, EventState::Post}, airing->EventState))
            liveNowService_->UpdateAiring(
                airing, co_await liveNowService_->GetLiveNowAsync(cancellation, 8s)
            );
        ShowAiring(airing);
        ShowFacts(airing);
    } else {
        throw ContentNotFoundException();
    }
    co_await ShowWatchlistAsync(personal, navigation->AddToWatchlist);
}

// Pre and Post are off the air and have layouts of their own; each other state counts as live.
// IsOffAir is set before the layout, which reads it back. With live airings switched off nothing
// changes here, though LoadAsync still shows the facts.
void EventDetailsPageViewModel::ShowAiring(const Ref<Airing>& airing) {
    if (!Services().Content->AreLiveAiringsEnabled)
        return;
    const EventState state = airing->EventState;
    ShowPlayButton(airing);
    SetPlayButtonTexts(StringService()->action_btn_watch(), StringService()->action_btn_watch());
    SetIsOffAir(state == EventState::Pre || state == EventState::Post);
    SetLayoutState(
        !IsOffAir()                    ? DetailsLayout::LiveEventLayout
            : state == EventState::Pre ? DetailsLayout::PreEventLayout
                                       : DetailsLayout::PostEventLayout
    );
}

void EventDetailsPageViewModel::ShowFacts(const Ref<KavoMedia>& media) {
    const auto& texts = Services().Texts;
    ShowTitle(media);
    SetDescription(
        FirstNonNullOrWhiteSpace({media->ProgramLongDescription(), media->ProgramBriefDescription()})
    );
    SetLeagueAndLocation(texts->HeroMetadata(*media));
    SetChannelName(texts->GetChannelName(*media));
    SetChannelLogoUri(texts->GetChannelLogoUri(*media, RatingIconHeight));
    if (!media->Ratings.empty())
        Ratings()->Reset(Services().Ratings->GetRatingAndAdvisoryViewModels(
            media->Ratings[0], RatingIconHeight, RatingIconHeight
        ));
}

void EventDetailsPageViewModel::ShowPictures(const KavoAsset& title, const QString& source) {
    constexpr int TeamLogoImageWidth = 248;
    TitlePageViewModelBase::ShowPictures(title, source);
    const auto found = Services().Pictures->GetEventLogo(title, LogoImageWidth, TeamLogoImageWidth);
    // The result has a single logo type, and the other types come out as an empty list, whose
    // value(0) is an empty QUrl. So each call also clears the logos of the other types. Two team
    // logos, for example, leave the standard and league addresses empty and set IsTeamVsTeam.
    const auto logosOf = [&](EventLogoType type) {
        return found && found->LogoType == type ? found->Logos : QList<QUrl>();
    };
    const QList<QUrl> teams = logosOf(EventLogoType::TeamVsTeam);
    SetLogoImageUri(logosOf(EventLogoType::Standard).value(0));
    SetLeagueLogoImageUri(logosOf(EventLogoType::League).value(0));
    SetIsTeamVsTeam(!teams.isEmpty());
    SetFirstTeamLogoImageUri(teams.value(0));
    SetSecondTeamLogoImageUri(teams.value(1));
}

std::vector<TileElementType> EventDetailsPageViewModel::GetCallsToAction() const {
    using enum TileElementType;
    // Comes first, so that an off-air event offers no resume or restart even if CanRestart holds.
    if (IsOffAir())
        return {WatchlistElement()};
    if (CanRestart())
        return {ResumeButton, RestartButton, WatchlistElement()};
    return {PlayButton, WatchlistElement()};
}

Task<> EventDetailsPageViewModel::PlaySelectedAsync(Item item) {
    // Only the event name tells a resume from a first play; the tracked element is PlayButton for
    // both.
    const char* eventName =
        IsResumeDisplayed() ? EventDetailsPageUrns::ResumeClickedUrn : EventDetailsPageUrns::PlayClickedUrn;
    TrackButton(eventName, TileElementType::PlayButton, item->Asset(), NavigationPage::VideoPage);
    Services().Navigation->NavigateToVideoPage(item->Asset());
    co_return;
}

} // namespace Pryx::Logic

#include "moc_EventDetailsPageViewModel.cpp"
