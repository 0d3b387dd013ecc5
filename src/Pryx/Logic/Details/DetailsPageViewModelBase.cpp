/*
 * Fills a title's details page and keeps it in step: facts, badges, lists, tabs, aspect ratio, the
 * group button and the reports of what the user saw and clicked. ShowAnswers comes first, because
 * it stores the answers and the id and clears what the later steps fill in from ShownTitle() and
 * answers_. The extras flow from extras_ through the current filter into ExtrasCollectionView, and
 * each change of their count also recomputes which tabs are available. SetListsState belongs after
 * the lists and restrictions are known, since it picks the open tab from that availability. On
 * leaving, the tab, the scroll position and the loaded extras are put into the page state and a
 * cache, from which the next showing takes them.
 */
#include "DetailsPageViewModelBase.h"

#include "Kest/Sdk/SdkSession.h"
#include "Pryx/Core/EnvironmentHelper.h"
#include "Pryx/Logic/Content/Model/PromotionScenarios.h"
#include "Pryx/Logic/Diagnostics/Exceptions.h"
#include "Pryx/Logic/Navigation/Parameters/BrowsingParameters.h"
#include "Pryx/Logic/Navigation/Parameters/RoomParameters.h"
#include "Pryx/Logic/Shell/TrackingHelper.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Tracking/TrackingKeys.h"

