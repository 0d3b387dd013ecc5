/*
 * Answers the client's content queries: pages and sets, bundles for titles, watch progress, what
 * comes next, search and the watchlist. AddContent turns each row of Queries into a route; on a
 * request the route makes a Viewer, runs the row's function and wraps its JSON as "data", in
 * German if the client asks for it. The functions read the shared Catalogue and write their
 * answers in English. What belongs to a person sits in the viewer's Profile, which may be absent;
 * the bookmark and watchlist functions change it. An id that leads nowhere mostly ends in a
 * Refusal, which is thrown.
 */
#include "LocalService/Accounts/People.h"
#include "LocalService/Media/Films.h"
#include "Module.h"
#include "Pages.h"
#include "Pictures.h"
#include "States.h"

namespace LocalService {

namespace {
using Answering = Json (*)(const Viewer& viewer, const Request& request);

// A query of the catalogue, with the variables that the client fills into its address.
struct Query {
    // Name makes both the endpoint and the path, Variables are parted by single spaces, and Run
    // also settles the HTTP method in MethodOf.
    const char* Name;
    const char* Variables;
    Answering Run;
};

// Throws a 404 instead of returning nothing, so callers can use the item at once.
Item ItemNamed(const Request& request, const char* variable) {
    if (const std::optional<Item> item = Catalogue::Get().Find(request.Needed(variable)))
        return *item;
    throw Refusal(404, "content.not-found", request.Value(variable));
}

// Only the part before the first dot counts, so the id of a season or an episode leads to its
// series as well. A film is refused like an unknown id.
Ref<Title> SeriesNamed(const Request& request, const char* variable) {
    const Ref<Title> title = Catalogue::Get().FindTitle(request.Needed(variable).section('.', 0, 0));
    if (!title || !title->IsSeries())
        throw Refusal(404, "content.not-found", request.Value(variable));
    return title;
}

// Pages count from 1; a missing, malformed or negative number means the first.
int PageNumber(const Request& request) {
    return std::max(1, request.Value("page").toInt());
}

// A wish for 250 gives 100; none, zero or a negative one gives 15.
int PageSize(const Request& request) {
    constexpr int Usual = 15;
    constexpr int Most = 100;
    const int wanted = request.Value("pageSize").toInt();
    return wanted > 0 ? std::min(wanted, Most) : Usual;
}

// Cuts one page out of the items and puts the viewer's bookmark on each. Page 2 of size 15 takes
// the indexes 15 to 29, and a page past the end is empty. The meta counts all the items, not just
// those of the page.
Json Assets(
    const Viewer& viewer, const std::vector<Item>& items, const Request& request, Json* meta = nullptr
) {
    const int first = (PageNumber(request) - 1) * PageSize(request);
    Json assets = Json::Array();
    for (int i = first; i < int(items.size()) && i < first + PageSize(request); ++i)
        assets.Add(WithBookmark(viewer, ListedAssetOf(viewer.Server, items[i]), items[i].Id()));
    if (meta)
        *meta = PageOf(int(items.size()), PageNumber(request), PageSize(request));
    return assets;
}

// The filter runs after the 20 likest are taken, so a restricted viewer may get fewer. The count
// in meta is of those that are left.
Json Related(const Viewer& viewer, const Title& title) {
    Json items = Json::Array();
    for (const auto& like : Catalogue::Get().Like(title, 20))
        if (viewer.MayWatch(*like))
            items.Add(ListedAssetOf(viewer.Server, Item{like}));
    return Fields({{"meta", PageOf(int(items.Members().size()), 1, 20)}, {"items", items}});
}

Json Extras(const Viewer& viewer, const Ref<Title>& title, const Request& request) {
    Json meta;
    // Has to run before the answer is put together, since it fills in meta.
    const Json videos = Assets(viewer, Catalogue::Get().Extras(title), request, &meta);
    return Fields({{"meta", meta}, {"videos", videos}});
}

// Without a profile nothing is saved.
bool IsSaved(const Viewer& viewer, const QString& id) {
    return viewer.Profile && Contains(viewer.Profile->Watchlist, id);
}

Json Labels(const Viewer& viewer, const QString& id) {
    return Fields({{"watchlistLabel", Fields({{"onWatchlist", IsSaved(viewer, id)}})}});
}

// Needs a viewer with a profile, because the bookmark is shown under the profile's id.
Json BookmarkIn(const Viewer& viewer, const Bookmark& bookmark) {
    return Fields({{"contentId", bookmark.ContentId}, {"userMeta", bookmark.Shown(viewer.Profile->Id)}});
}

Json Collection(const Viewer& viewer, const Request& request) {
    const QString slug = request.Value("slug");
    // The slug goes first, and the group id is asked for only when there is none, so one function
    // serves both kinds of query.
    return Fields(
        {{"Collection", CollectionOf(viewer, slug.isEmpty() ? request.Needed("collectionGroupId") : slug)}}
    );
}

// A set stands under the name of its type, and is not found under another type.
Json SetAnswer(const Viewer& viewer, const QString& id, const QString& askedType, int page, int pageSize) {
    const QString type = TypeOfSet(id);
    // A client that names no type takes the set as it is, and case makes no difference. StartedSet
    // always names its type, so it refuses the id of any other kind of set.
    if (!askedType.isEmpty() && askedType.compare(type, Qt::CaseInsensitive) != 0)
        throw Refusal(404, "set.not-found", id);
    Json answer = Json::Object();
    answer.Add(type, SetOf(viewer, id, page, pageSize));
    return answer;
}

Json Set(const Viewer& viewer, const Request& request) {
    return SetAnswer(
        viewer, request.Needed("setId"), request.Value("setType"), PageNumber(request), PageSize(request)
    );
}

Json Video(const Viewer& viewer, const Request& request) {
    const Item item = ItemNamed(request, "contentId");
    return Fields(
        {{"KavoVideo", Fields({{"video", WithBookmark(viewer, AssetOf(viewer.Server, item), item.Id())}})}}
    );
}

// A link may lead to what the profile's lists leave out.
Json WithRights(const Viewer& viewer, const Item& item) {
    // Such a title is sent in full with pconBlocked set, not refused, so the client can say why it
    // does not play.
    const Json rights = Fields({{"mediaRights", Fields({{"pconBlocked", !viewer.MayWatch(*item.Title)}})}});
    return Merged(AssetOf(viewer.Server, item), rights);
}

Json VideoBundle(const Viewer& viewer, const Request& request) {
    // Looked up before ItemNamed, which would answer an unknown id with a 404 where an empty
    // bundle is wanted.
    if (!Catalogue::Get().Find(request.Needed("encodedFamilyId"))) // it has gone
        return Fields({{"KavoVideoBundle", Json::Object()}});
    const Item item = ItemNamed(request, "encodedFamilyId");
    return Fields({
        {"KavoVideoBundle",
         Fields({
             {"video", WithBookmark(viewer, WithRights(viewer, item), item.Id())},
             {"related", Related(viewer, *item.Title)},
             {"extras", Extras(viewer, item.Title, request)},
             {"promoLabels", PromoLabelsOf(*item.Title)},
         })},
    });
}

// Only an event itself has airings, not its extras: the usual one and then a Spanish one, whose id
// ends in -es. Airing and ProgramBundle take the first as the main one, so the order matters.
Json AiringsOf(const Viewer& viewer, const Item& item) {
    Json airings = Json::Array();
    if (item.Title->Kind != TitleKind::Event || item.IsExtra())
        return airings;
    const Json usual = airings.Add(AiringOf(viewer.Server, item));
    airings.Add(
        Merged(usual, Fields({{"airingId", usual[u"airingId"].ToText() + "-es"}, {"targetLanguage", "es"}}))
    );
    return airings;
}

Json Airing(const Viewer& viewer, const Request& request) {
    const Json airings = AiringsOf(viewer, ItemNamed(request, "kavoContentId"));
    // The item exists but has no airing, as with any film or series; the answer is the same 404 as
    // for an unknown id.
    if (airings.Members().empty())
        throw Refusal(404, "content.not-found", "It is not on the air.");
    return Fields({{"airing", Fields({{"airing", airings.Members()[0]}})}});
}

Json LiveNow(const Viewer& viewer, const Request&) {
    // An object keyed by title id, with the usual airing alone for each event.
    Json airings = Json::Object();
    for (const auto& title : Catalogue::Get().Titles())
        if (title->Kind == TitleKind::Event)
            airings.Add(title->Id, AiringOf(viewer.Server, Item{title}));
    return Fields({{"airings", Fields({{"airing", airings}})}});
}

Json ProgramBundle(const Viewer& viewer, const Request& request) {
    const Item item = ItemNamed(request, "encodedFamilyId");
    const Json asset = AssetOf(viewer.Server, item);
    const Json airings = AiringsOf(viewer, item);
    // The asset is in videos in any case; the single video below tells whether it can be played on
    // demand.
    Json bundle = Fields({{"videos", Items(std::vector<Json>{asset})}, {"airings", airings}});
    if (StateOf(*item.Title)[u"airing"].IsNull()) // else it is not on demand yet
        bundle.Add("video", asset);
    // Left out when there are no airings, so the client must expect a bundle without it.
    if (!airings.Members().empty())
        bundle.Add("airing", airings.Members()[0]);
    return Fields({{"KavoProgramBundle", bundle}});
}

Json SeriesBundle(const Viewer& viewer, const Request& request) {
    // An unknown id gives an empty bundle, while a known one that is not a series still gets the
    // 404 of SeriesNamed.
    if (!Catalogue::Get().Find(request.Needed("encodedSeriesId")))
        return Fields({{"KavoSeriesBundle", Json::Object()}});
    const Ref<Title> series = SeriesNamed(request, "encodedSeriesId");
    Json seasons = Json::Array();
    // The state of a series can hide its seasons. The answer then has an empty list and a count of
    // 0, though the catalogue knows the episodes.
    const int count = StateOf(*series)[u"hasNoSeasons"].ToBool() ? 0 : int(series->Episodes.size());
    for (int season = 1; season <= count; ++season)
        seasons.Add(SeasonOf(series, season));
    return Fields({
        {"KavoSeriesBundle",
         Fields({
             {"series", WithRights(viewer, Item{series})},
             {"seasons", Fields({{"meta", PageOf(count, 1, count)}, {"seasons", seasons}})},
             {"related", Related(viewer, *series)},
             {"extras", Extras(viewer, series, request)},
             {"promoLabels", PromoLabelsOf(*series)},
         })},
    });
}

Json Episodes(const Viewer& viewer, const Request& request) {
    const Ref<Title> series = SeriesNamed(request, "seasonId");
    // Takes what follows ".s", so the-varn-ferry.s2 gives 2. An id without a season gives 0, for
    // which the catalogue has no episodes, and the list comes out empty.
    const int season = request.Value("seasonId").section(".s", 1).toInt();
    Json meta;
    const Json videos = Assets(viewer, Catalogue::Get().Episodes(series, season), request, &meta);
    return Fields({{"KavoEpisodes", Fields({{"meta", meta}, {"videos", videos}})}});
}

Json ExtrasOfFamily(const Viewer& viewer, const Request& request) {
    // Extras belong to the title, so the id of an episode brings those of its whole series.
    return Fields({{"KavoExtras", Extras(viewer, ItemNamed(request, "encodedFamilyId").Title, request)}});
}

Json RelatedToSeries(const Viewer& viewer, const Request& request) {
    return Fields({{"RelatedItems", Related(viewer, *SeriesNamed(request, "encodedSeriesId"))}});
}

Json RelatedToVideo(const Viewer& viewer, const Request& request) {
    return Fields({{"RelatedItems", Related(viewer, *ItemNamed(request, "encodedFamilyId").Title)}});
}

// What the client says that it watched last may be newer than what the service has heard of.
void TakeLastBookmark(const Viewer& viewer, const Request& request) {
    // The plain queries share their functions with the WithBookmark ones; an empty playhead tells
    // them apart and leaves the profile as it was.
    if (!viewer.Profile || request.Value("playhead").isEmpty())
        return;
    if (const std::optional<Item> item = Catalogue::Get().Find(request.Value("contentId")))
        viewer.Profile->Remember(
            item->Id(),
            FromSeconds(request.Value("playhead").toDouble()),
            FilmFor(item->Id()).Length,
            FilmFor(item->Id()).Credits,
            TimeOf(request.Value("occurredOn"))
        );
}

Json StartedSet(const Viewer& viewer, const Request& request) {
    TakeLastBookmark(viewer, request);
    // One page of 30, whatever the request says about paging.
    return SetAnswer(viewer, request.Needed("setId"), "ContinueWatchingSet", 1, 30);
}

Json StartedVideo(const Viewer& viewer, const Request& request) {
    TakeLastBookmark(viewer, request);
    const QString id = request.Needed("encodedFamilyId");
    Json bundle = Fields({{"labels", Labels(viewer, id)}});
    // Something watched to its end is not offered for resuming, but the labels are sent all the
    // same.
    if (const Ref<Bookmark> bookmark = viewer.BookmarkOf(id); bookmark && !bookmark->IsFinished())
        bundle.Add("resume", BookmarkIn(viewer, *bookmark));
    return Fields({{"ContinueWatchingVideo", bundle}});
}

// The episode to go on with: the one begun last, else the one after it. None before the first.
std::optional<Item> NextEpisode(const Viewer& viewer, const Title& series) {
    const Ref<Bookmark> latest = viewer.LatestOf(series.Id);
    if (!latest)
        return {};
    // The bookmark must name an item of the catalogue, as a finished one is handed on to After.
    // With s1.e8 of 8 finished the answer is s2.e1; with the last episode finished there is none.
    const std::optional<Item> episode = Catalogue::Get().Find(latest->ContentId);
    return latest->IsFinished() ? Catalogue::Get().After(*episode) : episode;
}

Json StartedSeries(const Viewer& viewer, const Request& request) {
    TakeLastBookmark(viewer, request);
    const Ref<Title> series = SeriesNamed(request, "encodedSeriesId");
    Json progress = Json::Array();
    // A viewer without a profile gets an empty list, not a refusal.
    for (const auto& bookmark : viewer.Profile ? viewer.Profile->Bookmarks : List<Ref<Bookmark>>())
        if (bookmark->ContentId.startsWith(series->Id + ".s"))
            progress.Add(BookmarkIn(viewer, *viewer.BookmarkOf(bookmark->ContentId)));
    const std::optional<Item> next = NextEpisode(viewer, *series);
    Json bundle = Fields({{"episodesWithProgress", progress}, {"labels", Labels(viewer, series->Id)}});
    // Missing when nothing has been begun and when the last episode is finished.
    if (next)
        bundle.Add("resume", WithBookmark(viewer, AssetOf(viewer.Server, *next), next->Id()));
    return Fields({{"ContinueWatchingSeries", bundle}});
}

Json StartedSeason(const Viewer& viewer, const Request& request) {
    TakeLastBookmark(viewer, request);
    Json bookmarks = Json::Object();
    for (const auto& begun : viewer.Profile ? viewer.Profile->Bookmarks : List<Ref<Bookmark>>()) {
        // With the closing dot, season s1 does not take in the episodes of s10.
        if (!begun->ContentId.startsWith(request.Needed("seasonId") + '.'))
            continue;
        const Ref<Bookmark> bookmark = viewer.BookmarkOf(begun->ContentId);
        // Keyed by content id. The lengths are whole seconds with the fraction cut off, but
        // occurredOn is in milliseconds since 1970.
        bookmarks.Add(
            bookmark->ContentId,
            Fields({
                {"contentId", bookmark->ContentId},
                {"playheadInSeconds", qint64(ToSeconds(bookmark->Position))},
                {"runtimeInSeconds", qint64(ToSeconds(bookmark->Runtime))},
                {"consideredCompleteMediaInSeconds", qint64(ToSeconds(bookmark->Credits))},
                {"occurredOn", qint64(ToSeconds(bookmark->Occurred.SinceUnix()) * 1000)},
            })
        );
    }
    return Fields({{"ContinueWatchingSeason", Fields({{"bookmarks", bookmarks}})}});
}

// After an extra its own title, else one like it that the viewer has not begun.
std::optional<Item> Recommended(const Viewer& viewer, const Item& item) {
    // A series starts with its first episode, since the series itself is not something to play.
    const auto beginningOf = [](const Ref<Title>& title) {
        return title->IsSeries() ? Item{title, 1, 1} : Item{title};
    };
    // After a trailer the viewer goes on where they stopped in that title, or starts it. If the
    // title is not out yet, the search for one like it follows instead.
    if (item.IsExtra() && IsOut(*item.Title))
        return NextEpisode(viewer, *item.Title).value_or(beginningOf(item.Title));
    // The likest that passes all three tests wins: allowed for this viewer, already out, and not
    // begun.
    for (const auto& like : Catalogue::Get().Like(*item.Title, 40))
        if (viewer.MayWatch(*like) && IsOut(*like) && !viewer.LatestOf(like->Id))
            return beginningOf(like);
    return {};
}

Json UpNext(const Viewer& viewer, const Request& request) {
    const Item item = ItemNamed(request, "contentId");
    std::optional<Item> next = Catalogue::Get().After(item);
    // Settled before the recommendation fills next, as afterwards the two cases could not be told
    // apart.
    const char* type = next ? "sequential" : "recommendation";
    if (!next)
        next = Recommended(viewer, item);
    // The last resort: without a next episode or a recommendation the client is told to stop.
    if (!next)
        return Fields({{"UpNext", Fields({{"upNextType", "stop"}})}});
    const Json asset = AssetOf(viewer.Server, *next);
    return Fields({
        {"UpNext",
         Fields({
             {"upNextType", type},
             {"itemFrom", Fields({{"programType", AssetOf(viewer.Server, item)[u"programType"]}})},
             {"itemTo", Fields({{"programType", asset[u"programType"]}})},
             {"items", Items(std::vector<Json>{asset})},
             {"meta", PageOf(1, 1, 1)},
         })},
    });
}

Json Avatars(const Viewer& viewer, const Request& request) {
    Json avatars = Json::Array();
    // Empty parts are skipped, so a stray comma adds no avatar. All of them come on one page.
    for (const QString& id : request.Value("avatarIds").split(',', Qt::SkipEmptyParts))
        avatars.Add(AvatarAsset(viewer.Server, id));
    const int count = int(avatars.Members().size());
    return Fields({{"Avatars", Fields({{"meta", PageOf(count, 1, count)}, {"avatars", avatars}})}});
}

Json SiteSearch(const Viewer& viewer, const Request& request) {
    std::vector<Item> found;
    const bool isGerman = request.Value("appLanguage").startsWith("de");
    for (const auto& title : Catalogue::Get().Search(request.Value("query"), isGerman))
        if (viewer.MayWatch(*title))
            found.push_back({title});
    Json meta;
    const Json hits = Assets(viewer, found, request, &meta);
    return Fields({{"Search", Fields({{"resultType", "real"}, {"meta", meta}, {"hits", hits}})}});
}

// Changing a watchlist needs a profile, where merely reading one takes its absence for an empty
// list.
Profile& OwnProfile(const Viewer& viewer) {
    if (!viewer.Profile)
        throw Refusal(404, "account.profile.not.found");
    return *viewer.Profile;
}

// Brings any id down to that of its title, so the-varn-ferry.s1.e3 saves the-varn-ferry. The
// watchlist thus holds titles alone, and saving two episodes of a series makes one entry.
QString TitleId(const QString& contentId) {
    const std::optional<Item> item = Catalogue::Get().Find(contentId);
    if (!item)
        throw Refusal(400, "content.not-found", contentId);
    return item->Title->Id;
}

// Two pairs of queries end here: one names contentId, the other refId.
QString SavedId(const Request& request) {
    return TitleId(
        request.Value("contentId").isEmpty() ? request.Needed("refId") : request.Value("contentId")
    );
}

void Add(const Viewer& viewer, const QString& id) {
    List<QString>& list = OwnProfile(viewer).Watchlist;
    const bool isNew = !IsSaved(viewer, id);
    // Saving a title again neither moves it to the front nor marks the state as changed.
    if (isNew) {
        std::vector<QString> newestFirst{id};
        newestFirst.insert(newestFirst.end(), list.begin(), list.end());
        list = List<QString>(newestFirst);
        viewer.Server.State.Changed();
    }
}

Json Save(const Viewer& viewer, const Request& request) {
    // Reports one success even if the title was saved before, since it is on the list either way.
    Add(viewer, SavedId(request));
    return Fields(
        {{"AddToWatchlist", Fields({{"meta", Fields({{"additionsAttempted", 1}, {"additionsSucceeded", 1}})}})
        }}
    );
}

bool Remove(const Viewer& viewer, const QString& id) {
    List<QString>& list = OwnProfile(viewer).Watchlist;
    const auto found = std::ranges::find(list, id);
    // Kept before the removal, after which the iterator must not be used.
    const bool isThere = found != list.end();
    if (isThere) {
        list.RemoveAt(found - list.begin());
        viewer.Server.State.Changed();
    }
    return isThere;
}

Json Unsave(const Viewer& viewer, const Request& request) {
    const bool isThere = Remove(viewer, SavedId(request));
    // Unlike saving, removing what is not on the list counts as 0 successes, though it is no
    // error.
    const Json counts = Fields({{"deletionsAttempted", 1}, {"deletionsSucceeded", int(isThere)}});
    return Fields({{"DeleteFromWatchlist", Fields({{"meta", counts}})}});
}

// Several names may share one function, which then goes by the variables that arrive filled. A new
// row needs no other registration, unless it changes something: then MethodOf must know its
// function.
constexpr Query Queries[] = {
    {"getCollection", "slug contentClass collectionSubType", Collection},
    {"getCollectionByGroupId", "collectionGroupId collectionSubType", Collection},
    {"getCompleteStandardCollection", "slug contentClass", Collection},
    {"getCompleteCollectionByGroupId", "collectionGroupId", Collection},
    {"getSet", "setId setType page pageSize", Set},
    {"getKavoVideo", "contentId", Video},
    {"getKavoVideoBundle", "encodedFamilyId", VideoBundle},
    {"getKavoProgramBundle", "encodedFamilyId", ProgramBundle},
    {"getAiring", "kavoContentId", Airing},
    {"getLiveNow", "page", LiveNow},
    {"getKavoSeriesBundle", "encodedSeriesId", SeriesBundle},
    {"getKavoEpisodes", "seasonId page pageSize", Episodes},
    {"getKavoExtras", "encodedFamilyId page pageSize", ExtrasOfFamily},
    {"getRelatedItemsForSeries", "encodedSeriesId", RelatedToSeries},
    {"getRelatedItemsForVideo", "encodedFamilyId", RelatedToVideo},
    {"getCWSet", "setId", StartedSet},
    {"getCWSetWithBookmark", "setId contentId mediaId playhead occurredOn", StartedSet},
    {"getCWVideo", "encodedFamilyId", StartedVideo},
    {"getCWVideoWithBookmark", "encodedFamilyId contentId mediaId playhead occurredOn", StartedVideo},
    {"getCWSeries", "encodedSeriesId", StartedSeries},
    {"getCWSeriesWithBookmark", "encodedSeriesId contentId mediaId playhead occurredOn", StartedSeries},
    {"getCWSeason", "seasonId", StartedSeason},
    {"getCWSeasonWithBookmark", "seasonId contentId mediaId playhead occurredOn", StartedSeason},
    {"getUpNext", "contentId", UpNext},
    {"getAvatars", "avatarIds", Avatars},
    {"getSiteSearch", "query partner queryType page pageSize", SiteSearch},
    {"addToWatchlist", "contentId", Save},
    {"putItemInWatchlist", "refIdType refId", Save},
    {"deleteFromWatchlist", "contentId", Unsave},
    {"deleteItemFromWatchlist", "refIdType refId", Unsave},
};
constexpr const char* CommonVariables =
    "apiVersion region kidsModeEnabled liveAndUnratedEnabled impliedMaturityRating appLanguage";

QByteArray MethodOf(const Query& query) {
    // Goes by the function, not by the name, so both ways of saving are PUT, both ways of removing
    // are DELETE, and the rest is GET.
    return query.Run == Save ? "PUT" : query.Run == Unsave ? "DELETE" : "GET";
}

QString AddressOf(const Query& query) {
    QStringList variables;
    // Each variable becomes a placeholder of the same name, so the address of getAiring begins
    // /content/getAiring?kavoContentId={kavoContentId}&apiVersion={apiVersion}.
    for (const QString& name : QString("%1 %2").arg(query.Variables, CommonVariables).split(' '))
        variables += name + "={" + name + '}';
    return QString("/content/%1?%2").arg(query.Name, variables.join('&'));
}

Viewer ViewerOf(const Server& server, const Request& request) {
    Viewer viewer = ViewerOf(server, *request.Caller);
    // The request can switch the children's mode on but not off: a viewer who is a child already
    // stays one when kidsModeEnabled is false or missing.
    viewer.IsChild |= request.Value("kidsModeEnabled") == "true";
    return viewer;
}

Json Suggestions(const QString& prefix, const Viewer* viewer = nullptr) {
    Json suggestions = Json::Array();
    // Stops adding at eight, counting only titles that pass, so barred ones do not use up places.
    // Without a viewer none are barred, and an empty prefix suggests nothing.
    for (const auto& title : Catalogue::Get().Search(prefix))
        if (suggestions.Members().size() < 8 && (!viewer || viewer->MayWatch(*title)))
            suggestions.Add(Fields({{"suggestionTerm", title->Name}, {"suggestionType", "title"}}));
    return suggestions;
}

// What a language leaves out is in English.
Json Dictionaries(const Json& wanted, const QString& language) {
    const Json& texts = ReadData("dictionaries.json");
    // Only the language counts, not the region: de-AT reads the texts under de.
    const Json& translated = texts[language.section('-', 0, 0)];
    Json dictionaries = Json::Array();
    for (const Json& dictionary : wanted.Members()) {
        const QString key = dictionary[u"resourceKey"].ToText();
        dictionaries.Add(Fields({
            {"resourceKey", key},
            {"version", dictionary[u"version"]},
            {"entries_json", translated[key].IsNull() ? texts[key] : Merged(texts[key], translated[key])},
        }));
    }
    return dictionaries;
}

Json ChangeWatchlist(const Viewer& viewer, const QString& id, const Json& contentIds) {
    if (id == "core/clearWatchlist")
        for (const QString& saved : List<QString>(OwnProfile(viewer).Watchlist))
            Remove(viewer, saved);
    for (const Json& contentId : contentIds.Members())
        if (id == "core/addToWatchlist")
            Add(viewer, TitleId(contentId.ToText()));
        else
            Remove(viewer, TitleId(contentId.ToText()));
    // Answers with the whole list as it stands after the change, so the client need not ask again.
    return Fields(
        {{"watchlist",
          Items(QStringList(OwnProfile(viewer).Watchlist.begin(), OwnProfile(viewer).Watchlist.end()))}}
    );
}

// Titles keep their names.
Json InGerman(const Json& answer) {
    // A value without members is either the address of a page's picture, which gets ~de at its
    // end, or stays as it is.
    if (answer.Members().empty())
        return IsPictureOfPage(answer.ToText()) ? Json(answer.ToText() + "~de") : answer;
    const Json* text = answer.Find(u"content");
    // A text is translated as a whole, with its language changed to match. If no German is known,
    // it falls through and is copied member by member.
    if (const QString german = text ? GermanFor(text->ToText()) : QString(); !german.isNull())
        return Merged(answer, Fields({{"language", "de"}, {"content", german}}));
    // Rebuilds the same kind of container around its translated members, with their names and
    // their order kept.
    Json translated = answer.GetKind() == Json::Kind::Array ? Json::Array() : Json::Object();
    for (const Json& member : answer.Members())
        translated.Add(member.Name, InGerman(member));
    return translated;
}

// Documents that are stored with the service and called by their id.
Json RunStored(const Viewer& viewer, const Request& request) {
    // The id in the body decides what runs, not the address, so the three stored routes are
    // interchangeable. An id that fits none of the cases is refused with a 400.
    const Json content = request.Content();
    const QString id = TextAt(content, "id");
    if (id == "core/suggest")
        return Fields({{"suggestions", Suggestions(At(content, "variables.prefix").ToText(), &viewer)}});
    if (id == "core/Dictionaries")
        return Fields(
            {{"Dictionaries",
              Dictionaries(
                  At(content, "variables.dictionary"), At(content, "variables.preferredLanguage").ToText()
              )}}
        );
    // Covers adding, removing and clearing, which ChangeWatchlist tells apart by the full id.
    if (id.endsWith("Watchlist"))
        return ChangeWatchlist(viewer, id, At(content, "variables.contentIds"));
    throw Refusal(400, "query.unknown", id);
}
} // namespace

void AddContent(Server& server) {
    // The handler keeps its own copy of the row but only a reference to the server, which
    // therefore has to outlive its routes.
    for (const Query& query : Queries)
        server.Routes.Add(
            {.Endpoint = QString("content/") + query.Name,
             .Method = MethodOf(query),
             .Path = AddressOf(query),
             .Who = Caller::Device},
            [&server, query](const Request& request) {
                const Json data = query.Run(ViewerOf(server, request), request);
                // Translated here once, over the finished answer, so the functions in Queries need
                // not care about the language, apart from the search, which must match German
                // words.
                const bool isGerman = request.Value("appLanguage").startsWith("de");
                return Answer(Fields({{"data", isGerman ? InGerman(data) : data}}));
            }
        );
    for (const char* name : {"autoSuggestPersisted", "searchPersisted", "watchlistPersisted"})
        server.Routes.Add(
            {.Endpoint = QString("content/") + name,
             .Method = "POST",
             .Path = QString("/content/stored/") + name,
             .Who = Caller::Device},
            [&server](const Request& request) {
                // Not passed through InGerman: the dictionaries pick their language by a variable
                // of their own.
                return Answer(Fields({{"data", RunStored(ViewerOf(server, request), request)}}));
            }
        );
    server.Routes.Add(
        {.Endpoint = "content/searchSuggestions",
         .Method = "GET",
         .Path = "/content/suggestions/{dictionary}/{query}"},
        [](const Request& request) {
            const Json suggestions = Suggestions(request.Parts["query"]);
            Json terms = Json::Array();
            // The client of this route gets bare terms, without the records that core/suggest
            // sends.
            for (const Json& suggestion : suggestions.Members())
                terms.Add(suggestion[u"suggestionTerm"]);
            return Answer(Fields({{"suggestions", terms}}));
        }
    );
}

} // namespace LocalService
