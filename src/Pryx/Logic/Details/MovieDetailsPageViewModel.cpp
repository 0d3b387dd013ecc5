/*
 * Loads a film, shows its facts and decides whether it can be watched now, bought early, or is
 * still to come. LoadAsync fetches the answers together and fills the page in a fixed order;
 * ShowOfferAsync then picks the early access, coming soon or usual path, and these meet in
 * SetButtonStates, which sets canPlay_. ShowVersions and the reports read what that left behind.
 * While an early access offer is shown, a change of session repeats the decision through
 * FollowEntitlementAsync, or as soon as loading ends if it came too early.
 */
#include "MovieDetailsPageViewModel.h"

#include "Kest/Sdk/SdkSession.h"
#include "Pryx/Logic/Shell/TrackingHelper.h"
#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"
#include "Pryx/Logic/Tracking/EventNames.h"
#include "Pryx/Logic/Tracking/TrackingKeys.h"

namespace Pryx::Logic {

namespace {
// The two settings are pointers to configuration members, so this constant fixes which setting
// applies and not its value. Unlike the series traits, these set ReportsBackWithoutTitle.
constexpr DetailsPageViewModelBase::PageTraits MovieTraits{
    .Name = "MovieDetailsPageViewModel",
    .Events = DETAILS_EVENTS(MovieDetailsPageUrns),
    .Tabs = {DetailsTab::Related, DetailsTab::Extras, DetailsTab::Versions, DetailsTab::Details},
    .CacheKey = "MovieDetailsCacheKey",
    .CacheTtl = &Config::NavigationRestoreCacheConfiguration::MovieDetailCacheTtl,
    .IsAspectRatioToggleEnabled = &Config::ContentConfiguration::IsMovieAspectRatioToggleEnabled,
    .RelatedElement = TileElementType::ContentAssetTile,
    .ReportsBackWithoutTitle = true,
};

DetailsLayout::State LayoutOf(EarlyAccessState state) {
    // There is no default case, so a compiler that checks enum switches can point out a new state.
    // GapPeriod and Refused share the usual layout, but SetEarlyAccessStateAsync treats them
    // differently: the first goes on to the coming soon texts, the second can be played.
    switch (state) {
    case EarlyAccessState::ComingSoon: return DetailsLayout::EAComingSoonLayout;
    case EarlyAccessState::Purchase: return DetailsLayout::EAPurchaseLayout;
    case EarlyAccessState::NoAccess: return DetailsLayout::EANoAccessLayout;
    case EarlyAccessState::Entitled: return DetailsLayout::EAAccessLayout;
    case EarlyAccessState::Unverified: return DetailsLayout::EAUnverifiedLayout;
    case EarlyAccessState::GapPeriod:
    case EarlyAccessState::Refused: break;
    }
    return DetailsLayout::UsualLayout;
}
} // namespace

MovieDetailsPageViewModel::MovieDetailsPageViewModel(
    Ref<DetailsServices> services,
    Ref<TandroButtonViewModel> tandroButton,
    Ref<EarlyAccessViewModel> earlyAccess
)
    : DetailsPageViewModelBase(std::move(services), std::move(tandroButton), MovieTraits),
      earlyAccess_(std::move(earlyAccess)),
      versionsContainer_(
          MakeListContainer(StringService()->details_tab_versions(), 1, TileContainerType::DetailsVersions)
      ) {}

// ---- Loading

Task<> MovieDetailsPageViewModel::LoadAsync(
    Ref<DetailsNavigation> navigation, CancellationToken cancellation
) {
    const QString id = navigation->Id;
    const auto bundling = Services().ContentService->GetVideoBundleByFamilyIdAsync(id, cancellation);
    const auto personalizing = TryContinueWatchingVideoByFamilyIdAsync(id, cancellation);
    const auto related = TryGetRelatedForVideoAsync(id, cancellation);
    const auto location = TryGetLocationAsync(cancellation);
    // Waiting for the four calls together costs as much as the slowest, not their sum. The bundle
    // is the one asked for without a Try helper, since the page has nothing to show without it.
    co_await WhenAll({bundling, personalizing, related, location});
    const auto bundle = co_await bundling;
    const auto personal = co_await personalizing;
    video_ = MemberOf(bundle, &KavoVideoBundle::Video);
    Answers answers{bundle, video_};
    answers.Related = co_await related;
    answers.LocationCountryCode = co_await location;

    ShowAnswers(answers, id);
    ShowFacts();
    // Not awaited, so the rest of the page does not wait for the badges.
    Detach(TryDisplayMediaFormatsAsync(video_), "Unable to show the formats");
    if (!video_->Ratings.empty())
        co_await ShowRatingsAsync(nullptr, cancellation);
    // Must come before ShowOfferAsync: for a film to come that offers an extra,
    // SetComingSoonStateAsync switches IsResumeDisplayed off, and a later call here could bring it
    // back.
    ShowResumePoint(
        MemberOf(personal, &PersonalizedProgramBundle::Resume, &Bookmark::UserMetadata), video_->RunTime()
    );
    co_await ShowOfferAsync(cancellation);
    co_await PreloadExtrasAsync(cancellation);
    co_await ShowWatchlistAsync(personal, navigation->AddToWatchlist);
    co_await ShowAspectRatioAsync(cancellation);
    ShowRestrictions();
    // Needs canPlay_ and the layout state, both settled by ShowOfferAsync.
    ShowVersions();
    SetListsState(navigation->TabIndex);
    co_await ShowTandroButtonAsync(EarlyAccess()->HasEarlyAccessPromo(PromoLabels()), cancellation);
}

void MovieDetailsPageViewModel::OnUninitialize() {
    // The connected handler holds a bare this, so the connection is given up before the page is
    // taken down.
    sessionChanges_ = {};
    DetailsPageViewModelBase::OnUninitialize();
}

Task<Ref<KavoRelatedBundle>> MovieDetailsPageViewModel::TryGetRelatedForVideoAsync(
    QString familyId, CancellationToken cancellation
) const {
    // With the call disabled the answer is nullptr, the same value that is handed to Try as its
    // fallback, so LoadAsync need not tell the two apart.
    if (!Services().Content->IsRelatedCallEnabled)
        co_return nullptr;
    co_return co_await Try(
        Services().ContentService->GetRelatedForVideoAsync(familyId, cancellation),
        "Failed to get related items for video " + familyId,
        nullptr
    );
}

void MovieDetailsPageViewModel::ShowFacts() {
    const TimeSpan runTime = video_->RunTime();
    SetDescription(video_->ProgramBriefDescription());
    SetLongDescription(video_->ProgramLongDescription());
    SetYearReleased(Services().Texts->Year(*video_));
    // A run time of zero means unknown and gives an empty text instead of a length of zero.
    // ShowMetaData below reads this property back, so it has to be set first.
    SetRunningTimeDescription(
        runTime > 0s ? Services().Formatter->GetRunningTimeDescription(runTime) : QString()
    );
    SetDirector(Services().Texts->Directors(*video_));
    ShowMetaData(RunningTimeDescription());
}

bool MovieDetailsPageViewModel::IsTabAvailable(DetailsTab::Kind tab) const {
    // The first two tests can only add a tab; if neither holds, the base class decides, also for
    // Versions and Details.
    return (tab == DetailsTab::Versions && Versions()->Count() > 0) ||
        (tab == DetailsTab::Details && !LongDescription().isEmpty()) ||
        DetailsPageViewModelBase::IsTabAvailable(tab);
}

// ---- Whether it can be watched yet

Task<> MovieDetailsPageViewModel::ShowOfferAsync(CancellationToken cancellation) {
    // Starts from a clean state, because the branches below set only what they need. IsComingSoon
    // in particular must be false before SetButtonStates reads it.
    sessionChanges_ = {};
    isOfferOutdated_ = false;
    SetIsComingSoon(false);
    SetPromotionalLabelHeader({});
    SetPromotionalLabelSubcopy({});
    if (EarlyAccess()->HasEarlyAccessPromo(PromoLabels())) {
        // Connected before the state is evaluated, so that a change arriving during the wait is
        // noticed. While the page is loading it just sets isOfferOutdated_.
        sessionChanges_ = Details().Session->SessionChanged().Connect([this] { HandleSessionChanged(); });
        co_await SetEarlyAccessStateAsync(cancellation);
    } else if (FindLabel(PromoLabels(), {Details().Promotion->ComingSoonTypeKey}))
        co_await SetComingSoonStateAsync(true, cancellation);
    else
        SetButtonStates(true);
}

Task<> MovieDetailsPageViewModel::SetEarlyAccessStateAsync(CancellationToken cancellation) {
    // The region is passed as a running task and not awaited here, which leaves the waiting to
    // EvaluateAsync.
    const EarlyAccessState state = co_await EarlyAccess()->EvaluateAsync(
        video_, PromoLabels(), GetRegionCodeAsync(cancellation), cancellation
    );
    SetLayoutState(LayoutOf(state));
    // In the gap the film is shown like one still to come: the session is no longer followed, a
    // change already noted is dropped, and extras are cut to trailers. LayoutOf has set the usual
    // layout by now, which ShowComingSoonTexts may replace.
    if (state == EarlyAccessState::GapPeriod) {
        sessionChanges_ = {};
        isOfferOutdated_ = false;
        FilterExtras(ExtrasFilter::Trailers);
        co_await SetComingSoonStateAsync(false, cancellation);
        co_return;
    }
    // Refused plays like Entitled but keeps the usual layout. The other states reaching this line
    // get no extras and no play button.
    const bool canPlay = state == EarlyAccessState::Entitled || state == EarlyAccessState::Refused;
    FilterExtras(canPlay ? ExtrasFilter::All : ExtrasFilter::None);
    SetButtonStates(canPlay);
}

// A purchase on another device changes the session.
void MovieDetailsPageViewModel::HandleSessionChanged() {
    // Before loading ends the change is just remembered, and OnPropertyChanged calls this again
    // once IsLoaded turns true. That second call finds the page loaded, clears the flag and goes
    // on to the check.
    isOfferOutdated_ = !IsLoaded(); // then it is looked at again
    if (isOfferOutdated_ || IsPconRestricted())
        return;
    // The task is detached, so it holds a Ref to the page to keep it alive until the check has
    // ended.
    const auto follow = [self = Ref(this)](CancellationToken token) {
        return self->FollowEntitlementAsync(token);
    };
    Detach(entitlementCheck_.Run(PageToken(), follow), "Failed to set early access on entitlement change");
}

void MovieDetailsPageViewModel::OnPropertyChanged(const QString& name) {
    DetailsPageViewModelBase::OnPropertyChanged(name);
    if (name == IsLoadedProperty && IsLoaded() && isOfferOutdated_)
        HandleSessionChanged();
}

Task<> MovieDetailsPageViewModel::FollowEntitlementAsync(CancellationToken cancellation) {
    // The order matters: the state sets canPlay_, the versions and the button depend on it, and
    // the impression is reported last so that GetCallsToAction sees the final buttons. After a
    // purchase canPlay_ goes from false to true, and a hidden button is then asked for again.
    co_await SetEarlyAccessStateAsync(cancellation);
    ShowVersions();
    if (TandroButton()->IsVisible() != canPlay_)
        co_await ShowTandroButtonAsync(true, cancellation);
    TrackCallToActionContainerViewImpression();
}

// ShowOfferAsync passes canPlay as true, the gap period as false. If coming soon is disabled for
// movies, IsComingSoon stays false, so with canPlay true the film ends up playable as usual.
Task<> MovieDetailsPageViewModel::SetComingSoonStateAsync(bool canPlay, CancellationToken cancellation) {
    const auto& promotion = Details().Promotion;
    if (promotion->IsMovieComingSoonEnabled) {
        SetIsComingSoon(true);
        if (const auto label = FindLabel(PromoLabels(), {promotion->ComingSoonTypeKey}))
            ShowComingSoonTexts(label, co_await GetRegionCodeAsync(cancellation));
    }
    const bool offersExtra = canPlay && IsComingSoon() && promotion->IsTrailerOrExtraCtaOnMovieEnabled;
    SetContent(offersExtra ? FindExtraToPlay() : nullptr);
    SetShouldShowPlayExtra(bool(Content()));
    if (Content()) // the user's place is one in the film
        SetIsResumeDisplayed(false);
    SetPlayButtonTexts(StringService()->btn_play_extra(), Services().AccessibilityStrings->details_play());
    SetButtonStates(canPlay);
}

// A text of its own comes first. Originals are announced in one line, others in two.
void MovieDetailsPageViewModel::ShowComingSoonTexts(
    const Ref<Logic::PromotionalLabel>& label, const QString& region
) {
    const auto& texts = Details().CustomStrings;
    const QString date = FormatSunset(label, *Services().Formatter);
    const auto fill = [&](const QString& text) {
        return Replacer(text).Add(Details().Promotion->ComingDateReplacerKey, date).Render();
    };
    const auto usual = [&](const QString& suffix) {
        return fill(texts->GetPromoLabelForTypeAndSubType(label->Type, label->SubType, suffix));
    };
    const QString own = texts->GetComingSoonLabel(region, video_->EncodedFamilyId());
    // A film's own text for the region, or an original, takes the single line. Without an own text
    // an original uses the general text with an empty suffix, while other films use the "header"
    // and "subcopy" texts.
    if (!IsBlank(own) || Services().Pictures->IsOriginal(*video_)) {
        SetPromotionalLabel(IsBlank(own) ? usual({}) : fill(own));
        SetLayoutState(DetailsLayout::PromoLayout);
    } else {
        SetPromotionalLabelHeader(usual("header"));
        SetPromotionalLabelSubcopy(usual("subcopy"));
        SetLayoutState(DetailsLayout::PromoMultiLineLayout);
    }
}

void MovieDetailsPageViewModel::SetButtonStates(bool canPlay) {
    // canPlay and canPlay_ can differ. For a film to come with canPlay true, canPlay_ becomes true
    // && !true = false, so the film gets no play button, yet Content keeps the extra chosen by
    // SetComingSoonStateAsync. With canPlay false, Content is cleared.
    canPlay_ = canPlay && !IsComingSoon();
    if (canPlay_)
        ShowPlayButton(video_);
    else if (!canPlay)
        SetContent(nullptr);
    // Restart takes the place of the trailer. Trailer has to be set before the two flags below,
    // which read it.
    SetTrailer(CanRestart() ? nullptr : FindExtra(ProgramContentType::Trailer));
    const bool hasMainButton = Content() || IsEarlyAccessPurchasable();
    // At most one of the two flags is true, and both are false when there is a main button.
    // Without one, a trailer gets the icon form; without a trailer too, the watchlist button gets
    // its label.
    SetShouldShowWatchlistWithLabel(!hasMainButton && !Trailer());
    SetShouldShowTrailerWithIcon(!hasMainButton && Trailer());
}

void MovieDetailsPageViewModel::NavigateToEarlyAccessPurchasePage() {
    TrackInteraction(
        TrackingService(),
        MovieDetailsPageUrns::UnlockNowClickedUrn,
        TileElementType::UnlockNowButton,
        DescribeContainer(GetCallToActionTrackingContainer())
    );
    const auto offer = New<EarlyAccessPurchaseNavigation>();
    offer->BackgroundImageUri = BackgroundImageUri();
    offer->MediaId = video_->MediaId();
    offer->EncodedFamilyId = video_->EncodedFamilyId();
    offer->Region = EarlyAccess()->Region();
    NavigationService()->NavigateToPage(NavigationPage::EarlyAccessPurchasePage, offer);
}

// ---- Playing

// A film that is begun takes its IMAX version, unless the user picks the other one.
Task<> MovieDetailsPageViewModel::PlaySelectedAsync(Item item) {
    // Taken before the wait, so that ThrowIfCancelled can stop the navigation if the user left the
    // page meanwhile. The preference itself is saved with an empty token and is not cancelled by
    // leaving.
    const CancellationToken page = PageToken();
    const auto& profiles = Details().Profiles;
    TrackPlay(item);
    if (item->Video()->HasImaxVersion() && Services().Content->IsImaxEnabled() && !IsResuming() &&
        !profiles->PreferImaxVersion())
        co_await Try(
            profiles->UpdateImaxPreferenceAsync(true, {}), "Exception setting IMAX preference for playback"
        );
    ThrowIfCancelled(page);
    Services().Navigation->NavigateToVideoPage(item->Asset());
}

void MovieDetailsPageViewModel::ShowVersions() {
    const auto& factory = Services().Items;
    const bool hasVersions = canPlay_ && video_->HasImaxVersion() && Services().Content->IsImaxEnabled();
    if (!hasVersions) {
        // Clearing matters when a later check finds that the film can no longer be played. In the
        // other direction the two items are made just once, so a repeated call keeps those the
        // user may be on.
        Versions()->Clear();
    } else if (Versions()->Count() == 0) {
        const auto context = factory->MakeContext(versionsContainer_, VersionSelectedCommand());
        Versions()->Reset(
            {factory->MakeVersion(video_, true, context), factory->MakeVersion(video_, false, context)}
        );
    }
    // Early access and coming soon layouts keep their own texts; the IMAX promotion fills in just
    // where the usual layout is still set.
    if (hasVersions && LayoutState() == DetailsLayout::UsualLayout) {
        SetPromotionalLabelHeader(StringService()->promo_imax_header());
        SetPromotionalLabelSubcopy(StringService()->promo_imax_subheader());
        SetLayoutState(DetailsLayout::PromoMultiLineLayout);
    }
    UpdateTabs();
}

Task<> MovieDetailsPageViewModel::VersionSelectedAsync(Item version) {
    const CancellationToken page = PageToken();
    const auto& profiles = Details().Profiles;
    KeepForReturn(version);
    // The preference is written only when the choice differs from it: picking IMAX with IMAX
    // already preferred goes straight to the player.
    if (*version->IsImaxVersion != profiles->PreferImaxVersion())
        co_await Try(
            profiles->UpdateImaxPreferenceAsync(*version->IsImaxVersion, page),
            "Failed to set IMAX preference"
        );
    ThrowIfCancelled(page);
    TrackTile(version, TileElementType::ContentAssetTile, NavigationPage::VideoPage, {});
    Services().Navigation->NavigateToVideoPage(version->Asset());
}

// ---- Reports

std::vector<TileElementType> MovieDetailsPageViewModel::GetCallsToAction() const {
    using enum TileElementType;
    // Must mirror the visible buttons, in this order. A film begun and with a trailer never lists
    // both restart and trailer after SetButtonStates, as that sets no trailer when CanRestart is
    // true.
    std::vector<TileElementType> buttons;
    if (IsEarlyAccessPurchasable())
        buttons.push_back(UnlockNowButton);
    if (Content()) // also an extra of a film to come
        buttons.push_back(CanRestart() ? ResumeButton : PlayButton);
    if (CanRestart())
        buttons.push_back(RestartButton);
    if (Trailer())
        buttons.push_back(PlayTrailerButton);
    buttons.push_back(WatchlistElement());
    if (TandroButton()->IsVisible())
        buttons.push_back(TandroButton()->Element());
    return buttons;
}

Values MovieDetailsPageViewModel::CreateContainerViewTrackingVars(
    const ContainerViewMessage& message, Values variables
) const {
    variables = DetailsPageViewModelBase::CreateContainerViewTrackingVars(message, std::move(variables));
    variables[TrackingKeys::ProductSku] = EarlyAccess()->ProductSku();
    return variables;
}

} // namespace Pryx::Logic

#include "moc_MovieDetailsPageViewModel.cpp"
