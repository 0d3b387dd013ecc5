/*
 * Parses a link into a target page and hands the host a whole history that ends in it.
 * ParseDeepLink matches the first segment against Keywords for the current identity, and StopFor
 * checks the remaining segments. NavigateToDeepLinkAsync then picks the route: videos and brands
 * fetch content first, top-level pages are shown alone, and others get Home behind them. The event
 * is raised only after the pages have been shown, so a link that fails on the way raises none.
 */
#include "DeepLinkService.h"

#include "Platform/Foundation/Persist.h"

namespace Pryx::Logic {

namespace {
using enum NavigationPage;

// The two flags say under which identity the word is recognized; a row that leaves them out
// applies to both.
struct LinkKeyword {
    const char* Text;
    NavigationPage Page;
    bool IsForQuillonPlus = true;
    bool IsForOthers = true;
};
// Several words may share a page. For collections and landing pages the word itself travels on as
// ContentClass, so "editorial" and "franchise" remain distinct.
constexpr LinkKeyword Keywords[] = {
    {"home", HomePage},
    {"video", VideoPage},
    {"movie_details", MovieDetailsPage},
    {"series_details", SeriesDetailsPage},
    {"event_details", EventDetailsPage, false, true},
    {"movies", QuillonPlusContentTypeLandingPage},
    {"series", QuillonPlusContentTypeLandingPage},
    {"watchlist", WatchlistPage},
    {"search", SearchPage},
    {"originals", OriginalsPage, true, false},
    {"brand", BrandCollectionPage, true, false},
    {"editorial", CollectionPage},
    {"franchise", CollectionPage},
    {"character", CollectionPage},
    {"edit-profiles", ProfileSelectionPage},
    {"sport", SportLeagueCollectionPage, false, true},
    {"league", SportLeagueCollectionPage, false, true},
};

struct Tab {
    const char* Name;
    int OfSeries; // -1: the page has no such tab
    int OfMovie;
    int OfEvent;
};
// The same name can have a different index on each page: "extras" is 2 for a series, 1 for a movie
// and 2 for an event.
constexpr Tab Tabs[] = {
    {"seasons", 0, -1, -1}, {"related", 1, 0, 1}, {"extras", 2, 1, 2}, {"details", 3, 3, 3}
};

// Needs at least two segments, which StopFor checks. The third is optional and is either a tab
// name or addToWatchlist; any other word is ignored.
DeepLinkStop DetailsStop(NavigationPage page, const QStringList& segments) {
    DeepLinkStop stop{.Page = page, .Id = segments[1]};
    const QString third = segments.value(2);
    stop.AddToWatchlist = third == "addToWatchlist";
    for (const Tab& tab : Tabs) {
        const int index = page == SeriesDetailsPage ? tab.OfSeries
            : page == MovieDetailsPage              ? tab.OfMovie
                                                    : tab.OfEvent;
        // For "seasons" on a movie the index is -1, so TabIndex stays unset and the link still
        // opens the page.
        if (third == tab.Name && index >= 0)
            stop.TabIndex = index;
    }
    return stop;
}

std::optional<DeepLinkStop> StopFor(NavigationPage page, const QStringList& segments) {
    // Exactly two, so video/a/b is rejected, while details pages accept further segments. Empty
    // segments were removed earlier, so a final slash does not count.
    const bool isPair = segments.size() == 2;
    switch (page) {
    case MovieDetailsPage:
    case SeriesDetailsPage:
    case EventDetailsPage:
        return segments.size() < 2 ? std::nullopt : std::optional(DetailsStop(page, segments));
    case VideoPage:
        return isPair ? std::optional(DeepLinkStop{.Page = page, .Id = segments[1]}) : std::nullopt;
    case BrandCollectionPage:
    case CollectionPage:
        if (!isPair)
            return {};
        return DeepLinkStop{.Page = page, .ContentClass = segments[0], .Slug = segments[1]};
    case SportLeagueCollectionPage:
        if (!isPair)
            return {};
        return DeepLinkStop{.Page = page, .Id = segments[1], .ContentClass = segments[0]};
    case QuillonPlusContentTypeLandingPage:
        // The id is optional here: "movies" alone is valid and leaves it empty.
        return DeepLinkStop{.Page = page, .Id = segments.value(1), .ContentClass = segments[0]};
    default: return DeepLinkStop{.Page = page};
    }
}

// A link puts Home behind all other pages.
bool IsTopLevel(NavigationPage page) {
    constexpr NavigationPage All[]{
        SearchPage,
        HomePage,
        WatchlistPage,
        OriginalsPage,
        QuillonPlusContentTypeLandingPage,
        ProfileSelectionPage
    };
    return std::ranges::find(All, page) != std::end(All);
}
} // namespace

std::optional<DeepLinkInfo> ParseDeepLink(const QUrl& uri, Config::AppIdentity identity) {
    // The first word of a link is the host of its address. For
    // series_details/harbour-lights/extras after the scheme, the host is series_details and the
    // path holds the rest, which gives three segments.
    const QStringList segments = (uri.host() + uri.path()).split('/', Qt::SkipEmptyParts);
    const bool isQuillonPlus = identity == Config::AppIdentity::QuillonPlus;
    // A keyword with unsuitable segments yields no stop, and the search then ends with nothing. An
    // empty address matches no keyword, because value(0) is then an empty string.
    for (const LinkKeyword& keyword : Keywords)
        if (segments.value(0) == keyword.Text &&
            (isQuillonPlus ? keyword.IsForQuillonPlus : keyword.IsForOthers))
            if (auto stop = StopFor(keyword.Page, segments))
                return DeepLinkInfo{uri, std::move(*stop)};
    return {};
}

DeepLinkService::DeepLinkService(
    Ref<IDeepLinkHost> host,
    Ref<IContentService> contentService,
    Ref<Config::ContentConfiguration> contentConfiguration,
    const Ref<Config::ApplicationSettings>& applicationSettings
)
    : host_(std::move(host)),
      contentService_(std::move(contentService)),
      content_(std::move(contentConfiguration)) {
    // Checks the members, because the first three parameters have been moved from by now.
    REQUIRE(host_, contentService_, content_, applicationSettings);
    identity_ = applicationSettings->Identity;
}

// Only parses: it neither fetches content nor changes the last link.
std::optional<NavigationPage> DeepLinkService::GetDeepLinkPage(const QUrl& uri) const {
    const auto link = ParseDeepLink(uri, identity_);
    return link ? std::optional(link->Target.Page) : std::nullopt;
}

Task<> DeepLinkService::NavigateToDeepLinkAsync(QUrl uri, CancellationToken cancellation) {
    const std::optional<DeepLinkInfo> link = ParseDeepLink(uri, identity_);
    if (!link)
        throw InvalidOrMissingDeepLinkException(
            "args parameter to NavigateToDeepLinkAsync did not contain a valid deep link."
        );
    // Stored before the first wait, so DeepLinkUri already names this link while its content is
    // being fetched.
    last_ = link;
    const DeepLinkStop& target = link->Target;
    if (target.Page == VideoPage)
        co_await ShowVideo(target, cancellation);
    else if (target.Page == BrandCollectionPage)
        co_await ShowBrand(target, cancellation);
    else if (IsTopLevel(target.Page))
        host_->Show({target});
    else
        host_->Show({{.Page = HomePage}, target});
    DeepLinkNavigated.Raise(DeepLinkInfo(*link));
}

// ---- Videos: Back leads to the title's details, then home

Task<> DeepLinkService::ShowVideo(DeepLinkStop target, CancellationToken cancellation) {
    // Holds its own copies of the target, the token and the content service, so it does not depend
    // on this object.
    const auto read = [=, content = contentService_] {
        return content->GetKavoVideoAsync(target.Id, cancellation);
    };
    const Ref<KavoVideo> video = co_await Persist(5s, read, cancellation);
    if (!video)
        throw QuendaMediaUnavailableException();
    // The video's own series comes first, then that of its parent.
    const QString series =
        video->EncodedSeriesId.isEmpty() ? video->ParentEncodedSeriesId() : video->EncodedSeriesId;
    const QString family = video->EncodedFamilyId();
    // Awaited before Show, so this step is over when the video page opens.
    co_await PreferImax(video, cancellation);
    // A series beats a family. With neither, the stop carries the video itself and the page is
    // chosen from it later.
    DeepLinkStop details{.Title = video};
    if (!series.isEmpty())
        details = {.Page = SeriesDetailsPage, .Id = series};
    else if (!family.isEmpty())
        details = {.Page = MovieDetailsPage, .Id = family};
    host_->Show({{.Page = HomePage}, details, target});
}

// A user who opens a film in its larger format for the first time wants to see it so.
Task<> DeepLinkService::PreferImax(Ref<KavoVideo> video, CancellationToken cancellation) {
    const QString family = video->EncodedFamilyId();
    // The family id is needed to look up what the user has watched, so without it there is nothing
    // to decide.
    if (!video->HasImaxVersion() || !content_->IsImaxEnabled() || family.isEmpty())
        co_return;
    // Captures nothing and takes all it needs as parameters: these are copied into the coroutine's
    // frame, while captures would be lost with the lambda object. The self reference keeps the
    // service alive across the waits.
    const auto prefer = [](Ref<DeepLinkService> self, QString family, CancellationToken token) -> Task<> {
        if ((co_await self->host_->GetActiveProfileAsync(token)).PrefersImaxVersion)
            co_return;
        const auto seen = co_await self->contentService_->GetPersonalizedProgramBundleAsync(family, token);
        // Without user metadata on the resume point the film counts as not yet started, and only
        // then is the preference set.
        if (!MemberOf(seen, &PersonalizedProgramBundle::Resume, &Bookmark::UserMetadata))
            co_await self->host_->PreferImaxVersionAsync(token);
    };
    co_await Try(prefer(Ref(this), family, cancellation), "Failed to set IMAX preference on deep link");
}

// ---- Brands

Task<> DeepLinkService::ShowBrand(DeepLinkStop brand, CancellationToken cancellation) {
    // The profile is read first, so that kids mode turns a brand away before any content is
    // requested.
    const DeepLinkProfile profile = co_await host_->GetActiveProfileAsync(cancellation);
    if (profile.IsKidsModeEnabled)
        throw BrandContentNotFoundException();
    const auto find = [=, this] { return FindBrand(brand, profile.IsEligibleForLumra, cancellation); };
    const auto found = co_await Settle(Persist(5s, find, cancellation));
    // Cancellation, fatal and transient failures keep their own type, so callers can tell them
    // from a brand that does not exist. The rest become BrandContentNotFoundException with the
    // failure as its cause.
    if (found.Failure.IsFatalOrCanceled() || IsTransient(found.Failure))
        found.Failure.Throw();
    if (found.Failure)
        throw BrandContentNotFoundException(found.Failure);
    // Kept in the stop, so the brand page can take its splash and logo from it.
    brand.Collection = co_await found.Work;
    host_->Show({{.Page = HomePage}, brand});
}

Task<Ref<CollectionBySlug>> DeepLinkService::FindBrand(
    DeepLinkStop brand, bool isEligibleForLumra, CancellationToken cancellation
) {
    // This one slug, in any letter case, needs an eligible profile, which is checked before the
    // request is made.
    if (brand.Slug.compare(u"lumra", Qt::CaseInsensitive) == 0 && !isEligibleForLumra)
        throw BrandContentNotFoundException();
    const auto page =
        co_await contentService_->GetCollectionBySlugAsync(brand.Slug, brand.ContentClass, {}, cancellation);
    if (!page)
        throw BrandContentNotFoundException();
    co_return page;
}

} // namespace Pryx::Logic
