/*
 * Turns a content item or a link stop into a page plus the parameter that page expects, and asks
 * the navigation service to open it. Assets go through GetDetailPageAndParameter, which sorts them
 * by runtime type into collections, playable media, series and seasons. Link stops go through
 * GetDetail, which reads the page from the stop unless it holds a title. Where an asset leads to
 * the video page, it is cached before the navigation starts. Apart from the injected needs_ the
 * class holds no state.
 */
#include "ContentNavigation.h"

#include "Pryx/Logic/Diagnostics/Diagnostics.h"
#include "Pryx/Logic/Navigation/Parameters/BrowsingParameters.h"
#include "Pryx/Logic/Navigation/Parameters/PlaybackParameters.h"
#include "Pryx/Logic/Navigation/Parameters/ProfileParameters.h"

namespace Pryx::Logic {

namespace {
Ref<NavigationDetail> MakeDetail(NavigationPage page, const Value& parameter = {}) {
    const auto detail = New<NavigationDetail>();
    detail->Page = page;
    detail->Parameter = parameter;
    return detail;
}

Ref<NavigationDetail> MakeDetails(NavigationPage page, const QString& id, bool isStudioShow = false) {
    const auto parameter = New<DetailsNavigation>();
    parameter->Id = id;
    parameter->IsStudioShow = isStudioShow;
    return MakeDetail(page, parameter);
}

// Only a null string gives way; an empty string that is not null is returned as it is.
QString Or(const QString& id, const QString& otherwise) {
    return id.isNull() ? otherwise : id;
}

struct ClassPage {
    const char* ContentClass;
    NavigationPage Page;
};
// Class names are compared exactly, letter case included. A class without a row opens the general
// CollectionPage, and so does one whose page the navigation service lacks.
constexpr ClassPage PagesOfClasses[] = {
    {"brand", NavigationPage::BrandCollectionPage},
    {"brandSix", NavigationPage::BrandCollectionPage},
    {"allSports", NavigationPage::SeeAllPage},
    {"allLeagues", NavigationPage::SeeAllPage},
    {"allTeams", NavigationPage::SeeAllPage},
    {"sport", NavigationPage::SportLeagueCollectionPage},
    {"league", NavigationPage::SportLeagueCollectionPage},
    {"team", NavigationPage::TeamSuperEventCollectionPage},
    {"marqueeEvent", NavigationPage::TeamSuperEventCollectionPage},
};

// The product type follows the runtime type and not the state of the event: an Airing that is not
// on now is still Live, and other media is Vod with a null KavoContentId.
void Describe(VideoNavigation& parameter, const KavoMedia& media) {
    const auto* airing = dynamic_cast<const Airing*>(&media);
    parameter.ProductType = airing ? MediaProductType::Live : MediaProductType::Vod;
    parameter.KavoContentId = airing ? airing->KavoContentId : QString();
    parameter.EncodedFamilyId = media.EncodedFamilyId();
    parameter.IsLinear = media.IsLinear();
}
} // namespace

ContentNavigation::ContentNavigation(Needs needs) : needs_(std::move(needs)) {}

// ---- Which page

Ref<NavigationDetail> ContentNavigation::GetDetailPageAndParameter(
    const Ref<KavoAsset>& asset, const ContentNavigationOptions& options
) const {
    if (const auto collection = asset.As<StandardCollection>())
        return OfCollection(*collection);
    if (const auto media = asset.As<KavoMedia>())
        return OfMedia(*media, options);
    // A studio show is addressed by its EncodedSeriesId and flagged for the page, while other
    // series and seasons use the asset's own Id.
    const auto series = asset.As<KavoSeries>();
    if (series && series->SeriesType == SeriesType::StudioShow)
        return MakeDetails(NavigationPage::SeriesDetailsPage, series->EncodedSeriesId, true);
    if (series || asset.As<KavoSeason>())
        return MakeDetails(NavigationPage::SeriesDetailsPage, asset->Id());
    Alert("Unrecognized content.");
    return {};
}

// Runs the full lookup and keeps only the page, so an unrecognized asset raises the alert here
// too. A null asset is answered before the lookup.
std::optional<NavigationPage> ContentNavigation::GetDestinationPage(const Ref<KavoAsset>& asset) const {
    const auto detail = asset ? GetDetailPageAndParameter(asset) : nullptr;
    return detail ? std::optional(detail->Page) : std::nullopt;
}

Ref<NavigationDetail> ContentNavigation::OfMedia(
    const KavoMedia& media, const ContentNavigationOptions& options
) const {
    const auto* airing = dynamic_cast<const Airing*>(&media);
    const QString family = Or(media.EncodedFamilyId(), media.Id());
    const bool isLiveNow = airing && airing->EventState == EventState::Mid;
    // What is live now skips its details only if live airings are enabled and details are not
    // forced. For an Airing in state Mid with the setting on and ForceLoadDetails false, all three
    // tests are false and control drops to the VideoNavigation below. With ForceLoadDetails true,
    // the program type picks the page.
    if (!isLiveNow || !needs_.Content->AreLiveAiringsEnabled || options.ForceLoadDetails) {
        const bool isStudioShow = media.SeriesType == SeriesType::StudioShow;
        switch (media.ProgramType) {
        case ProgramType::Episode:
            // The setting matters to studio shows alone: with it off their episodes open as events
            // under the family id, with it on they join the other episodes on the series page.
            if (isStudioShow && !needs_.Content->IsLiveEpisodesOnSeriesDetailsEnabled)
                return MakeDetails(NavigationPage::EventDetailsPage, family);
            return MakeDetails(
                NavigationPage::SeriesDetailsPage, Or(media.EncodedSeriesId, media.Id()), isStudioShow
            );
        case ProgramType::Movie:
        case ProgramType::Short: return MakeDetails(NavigationPage::MovieDetailsPage, family);
        case ProgramType::Sports: return MakeDetails(NavigationPage::EventDetailsPage, family);
        case ProgramType::Extra:
        case ProgramType::Promotional:
            // What is not an airing plays with its bare ContentId as the parameter, not a
            // VideoNavigation. An airing breaks out to the alert and then opens as video.
            if (!airing)
                return MakeDetail(NavigationPage::VideoPage, media.ContentId);
            break;
        default: break;
        }
        Alert("Unrecognized ProgramType `" + NameOf(media.ProgramType) + "`.");
    }
    // Reached by what is live now and, after the alert, by program types that found no page above.
    const auto parameter = New<VideoNavigation>();
    Describe(*parameter, media);
    parameter->Id = media.Id();
    parameter->IsUpNextDisabled = options.IsUpNextDisabled;
    parameter->Title = media.Title();
    return MakeDetail(NavigationPage::VideoPage, parameter);
}

// ---- Collections

Ref<NavigationDetail> ContentNavigation::OfCollection(const StandardCollection& collection) const {
    const Ref<CollectionGroup>& group = collection.CollectionGroup;
    const QString contentClass = MemberOf(group, &CollectionGroup::ContentClass);
    const auto* found = std::ranges::find_if(PagesOfClasses, [&](const ClassPage& row) {
        return contentClass == row.ContentClass;
    });
    NavigationPage page = NavigationPage::CollectionPage;
    // A class "team" gives TeamSuperEventCollectionPage if the service has that page; otherwise
    // page keeps its default.
    if (found != std::end(PagesOfClasses) && needs_.Navigation->HasPage(found->Page))
        page = found->Page;

    // Decided by the page finally chosen, not by the class, so a brand that fell back to
    // CollectionPage gets the plain parameter. For a brand, both pointers name one object: the
    // shared fields are set through parameter, the splash and logo through brand.
    const bool isBrand = page == NavigationPage::BrandCollectionPage;
    const auto brand = isBrand ? New<BrandLandingCollectionNavigation>() : nullptr;
    const Ref<CollectionNavigation> parameter = isBrand ? brand : New<CollectionNavigation>();
    parameter->Subtype = collection.Subtype;
    if (group) {
        parameter->ContentClass = contentClass;
        parameter->Key = group->Key;
        parameter->GroupId = group->CollectionGroupId;
        // The list may hold null entries; the first usable one counts, and without one Slug keeps
        // its default.
        const auto slug =
            std::ranges::find_if(group->Slugs, [](const Ref<Slug>& slug) { return bool(slug); });
        if (slug != group->Slugs.end())
            parameter->Slug = (*slug)->Value;
    }
    if (isBrand)
        SetPropertiesForCollection(
            *brand, {collection.Images, collection.Texts, collection.VideoArt, contentClass}
        );
    return MakeDetail(page, parameter);
}

void ContentNavigation::SetPropertiesForCollection(BrandLandingCollectionNavigation& brand, const Face& face)
    const {
    const auto layout = needs_.Layouts->GetLayoutConfiguration(face.ContentClass);
    const Ref<VideoArtLayout>* videos = layout ? layout->VideoArt.Find("background") : nullptr;
    // Without a layout for this class, or without a "background" entry in it, the configured key
    // is the only purpose tried.
    const auto purposes =
        videos ? (*videos)->Purposes : List<QString>{needs_.Content->VideoArtBackgroundPurposeKey};
    // A temporary asset that only lends its VideoArtUri lookup to the art of the face.
    KavoAsset art;
    art.VideoArt = face.VideoArt;
    // Purposes are tried in order until one yields an address; once SplashVideoUri is filled, the
    // rest are passed over.
    for (const QString& purpose : purposes)
        if (brand.SplashVideoUri.isEmpty())
            brand.SplashVideoUri = QUrl(art.VideoArtUri(purpose));
    brand.SplashImageUri = FindPicture(face, "background", ImagePurpose::HeroCollection, 1920);
    brand.LogoImageUri = FindPicture(face, "logo", ImagePurpose::Logo, 546);
    // A missing title becomes an empty string that is not null.
    brand.Title = Or(face.Texts.First(TextType::Title), "");
}

// The layout document may name other purposes than the usual one.
QUrl ContentNavigation::FindPicture(const Face& face, const char* kind, ImagePurpose purpose, int width)
    const {
    const auto layout = needs_.Layouts->GetLayoutConfiguration(face.ContentClass);
    const Ref<ImageFilteringProperties>* wanted = layout ? layout->Images.Find(kind) : nullptr;
    const double shape = wanted ? (*wanted)->AspectRatio.value_or(AspectRatios::Any) : AspectRatios::Any;
    // Follows the purpose asked for, not the one found below: a logo stays Png, which can carry
    // transparency, even if the layout names other purposes.
    const ImageFormat format = purpose == ImagePurpose::Logo ? ImageFormat::Png : ImageFormat::Jpeg;
    List<ImagePurpose> purposes;
    // Names that are no known ImagePurpose are dropped. If none remain, the caller's purpose is
    // used, so the search has at least one entry.
    if (wanted)
        for (const QString& name : (*wanted)->Purposes)
            if (const auto known = InfoOf<ImagePurpose>().Parse(name))
                purposes.Add(ImagePurpose(*known));
    if (purposes.empty())
        purposes.Add(purpose);
    // Order is preference: the first purpose with an image of the wanted shape wins, and an empty
    // address is returned if none has one.
    for (const ImagePurpose each : purposes)
        if (const auto image = face.Images.Find({each, shape}))
            return needs_.Addresses->GetImageUri(image, width, format);
    return {};
}

// ---- Links

Ref<NavigationDetail> ContentNavigation::GetDetail(const DeepLinkStop& stop) const {
    using enum NavigationPage;
    // Must come before the switch: a stop made from a title alone keeps the default HomePage in
    // Page, which would otherwise open Home.
    if (stop.Title)
        return GetDetailPageAndParameter(stop.Title);
    // MakeDetails has already wrapped the parameter, so it is taken out of the detail again to add
    // what only links carry.
    const auto details = [&stop](NavigationPage page) {
        const auto detail = MakeDetails(page, stop.Id);
        const auto parameter = detail->Parameter.To<DetailsNavigation>();
        parameter->TabIndex = stop.TabIndex;
        parameter->AddToWatchlist = stop.AddToWatchlist;
        return detail;
    };
    // Parsed links fill either Slug (brands and other collections) or Id (sports and leagues), so
    // one of Slug and GroupId stays empty for them.
    const auto collection = [&stop](NavigationPage page, const Ref<CollectionNavigation>& parameter) {
        parameter->ContentClass = stop.ContentClass;
        parameter->Slug = stop.Slug;
        parameter->GroupId = stop.Id;
        return MakeDetail(page, parameter);
    };
    switch (stop.Page) {
    case VideoPage: return MakeDetail(VideoPage, stop.Id);
    case MovieDetailsPage:
    case SeriesDetailsPage:
    case EventDetailsPage: return details(stop.Page);
    case CollectionPage:
    case SportLeagueCollectionPage: return collection(stop.Page, New<CollectionNavigation>());
    case BrandCollectionPage: {
        const auto brand = New<BrandLandingCollectionNavigation>();
        // Present once the collection has been fetched, as ShowBrand does; without it the page
        // opens with no splash, logo or title set here.
        if (const auto& page = stop.Collection)
            SetPropertiesForCollection(
                *brand, {page->Images, page->Texts, page->VideoArt, stop.ContentClass}
            );
        return collection(stop.Page, brand);
    }
    case QuillonPlusContentTypeLandingPage: {
        const auto parameter = New<ContentTypeLandingNavigation>();
        parameter->CategoryId = stop.Id;
        // Any class but "movies" counts as series.
        parameter->Type =
            stop.ContentClass == "movies" ? ContentLandingType::Movies : ContentLandingType::Series;
        return MakeDetail(stop.Page, parameter);
    }
    case ProfileSelectionPage: {
        const auto parameter = New<ProfileSelectionNavigation>();
        parameter->IsEditProfilesState = true;
        return MakeDetail(stop.Page, parameter);
    }
    default: return MakeDetail(stop.Page);
    }
}

// ---- Going there

void ContentNavigation::NavigateToContentDestinationPage(
    const Ref<KavoAsset>& asset, const ContentNavigationOptions& options
) const {
    // Without a page nothing happens: no content is cached and the current page stays.
    const auto detail = GetDetailPageAndParameter(asset, options);
    if (!detail)
        return;
    if (detail->Page == NavigationPage::VideoPage)
        needs_.Navigation->CacheContent(asset);
    // Yields null when the parameter is of another kind, such as the plain id of an extra, so only
    // details pages receive the tile.
    if (const auto details = detail->Parameter.To<DetailsNavigation>())
        details->Tile = asset;
    needs_.Navigation->NavigateToPage(detail->Page, detail->Parameter, options.RemoveFromBackStack);
}

// Goes to the video page whatever the asset is, without asking for its details page. The asset
// must not be null, since its Id is read unconditionally.
void ContentNavigation::NavigateToVideoPage(const Ref<KavoAsset>& asset, const PlaybackOptions& options)
    const {
    needs_.Navigation->CacheContent(asset);
    const auto parameter = New<VideoNavigation>();
    const auto video = asset.As<KavoVideo>();
    // For an asset that is not KavoMedia the product type and the fields set with it keep their
    // defaults.
    if (const auto media = asset.As<KavoMedia>())
        Describe(*parameter, *media);
    parameter->Id = asset->Id();
    parameter->IsReplay = video && video->IsReplay();
    parameter->PlaybackIntent = options.Intent;
    parameter->StartFromBeginning = options.StartFromBeginning;
    parameter->IsUpNextDisabled = options.IsUpNextDisabled;
    // An episode shows a formatted series title with the series name beneath; anything else shows
    // its own title and a null subtitle.
    const bool isEpisode = video && video->IsEpisode();
    parameter->Title = isEpisode ? needs_.Texts->SeriesFormattedTitleText(*video) : asset->Title();
    parameter->Subtitle = isEpisode ? video->SeriesTitle() : QString();
    needs_.Navigation->NavigateToPage(NavigationPage::VideoPage, parameter, options.RemoveFromBackStack);
}

// For callers that have an id but no asset: nothing is cached, and the product type comes from the
// caller because there is no object to derive it from.
void ContentNavigation::NavigateToVideoPage(
    const QString& contentId, MediaProductType productType, const PlaybackOptions& options
) const {
    const auto parameter = New<VideoNavigation>();
    parameter->Id = contentId;
    parameter->ProductType = productType;
    parameter->PlaybackIntent = options.Intent;
    parameter->StartFromBeginning = options.StartFromBeginning;
    needs_.Navigation->NavigateToPage(NavigationPage::VideoPage, parameter, options.RemoveFromBackStack);
}

} // namespace Pryx::Logic