namespace Pryx::Logic {

namespace {
constexpr char InfoCollapsedKey[] = "InfoCollapsed"; // in the page's state, as the next
constexpr char TabIndexKey[] = "SupplementalDefaultTabIndex";
constexpr char ScrolledByKey[] = "ScrolledBy";

// Title is a pointer to member, so UpdateTabs asks the string service for the text on each run
// instead of storing it here.
struct TabRow {
    QString (AppKeys::*Title)() const;
    TileElementType Element;
};
// Rows are found by using the kind as an index, without a check. A new or moved DetailsTab::Kind
// needs its row at the same position, or tabs get another tab's title and are reported as another
// element.
constexpr TabRow TabRows[]{
    // by DetailsTab::Kind
    {&AppKeys::nav_episodes, TileElementType::EpisodesTab},
    {&AppKeys::nav_related, TileElementType::SuggestedTab},
    {&AppKeys::nav_extras, TileElementType::ExtrasTab},
    {&AppKeys::details_tab_versions, TileElementType::VersionsTab},
    {&AppKeys::nav_details, TileElementType::DetailsTab},
};

// Joins the bundle's single label to its list unless the list has one with the same type and
// subtype. A list with A/1 and a label A/2 gives two labels, while a label A/1 leaves the list as
// it is.
List<Ref<PromotionalLabel>> CollectPromoLabels(const KavoTitleBundle& bundle) {
    List<Ref<PromotionalLabel>> labels = bundle.PromoLabels;
    const auto isSame = [&](const Ref<PromotionalLabel>& other) {
        return other->Type == bundle.Label->Type && other->SubType == bundle.Label->SubType;
    };
    // The null test has to come first: isSame dereferences bundle.Label.
    if (bundle.Label && std::ranges::none_of(labels, isSame))
        labels.Add(bundle.Label);
    return labels;
}

template <class Assets>
Value::Items ToItems(const Assets& assets) {
    Value::Items items;
    for (const auto& asset : assets)
        items.Add(asset);
    return items;
}
} // namespace

// The base class is built before the members, so services->Title is read while the parameter still
// holds the services; only afterwards is it moved into services_.
DetailsPageViewModelBase::DetailsPageViewModelBase(
    Ref<DetailsServices> services, Ref<TandroButtonViewModel> tandroButton, const PageTraits& traits
)
    : TitlePageViewModelBase(services->Title, traits.Events),
      tandroButton_(std::move(tandroButton)),
      services_(std::move(services)),
      traits_(traits),
      extrasContainer_(MakeListContainer(
          StringService()->nav_extras(), VideoItemFactory::NumberOfColumns, TileContainerType::Extras
      )),
      relatedContainer_(MakeListContainer(
          StringService()->nav_related(), VideoItemFactory::NumberOfColumns, TileContainerType::Related
      )) {
    // Replaces the grid kind that MakeListContainer has just set: the extras are reported as a
    // shelf, the related titles stay a grid.
    extrasContainer_->Kind = VirtualContainerKind::Shelf;
    // The tabs stand before the lists, which get position 2 in MakeListContainer.
    tabsContainer_->PositionIndex = 1;
    indexFromEndToTriggerFetch_ =
        Services().Content->DetailPageHorizontalPagingShelfDefaultIndexFromEndToTrigger;
    // The order of traits_.Tabs becomes the order of the tabs, and tab indexes in links and in the
    // page state count in that order.
    for (const DetailsTab::Kind kind : traits_.Tabs) {
        const auto tab = New<DetailsTab>();
        tab->SetShows(kind);
        Tabs()->Append({tab});
    }
    tandroButton_->Chosen.Connect(this, [this] { TrackTandroButtonClick(); });
    tandroButton_->Working.Connect(this, [this](bool isWorking) {
        SetIsProgressIndicationEnabled(isWorking);
    });
    NavigationService()->Navigated.Connect(this, [this] { // opened as a modal, it would hide the film
        services_->Modals->CloseView(Ref(this));
    });
    // Needs at least one kind in traits_.Tabs, as does the clamp in OnPropertyChanged.
    selectedTab_ = (*Tabs())[0];
    ExtrasCollectionView()->SetMore(this, &DetailsPageViewModelBase::LoadMoreExtrasAsync);
    // Pages that arrive in extras_ reach the view only through this connection. The loops in
    // LoadMoreExtrasAsync and PreloadExtrasAsync rely on it when they compare the count of the
    // shown extras after a load.
    connect(extras_.Get(), &Ui::ItemsSource::countChanged, this, &DetailsPageViewModelBase::UpdateExtrasView);
}

// Each container gets a fresh random id, so two page instances never share one in the reports.
Ref<VirtualTileContainer> DetailsPageViewModelBase::MakeListContainer(
    const QString& title, int columns, TileContainerType type
) const {
    const auto container =
        New<VirtualTileContainer>(QUuid::createUuid().toString(QUuid::WithoutBraces), title, columns, type);
    container->Kind = VirtualContainerKind::ItemsWrapGrid;
    container->PositionIndex = 2; // below buttons and tabs
    return container;
}

// ---- Facts

Task<QString> DetailsPageViewModelBase::TryGetLocationAsync(CancellationToken cancellation) const {
    return Try(
        services_->Account->GetPrioritizedLocationAsync(std::move(cancellation)),
        QString("%1: Unable to get location.").arg(traits_.Name),
        {}
    );
}

// The portability location wins over the plain one if it names a country. Without a session or a
// location the result is empty, which ShowRatingsAsync treats as belonging to no region.
Task<QString> DetailsPageViewModelBase::GetRegionCodeAsync(CancellationToken cancellation) const {
    const auto session = co_await services_->Session->GetSessionAsync(cancellation);
    if (session && session->PortabilityLocation && !session->PortabilityLocation->CountryCode.isEmpty())
        co_return session->PortabilityLocation->CountryCode;
    co_return session && session->Location ? session->Location->CountryCode : QString();
}

// Throws before anything is stored, so an answer without a title leaves the page's earlier state
// untouched.
void DetailsPageViewModelBase::ShowAnswers(const Answers& answers, const QString& id) {
    constexpr int MostActors = 6;
    if (!answers.Title)
        throw ContentUnavailableException();
    id_ = id;
    answers_ = answers;
    // With the separate call for related titles switched off, the ones in the bundle take its
    // place. From here on answers_ is the copy to read, not the parameter, which is why ShowLists
    // gets answers_ below.
    if (!Services().Content->IsRelatedCallEnabled)
        answers_.Related = answers.Bundle->Related;
    promoLabels_ = CollectPromoLabels(*answers.Bundle);
    // A scenario id in the navigation parameter replaces the collected labels altogether; it does
    // not add to them.
    if (const auto wanted = Parameter().To<DetailsNavigation>();
        wanted && wanted->OverrideDetailPromotionScenarioId)
        promoLabels_ =
            GetDetailPromotionalLabelsFromTestScenarioId(*wanted->OverrideDetailPromotionScenarioId);

    const KavoTitle& title = *answers.Title;
    ShowTitle(answers.Title);
    SetGenre(DisplayFormatter::GetListFormattedInSingleLineWithSeparator(
        Services().Texts->Genres(title), StringService()->details_genre_delimiter()
    ));
    SetStarring(FirstNames(MemberOf(title.Participants, &KavoParticipant::Actors), MostActors));
    // Clears what only later steps fill, such as the ratings and the media formats, so that
    // nothing of a previous title stays visible while they are still waiting. It has to precede
    // ShowLists, because the tabs depend on IsPconRestricted.
    SetPromotionalLabel({});
    SetShouldShowPlayExtra(false);
    SetIsPconRestricted(false);
    SetAdvisories({});
    RatingsForDetails()->Clear();
    AvailableFormats()->Clear();
    SupportedFormats()->Clear();
    ShowLists(answers_);
}

void DetailsPageViewModelBase::ShowPictures(const KavoAsset& title, const QString& source) {
    TitlePageViewModelBase::ShowPictures(title, source);
    const ImageSearch search{
        .Purposes = Services().Content->DetailImagePurposes->LogoPurposes,
        .AspectRatio = AspectRatios::SixteenByNine,
        .SourceEntity = source,
    };
    SetLogoImageUri(Services().Pictures->Addresses()->GetImageUri(
        title.Images.Find(search), LogoImageWidth, ImageFormat::Png
    ));
}

// Sorts a copy by Order and takes the first names. People without an order count as 0, and the
// stable sort keeps equal ones in their given order: orders 2, none, 1 with a count of 2 yield the
// second and then the third person.
QStringList DetailsPageViewModelBase::FirstNames(Participants people, int count) {
    std::ranges::stable_sort(people, {}, [](const Participant& each) { return each.Order.value_or(0); });
    QStringList names;
    for (const Participant& each : people)
        names += each.DisplayName;
    return names.mid(0, count);
}

// Reads Genre(), so it belongs after ShowAnswers. Empty parts are removed before joining, so a
// title without a length shows year and genre with one separator between them, not two.
void DetailsPageViewModelBase::ShowMetaData(const QString& length) {
    QStringList parts{YearReleased(), length, Genre()};
    parts.removeAll(QString());
    SetMetaData(parts.join(' ' + StringService()->bullet_separator() + ' '));
}

// The device is asked again meanwhile: another display or receiver may have been connected.
Task<> DetailsPageViewModelBase::TryDisplayMediaFormatsAsync(Ref<KavoVideo> video) {
    const auto& formats = services_->Formats;
    // The lists are filled first from what is already known of the device, so the badges needn't
    // wait for the refresh. Only the supported formats are computed again afterwards, as the
    // available ones are those of the video.
    AvailableFormats()->Reset(formats->GetAvailable(*video));
    SupportedFormats()->Reset(formats->GetSupported(*video));
    UpdateMetadataLayout();
    if (co_await formats->RefreshDeviceAsync(PageToken())) {
        SupportedFormats()->Reset(formats->GetSupported(*video));
        UpdateMetadataLayout();
    }
}

// Counts the rating badges and the format badges together: one rating and two formats make 3 and
// stay beside the text, a third format makes 4 and switches the layout. It must run after each
// change of either list.
void DetailsPageViewModelBase::UpdateMetadataLayout() {
    constexpr int MostBadgesBesideText = 3;
    SetIsMetadataAlternateLayout(Ratings()->Count() + SupportedFormats()->Count() > MostBadgesBesideText);
}

// Some regions want the reasons of a rating as badges beside it, others written out.
Task<> DetailsPageViewModelBase::ShowRatingsAsync(Ref<Rating> ofSummary, CancellationToken cancellation) {
    const auto& ratings = Services().Ratings;
    const auto& configuration = services_->Ratings;
    // A title may have several ratings; the first one counts as its own.
    const Ref<Rating> own = ShownTitle()->Ratings.empty() ? nullptr : ShownTitle()->Ratings[0];
    const QString region = co_await GetRegionCodeAsync(cancellation);
    const auto isIn = [&](const List<QString>& regions) {
        return !region.isEmpty() && Contains(regions, region, Qt::CaseInsensitive);
    };
    const auto badgesOf = [&](const Ref<Rating>& rating) -> List<Ref<RatingItemViewModel>> {
        if (rating && isIn(configuration->DetailMetadataAdvisoryRegionCodes))
            return ratings->GetRatingAndAdvisoryViewModels(rating, RatingIconHeight, RatingIconHeight);
        if (const auto badge = rating ? ratings->GetRatingViewModel(rating, RatingIconHeight) : nullptr)
            return {badge};
        return {};
    };
    // The main row prefers the rating of the summary, while the details tab shows the title's own.
    Ratings()->Reset(badgesOf(ofSummary ? ofSummary : own));
    RatingsForDetails()->Reset(badgesOf(own));
    UpdateMetadataLayout();
    // Returning here leaves the advisories as ShowAnswers set them, that is empty.
    if (!isIn(configuration->DetailAdvisoryRegionCodes))
        co_return;

    QStringList texts;
    if (own)
        for (const Advisory& advisory :
             ratings->GetAdvisories(own, configuration->DetailAdvisoryFallbackToDescription))
            texts += advisory.Text;
    for (const auto& disclaimer : ratings->GetDisclaimers(ShownTitle()->Labels, answers_.LocationCountryCode))
        texts += disclaimer->Description;
    SetAdvisories(texts);
}

// Must run before SetListsState and ShowTandroButtonAsync: both read IsPconRestricted, the first
// to withhold the tabs that play videos, the second to offer nothing to watch.
void DetailsPageViewModelBase::ShowRestrictions() {
    const auto& content = Services().Content;
    SetHasNegativeStereotypeAdvisory(
        content->IsNegativeStereotypeAdvisoryEnabled &&
        ShownTitle()->HasLabel(content->NegativeStereotypeAdvisoryKey)
    );
    SetIsPconRestricted(MemberOf(ShownTitle()->MediaRights, &MediaRights::PconBlocked).value_or(false));
    if (IsPconRestricted())
        SetLayoutState(DetailsLayout::MaturityRestrictedLayout);
}

// ---- Watching together

Task<> DetailsPageViewModelBase::ShowTandroButtonAsync(bool isEarlyAccess, CancellationToken cancellation) {
    // No item is handed over if the page plays an extra instead of the title or if the title is
    // restricted; the series id is passed on regardless.
    const Item watched = ShouldShowPlayExtra() || IsPconRestricted() ? nullptr : Content();
    const QString seriesId = MemberOf(ShownTitle().As<KavoSeries>(), &KavoSeries::EncodedSeriesId);
    return TandroButton()->ShowAsync({watched, seriesId, isEarlyAccess}, std::move(cancellation));
}

// The entering is settled first, so the progress indication goes off after a failure as well as
// after a success. Only then does TryActionAsync deal with the outcome.
Task<> DetailsPageViewModelBase::NavigateToTandroRoomPageAsync() {
    const auto entered = co_await Settle(EnterGroupAsync());
    SetIsProgressIndicationEnabled(false);
    co_await TryActionAsync(entered.Work);
}

Task<> DetailsPageViewModelBase::EnterGroupAsync() {
    const CancellationToken page = PageToken();
    const std::optional<QUuid> groupId = co_await TandroButton()->GetOrCreateNewGroupAsync(page);
    // The user may have left the page while the group was being made; navigating then would pull
    // them away from where they went.
    if (!groupId || page.stop_requested())
        co_return;
    const auto room = New<TandroNavigation>();
    room->GroupId = *groupId;
    NavigationService()->NavigateToPage(NavigationPage::TandroRoomPage, room);
}

// The button may turn out to be the other one: then the buttons are reported anew, before the click.
void DetailsPageViewModelBase::TrackTandroButtonClick() {
    const TileElementType element = TandroButton()->Element();
    const char* eventName =
        element == TileElementType::StartTandroButton ? Events.StartTandro : Events.JoinTandro;
    ReportSeen(GetCallToActionTrackingContainer());
    TrackButton(eventName, element, Content()->Asset(), NavigationPage::TandroRoomPage);
}

// ---- Aspect ratio

Task<> DetailsPageViewModelBase::ShowAspectRatioAsync(CancellationToken cancellation) {
    // The switch is a pointer to member in the traits, so each kind of page can have its own
    // setting in the content configuration.
    SetHasAlternateAspectRatio(
        Services().Content.Get()->*traits_.IsAspectRatioToggleEnabled &&
        ShownTitle()->HasFacet("ImageAspectRatio=133")
    );
    const auto profile = co_await services_->Profiles->GetActiveProfileAsync(cancellation);
    // The profile stores the opposite of what the page shows: a stored true means that the
    // remastered picture is not preferred. SaveAspectRatioPreferenceAsync turns it round in the
    // same way.
    SetPreferRemasteredAspectRatio(!MemberOf(profile, &Profile::Prefer133AspectRatio));
}

Task<> DetailsPageViewModelBase::TryUpdateAspectRatioPreferenceAsync(bool preferRemastered) {
    if (ActivationState() != Ui::Activation::Activated)
        co_return;
    const CancellationToken page = PageToken();
    // The page shows the new choice at once, before it is saved; SaveAspectRatioPreferenceAsync
    // puts it back on a failure.
    SetPreferRemasteredAspectRatio(preferRemastered);
    const bool isSaved = co_await TryActionAsync(SaveAspectRatioPreferenceAsync(preferRemastered));
    if (!isSaved || page.stop_requested())
        co_return;
    if (aspectRatioNotification_ && aspectRatioNotification_->IsOpen()) {
        // An earlier notification still open is closed first, so that quick toggling shows one at
        // a time and the last one matches the current choice.
        services_->Notifications->CloseNotification(aspectRatioNotification_);
        co_await Delay(200ms, page); // until it has gone
    }
    aspectRatioNotification_ = services_->Notifications->OpenNotification(
        preferRemastered ? NotificationType::MediaFormatPreferRemastered
                         : NotificationType::MediaFormatPreferOriginal
    );
}

Task<> DetailsPageViewModelBase::SaveAspectRatioPreferenceAsync(bool preferRemastered) {
    try {
        co_await services_->Profiles->ChangeActiveProfileAsync([preferRemastered](Profile& profile) {
            profile.Prefer133AspectRatio = !preferRemastered;
        });
    } catch (const Failure&) {
        Alert("Failed to set aspect ratio preference", Caught::Current());
        SetPreferRemasteredAspectRatio(!preferRemastered);
        // Thrown on so that TryActionAsync reports the failure and the caller opens no
        // notification about a change that was not kept.
        throw;
    }
}

// ---- Lists

void DetailsPageViewModelBase::ShowLists(const Answers& answers) {
    const auto& factory = Services().Items;
    const Ref<KavoVideosBundle>& extras = answers.Bundle->Extras;
    // On a return to the page, the videos that KeepForReturn cached come first, as they may
    // include pages loaded later. Otherwise the bundle's own are taken.
    auto videos = MemberOf(Take(*services_->Cache, CacheKey()), &VideoItemRestoreData::Extras);
    if (videos.empty())
        videos = MemberOf(extras, &KavoVideosBundle::Videos);
    const QString familyId = answers.Title->EncodedFamilyId();
    const auto placeOfExtras = factory->MakeContext(extrasContainer_, VideoSelectedCommand());
    placeOfExtras->Place.IsOriginalsBadgeSuppressed = bool(answers.Title.As<KavoSeries>());
    factory->ResetExtras(
        *extras_,
        familyId.isEmpty() ? id_ : familyId,
        videos,
        MemberOf(extras, &KavoVideosBundle::Meta),
        placeOfExtras
    );
    // Drops the filter of a previous title and rebuilds the shown list directly, without relying
    // on a change of the count.
    FilterExtras(ExtrasFilter::All);

    const auto context = factory->MakeContext(relatedContainer_, RelatedSelectedCommand());
    auto related = VideoItems::Empty();
    for (const Ref<KavoAsset>& asset : MemberOf(answers.Related, &KavoRelatedBundle::Items))
        related.Add(factory->MakeTitle(asset, context));
    // The tabs are not updated after this. The related tab takes account of the new list at the
    // next UpdateTabs, which SetListsState begins with.
    Related()->Reset(related);
}

void DetailsPageViewModelBase::FilterExtras(ExtrasFilter filter) {
    extrasFilter_ = filter;
    UpdateExtrasView();
}

// Rebuilds the shown list from everything loaded so far. None ends the loop at once, All takes
// each item, and any other filter lets only trailers through.
void DetailsPageViewModelBase::UpdateExtrasView() {
    auto shown = VideoItems::Empty();
    for (int i = 0; extrasFilter_ != ExtrasFilter::None && i < extras_->Count(); ++i)
        if (const Item extra = (*extras_)[i];
            extrasFilter_ == ExtrasFilter::All || extra->ContentType() == ProgramContentType::Trailer)
            shown.Add(extra);
    ExtrasCollectionView()->Reset(shown);
    UpdateTabs();
}

// A page may hold nothing that is shown. After a failure the service gets some rest.
Task<> DetailsPageViewModelBase::LoadMoreExtrasAsync() {
    const CancellationToken page = PageToken();
    const int shown = ExtrasCollectionView()->Count();
    // Below any count, so the first load happens even when extras_ is empty.
    int before = -1;
    while (ExtrasCollectionView()->Count() <= shown && extras_->Count() > before) {
        before = extras_->Count();
        const auto loaded = co_await Settle(extras_->LoadMoreAsync());
        if (!loaded.Failure)
            continue;
        co_await Delay(3s, page);
        loaded.Failure.Throw();
    }
}

// A filter may hide most of what the first page holds.
Task<> DetailsPageViewModelBase::PreloadExtrasAsync(CancellationToken cancellation) {
    int before = -1;
    while (extrasFilter_ != ExtrasFilter::None &&
           ExtrasCollectionView()->Count() < IndexFromEndToTriggerFetch() && extras_->Count() > before) {
        before = extras_->Count();
        co_await Try(Wait(extras_->LoadMoreAsync(), cancellation), "GetMoreItemsAsync");
    }
}

// Searches the loaded extras without regard to the filter, so an item can be found that the tab
// does not show.
DetailsPageViewModelBase::Item DetailsPageViewModelBase::FindExtra(ProgramContentType type) const {
    for (int i = 0; i < extras_->Count(); ++i)
        if ((*extras_)[i]->ContentType() == type)
            return (*extras_)[i];
    return nullptr;
}

// Any loaded clip beats a bonus, even one that comes earlier in the list.
DetailsPageViewModelBase::Item DetailsPageViewModelBase::FindExtraToPlay() const {
    const Item clip = FindExtra(ProgramContentType::Clip);
    return clip ? clip : FindExtra(ProgramContentType::Bonus);
}

// ---- Tabs

bool DetailsPageViewModelBase::IsTabAvailable(DetailsTab::Kind tab) const {
    return (tab == DetailsTab::Related && Related()->Count() > 0) ||
        (tab == DetailsTab::Extras && ExtrasCollectionView()->Count() > 0);
}

// A title above the profile's rating offers none of its videos.
void DetailsPageViewModelBase::UpdateTabs() {
    bool isAnyAvailable = false;
    for (int i = 0; i < Tabs()->Count(); ++i) {
        const auto tab = (*Tabs())[i];
        tab->SetTitle((StringService().Get()->*TabRows[tab->Shows()].Title)());
        const bool playsVideos = tab->Shows() != DetailsTab::Related && tab->Shows() != DetailsTab::Details;
        // A restriction withdraws the tabs with episodes, extras and versions even if they have
        // content. Related titles stay on offer, since they lead to other pages.
        tab->SetIsAvailable(IsTabAvailable(tab->Shows()) && !(playsVideos && IsPconRestricted()));
        isAnyAvailable |= tab->IsAvailable();
    }
    SetIsAnySupplementalAvailable(isAnyAvailable);
}

// The tab that the user has left, else the one that a link names, else the first.
void DetailsPageViewModelBase::SetListsState(std::optional<int> tabIndex) {
    // Must come first: isOffered below reads the availability that this sets.
    UpdateTabs();
    const auto isOffered = [this](int index) {
        return index >= 0 && index < Tabs()->Count() && (*Tabs())[index]->IsAvailable();
    };
    const Value* saved = State().Find(TabIndexKey);
    // Copied out of the state before the Remove calls below take the entry away.
    const std::optional<int> left = saved ? saved->As<int>() : std::nullopt;
    // A tab from the link counts only if none was saved and it is available. A saved index is not
    // checked here; if it is no longer on offer, the loops below move on from it.
    const bool isNamed = !left && tabIndex && isOffered(*tabIndex);
    if (isNamed || State().Find(InfoCollapsedKey))
        HideInfo();
    // Both entries serve one return only. Left in place, they would override the tab of a later
    // link and collapse the info again.
    State().Remove(InfoCollapsedKey);
    State().Remove(TabIndexKey);
    if (const Value* scrolledBy = State().Find(ScrolledByKey))
        SetScrolledBy(scrolledBy->As<double>().value_or(0));

    int index = isNamed ? *tabIndex : left.value_or(-1);
    // Suppose the tabs are episodes, versions and related, and the last two are available. The
    // index starts at -1, the first pass tries 0, skips 1 and stops at 2. If only versions were
    // available, the first pass would end on 2 in vain and the second would try 0 and stop at 1.
    for (const bool withVersions : {false, true}) // they open by themselves only without the others
        for (int next = 0; !isOffered(index) && next < Tabs()->Count(); ++next)
            if (withVersions || (*Tabs())[next]->Shows() != DetailsTab::Versions)
                index = next;
    // With no tab on offer the index still points at an unavailable one, so the property is left
    // alone.
    if (isOffered(index))
        SetSupplementalDefaultTabIndex(index);
}

void DetailsPageViewModelBase::OnPropertyChanged(const QString& name) {
    TitlePageViewModelBase::OnPropertyChanged(name);
    if (name == SupplementalDefaultTabIndexProperty)
        SetSelectedTab((*Tabs())[std::clamp(SupplementalDefaultTabIndex(), 0, Tabs()->Count() - 1)]);
    else if (name == IsViewReadyProperty && IsViewReady())
        TandroButton()->OpenTooltip();
}

// Expands before reporting, because the report is suppressed while the info is collapsed.
void DetailsPageViewModelBase::ShowInfo() {
    SetIsInfoCollapsed(false);
    TrackCallToActionContainerViewImpression();
}

void DetailsPageViewModelBase::HideInfo() {
    // On a desktop the info stays expanded, even when a link names a tab or the state asks for it
    // to be collapsed.
    if (Core::EnvironmentHelper::DeviceType() != Core::DeviceType::Desktop)
        SetIsInfoCollapsed(true);
}

// ---- Leaving

void DetailsPageViewModelBase::KeepTab() {
    State()[InfoCollapsedKey] = true;
    State()[TabIndexKey] = SupplementalDefaultTabIndex();
}

void DetailsPageViewModelBase::OnSaveState(Ui::PageState& state) {
    TitlePageViewModelBase::OnSaveState(state);
    state[ScrolledByKey] = ScrolledBy();
}

void DetailsPageViewModelBase::KeepForReturn(const Item&) {
    // Comes before the early return, so the tab is restored even when caching is off or there are
    // no extras.
    KeepTab();
    const auto& content = Services().Content;
    if (!content->IsCachingEnabled || extras_->Count() == 0)
        return;
    const auto kept = New<VideoItemRestoreData>();
    // Keeps everything loaded, not just what the filter shows, since ShowLists starts again with
    // the filter All.
    kept->Extras = VideosOf(*extras_);
    services_->Cache->Add(CacheKey(), kept, content->NavigationRestoreCache.Get()->*traits_.CacheTtl);
}

void DetailsPageViewModelBase::VideoSelected(Item item) {
    // Kept before navigating, while the page still has its tab and lists.
    KeepForReturn(item);
    TrackTile(item, TileElementType::ContentAssetTile, NavigationPage::VideoPage, GetAssetsOfOpenTab());
    Services().Navigation->NavigateToVideoPage(item->Asset());
}

void DetailsPageViewModelBase::RelatedSelected(Item item) {
    const auto& navigation = Services().Navigation;
    KeepTab();
    TrackTile(
        item,
        traits_.RelatedElement,
        navigation->GetDestinationPage(item->Asset()),
        ToItems(MemberOf(answers_.Related, &KavoRelatedBundle::Items))
    );
    navigation->NavigateToContentDestinationPage(item->Asset());
}

Task<bool> DetailsPageViewModelBase::OnBackRequestedAsync() {
    // A page that has not got its title yet reports the back button only if its traits ask for it.
    if (ShownTitle() || traits_.ReportsBackWithoutTitle)
        TrackContentEvent(
            TrackingService(),
            Events.Back,
            {TileElementType::BackButton, ShownTitle()},
            CreateTrackingVariables()
        );
    return TitlePageViewModelBase::OnBackRequestedAsync();
}

// ---- Reports

Value::Items DetailsPageViewModelBase::GetAssetsOfOpenTab() const {
    if (SelectedTab()->Shows() != DetailsTab::Extras)
        return {};
    return ToItems(MemberOf(answers_.Bundle, &KavoTitleBundle::Extras, &KavoVideosBundle::Videos));
}

// The trailer is tested first, so playing it while the title could be resumed is not reported as
// resuming.
void DetailsPageViewModelBase::TrackPlay(const Item& item) {
    using enum TileElementType;
    // As the buttons are reported: with a new episode the user goes on, too, but by a button that says Play.
    const TileElementType element = item == Trailer() ? PlayTrailerButton
        : IsResumeDisplayed()                         ? ResumeButton
                                                      : PlayButton;
    TrackButton(Events.Play, element, GetReportedContent(item), NavigationPage::VideoPage);
}

void DetailsPageViewModelBase::TrackTile(
    const Item& item, TileElementType element, std::optional<NavigationPage> target, Value::Items assets
) {
    TrackContentClickNavigation(
        TrackingService(),
        Events.AssetClicked,
        {element, item, {}, std::move(assets)},
        target,
        CreateTileTrackingVars(item)
    );
}

// The one container is emptied and refilled on each call, so a result from an earlier call changes
// with it.
Ref<VirtualTileContainer> DetailsPageViewModelBase::GetTabsTrackingContainer() {
    tabsContainer_->Elements.Clear();
    for (int i = 0; i < Tabs()->Count(); ++i)
        if (const auto tab = (*Tabs())[i]; tab->IsAvailable())
            tabsContainer_->Elements.Add(New<TileElement>(TabRows[tab->Shows()].Element));
    return tabsContainer_;
}

void DetailsPageViewModelBase::TrackCallToActionContainerViewImpression() {
    if (!IsPconRestricted() && !IsInfoCollapsed())
        TitlePageViewModelBase::TrackCallToActionContainerViewImpression();
}

// A page that was left during loading, or never finished, reports neither the load nor its
// containers.
void DetailsPageViewModelBase::TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables) {
    if (WasPageLoadCanceled() || !IsLoaded())
        return;
    TitlePageViewModelBase::TrackPageLoad(startTime, loadTime, std::move(variables));
    if (IsPconRestricted())
        ReportSeen(contentRestrictionContainer_);
    // Without an available tab there is no row to be seen, so none is reported.
    if (const auto tabs = GetTabsTrackingContainer(); !tabs->Elements.empty())
        ReportSeen(tabs);
}

// Of a restricted title only the notice counts as seen.
void DetailsPageViewModelBase::TrackContainerView(const ContainerViewMessage& message, Values variables) {
    const bool isNotice =
        message.TileContainer->TileContainerType == TileContainerType::ContentRestrictionCallToAction;
    // Both must agree: on a restricted page the related list is dropped and the notice passes, on
    // any other page it is the reverse.
    if (isNotice == IsPconRestricted())
        TitlePageViewModelBase::TrackContainerView(message, std::move(variables));
}

Values DetailsPageViewModelBase::CreateContainerViewTrackingVars(
    const ContainerViewMessage& message, Values variables
) const {
    variables = TitlePageViewModelBase::CreateContainerViewTrackingVars(message, std::move(variables));
    AddExperimentToken(message.TileContainer, variables);
    return variables;
}

// Only the related list carries the token, which came with its answer; a blank token adds no
// entry.
void DetailsPageViewModelBase::AddExperimentToken(const Ref<ITileContainer>& container, Values& variables)
    const {
    const QString token = MemberOf(answers_.Related, &KavoRelatedBundle::ExperimentToken);
    if (container->TileContainerType == TileContainerType::Related && !IsBlank(token))
        variables[TrackingKeys::ExperimentTokens] = Value::Items{token};
}

} // namespace Pryx::Logic

#include "moc_DetailsPageViewModelBase.cpp"
