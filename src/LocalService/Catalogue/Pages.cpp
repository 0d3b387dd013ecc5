/*
 * Turns the editorial data of pages.json into pages, rows and sets as one viewer may see them. A
 * page lists rows, a row names a set, and the description of the set decides how its member ids
 * are found; each id then becomes a page tile, an avatar or a title's asset. The viewer, built
 * from the caller's claims, goes through all these steps and brings age limits, bookmarks and
 * watchlist with it. Pages are put together once and kept, while the members of a set are worked
 * out for each request.
 */
#include "Pages.h"

#include "Avatars.h"
#include "Pictures.h"
#include "States.h"

#include <QRandomGenerator>

namespace LocalService {

namespace {
// How many items a row brings along within its page. The set still tells PageOf its full count of
// members.
constexpr int FirstPageSize = 15;

// The rows of a page that only says what it is about. Their sets are called "<page>:<row>".
struct OwnRow {
    const char* Id;
    const char* Title;
    const char* Type;
    const char* Style;
    const char* Kind; // null: all
};
// A page without rows of its own gets these in this order. For the page "genre-drama" the third
// one is the set "genre-drama:films".
constexpr OwnRow OwnRows[] = {
    {"start", "Start here", "ShelfContainer", "featured", "series"},
    {"series", "Series", "ShelfContainer", "editorial", "series"},
    {"films", "Movies", "ShelfContainer", "editorial", "film"},
    {"short", "Short films", "ShelfContainer", "editorial", "short"},
    {"all", "Everything", "GridContainer", "editorial", nullptr},
};

// Genres have no page in the data, so one is made for each: the genre named "drama" gets the slug
// "genre-drama" and a pick that asks for this genre alone. Brands go first, and because FindPage
// takes the first match, a brand wins over a page with the same slug.
std::vector<Json> AllPages() {
    const Json& data = ReadData("pages.json");
    std::vector<Json> pages;
    for (const Json& brand : data[u"brands"].Members())
        pages.push_back(Merged(brand, Fields({{"class", "brand"}})));
    for (const Json& page : data[u"pages"].Members())
        pages.push_back(page);
    for (const Json& genre : data[u"genres"].Members())
        pages.push_back(Fields({
            {"slug", "genre-" + genre.Name},
            {"class", "genre"},
            {"title", genre},
            {"pick", Fields({{"genres", Items(QStringList{genre.Name})}})},
        }));
    return pages;
}

// Built on first use and never changed afterwards, so the references that FindPage hands out stay
// valid.
const std::vector<Json>& Pages() {
    static const std::vector<Json> pages = AllPages();
    return pages;
}

// Gives a reference into the kept list, or refuses with 404; callers need not check the result.
const Json& FindPage(const QString& slug) {
    for (const Json& page : Pages())
        if (page[u"slug"].ToText() == slug)
            return page;
    throw Refusal(404, "collection.not-found", slug);
}

// A missing list sets no condition and lets any text through, while an empty list lets none
// through.
bool Holds(const Json& list, const QString& text) {
    return list.IsNull() ||
        std::ranges::any_of(list.Members(), [&](const Json& member) { return member.ToText() == text; });
}

// All conditions that the pick names must hold, and those it leaves out do not count. One shared
// genre is enough. With kinds "film" and since 2000, a film of 2000 fits, but one of 1999 or a
// series of 2005 does not.
bool Fits(const Title& title, const Json& pick) {
    const QString kind = InfoOf<TitleKind>().Find(int(title.Kind))->Wire;
    const bool hasGenre = pick[u"genres"].IsNull() ||
        std::ranges::any_of(title.Genres, [&](auto& genre) { return Holds(pick[u"genres"], genre); });
    return hasGenre && Holds(pick[u"kinds"], kind) && Holds(pick[u"scenes"], title.Scene) &&
        Holds(pick[u"tones"], title.Tone) && Holds(pick[u"ratings"], title.Rating) &&
        title.Year >= pick[u"since"].ToInteger().value_or(0);
}

// Neighbours look different: each title is the next one whose scene and light none of the last few has.
std::vector<Ref<Title>> Varied(std::vector<Ref<Title>> titles) {
    constexpr std::size_t Neighbours = 4;
    // The first title stays where it is. Place 2 is compared with the two titles before it, and
    // from place 4 on always with the last four.
    for (std::size_t place = 1; place < titles.size(); ++place) {
        const auto next = titles.begin() + place;
        const auto last = next - std::min(place, Neighbours);
        const auto isNew = [&](const Ref<Title>& title) {
            return std::none_of(last, next, [&](const Ref<Title>& shown) {
                return shown->Scene == title->Scene || shown->Tone == title->Tone;
            });
        };
        // The rotation pulls the found title forward and keeps the skipped ones in order: A B C D
        // with D chosen for place 1 becomes A D B C. If no title differs enough, the one already
        // there stays, so none is lost or repeated.
        if (const auto found = std::find_if(next, titles.end(), isNew); found != titles.end())
            std::rotate(next, found, found + 1);
    }
    return titles;
}

// What a set says of itself, and for the own rows of a page what follows from the page.
Json DescriptionOf(const QString& id) {
    // Sets named in the data come first; only an id that is not among them is read as
    // "<page>:<row>".
    if (const Json* known = ReadData("pages.json")[u"sets"].Find(id))
        return *known;
    // "genre-drama:films" splits into the page "genre-drama" and the row "films". An id without a
    // colon has an empty row name, matches no row and is refused.
    const QString slug = id.section(':', 0, 0);
    const auto row =
        std::ranges::find(OwnRows, id.section(':', 1), [](auto& own) { return QString(own.Id); });
    if (row == std::end(OwnRows))
        throw Refusal(404, "set.not-found", id);
    // The row narrows what its page picks: on a genre's page, "films" asks for the genre and the
    // kind "film" together. FindPage refuses here when the row is known but the page is not.
    Json pick = FindPage(slug)[u"pick"];
    if (row->Kind)
        pick = Merged(pick, Fields({{"kinds", Items(QStringList{row->Kind})}}));
    return Fields({{"title", row->Title}, {"pick", pick}, {"count", QString(row->Id) == "hero" ? 1 : 500}});
}

// Decides whether a page is worth listing for this viewer. Only titles that they may watch count,
// so the same page can be listed for one profile and left out for another.
bool HasTitlesFor(const Viewer& viewer, const Json& page) {
    constexpr int Fewest = 3;
    return Fewest <= std::ranges::count_if(Catalogue::Get().Titles(), [&](const Ref<Title>& title) {
               return viewer.MayWatch(*title) && Fits(*title, page[u"pick"]);
           });
}

// Null when it names the title that was watched last, and there is none.
QString TextOfSet(const Viewer& viewer, const Json& set) {
    const QString text = set[u"title"].ToText();
    if (!text.contains("{title}"))
        return text;
    // LatestOf passes over bookmarks whose content the catalogue does not find, so the result of
    // Find can be used here without a check.
    const Ref<Bookmark> latest = viewer.LatestOf();
    return latest ? QString(text).replace("{title}", Catalogue::Get().Find(latest->ContentId)->Title->Name)
                  : QString();
}

QString WithoutArticle(const QString& name) {
    // The space belongs to the pattern: "The Harbour" sorts as "Harbour", but "Theory" keeps all
    // its letters.
    static const QRegularExpression article("^(The|An?) ");
    return QString(name).remove(article);
}

// In an order of the set's own, so that rows do not all begin with the same titles.
std::vector<QString> Pick(const Viewer& viewer, const QString& id, const Json& set) {
    // Order by name means a complete listing, which also takes titles that IsOut turns down.
    // Recommendations instead leave out whatever the viewer has already begun.
    const bool holdsAll = set[u"order"].ToText() == "name";
    const bool isPersonal = set[u"type"].ToText() == "RecommendationSet";
    std::vector<Ref<Title>> titles;
    for (const auto& title : Catalogue::Get().Titles())
        if (viewer.MayWatch(*title) && Fits(*title, set[u"pick"]) && (holdsAll || IsOut(*title)) &&
            !(isPersonal && viewer.LatestOf(title->Id)))
            titles.push_back(title);
    if (holdsAll) {
        std::ranges::sort(titles, {}, [](auto& title) { return WithoutArticle(title->Name); });
    } else {
        // Only recommendations mix the profile's name into the seed, so two profiles get different
        // orders there, while other sets look the same for everyone with the same titles.
        const QString owner = isPersonal && viewer.Profile ? viewer.Profile->Name : QString();
        QRandomGenerator dice(qChecksum((id + owner).toUtf8())); // the same at each start, unlike qHash
        // Shuffles from the back: each place swaps with a random one at or before it. The order
        // can be repeated only as long as the list goes in with the same titles in the same order.
        for (int i = int(titles.size()) - 1; i > 0; --i)
            std::swap(titles[i], titles[dice.bounded(i + 1)]);
        titles = Varied(std::move(titles));
    }
    // The cut comes after sorting or shuffling, so a count of 10 keeps the first ten of the final
    // order, not the first ten of the catalogue.
    const qint64 most = set[u"count"].ToInteger().value_or(500);
    std::vector<QString> ids;
    for (const auto& title : titles)
        if (qint64(ids.size()) < most)
            ids.push_back(title->Id);
    return ids;
}

// The last that was watched comes first; what is finished makes way for the next episode.
std::vector<QString> Started(const Viewer& viewer) {
    std::vector<Ref<Bookmark>> bookmarks;
    if (viewer.Profile)
        bookmarks.assign(viewer.Profile->Bookmarks.begin(), viewer.Profile->Bookmarks.end());
    // Newest first matters for the loop below, which keeps only the first bookmark it meets of
    // each title.
    std::ranges::sort(bookmarks, std::greater(), [](auto& bookmark) { return bookmark->Occurred; });
    std::vector<QString> ids;
    QSet<QString> shown;
    for (const auto& bookmark : bookmarks) {
        std::optional<Item> item = Catalogue::Get().Find(bookmark->ContentId);
        if (!item || item->IsExtra() || shown.contains(item->Title->Id))
            continue;
        // Noted before looking for the next episode: if the newest bookmark is finished and
        // nothing follows, an older one of the same series must not bring it back.
        shown.insert(item->Title->Id);
        if (bookmark->IsFinished())
            item = Catalogue::Get().After(*item);
        if (item)
            ids.push_back(item->Id());
    }
    return ids;
}

std::vector<QString> Texts(const Json& list) {
    std::vector<QString> texts;
    for (const Json& text : list.Members())
        texts.push_back(text.ToText());
    return texts;
}

// Finds the member ids of a set. The special ids are tested first, then the keys of the
// description, and a set with neither is filled by Pick. Ratings are not checked for every kind
// here, the watchlist and fixed lists for example; SetOf does that afterwards.
std::vector<QString> MembersOf(const Viewer& viewer, const QString& id, const Json& set) {
    if (id == "continue")
        return Started(viewer);
    if (id == "watchlist")
        return viewer.Profile
            ? std::vector<QString>(viewer.Profile->Watchlist.begin(), viewer.Profile->Watchlist.end())
            : std::vector<QString>();
    // The data gives the first and the last number, both included: 1 and 3 make three avatars.
    // Both must be whole numbers, since they are read without a check.
    if (const Json* range = set.Find(u"avatars")) {
        std::vector<QString> avatars;
        for (qint64 i = *range->Members()[0].ToInteger(); i <= *range->Members()[1].ToInteger(); ++i)
            avatars.push_back(AvatarId(int(i)));
        return avatars;
    }
    if (id == "because") {
        std::vector<QString> like;
        // The limit of 40 applies before the filter, so the row can be shorter once begun titles
        // and those not out are dropped.
        if (const Ref<Bookmark> latest = viewer.LatestOf())
            for (const auto& title :
                 Catalogue::Get().Like(*Catalogue::Get().Find(latest->ContentId)->Title, 40))
                if (IsOut(*title) && !viewer.LatestOf(title->Id))
                    like.push_back(title->Id);
        return like;
    }
    if (const Json* pageClass = set.Find(u"pages")) {
        std::vector<QString> slugs;
        for (const Json& page : Pages())
            if (page[u"class"].ToText() == pageClass->ToText() && !page.Find(u"unlisted") &&
                HasTitlesFor(viewer, page))
                slugs.push_back("page:" + page[u"slug"].ToText());
        return slugs;
    }
    // The data names series here, and each is represented by its first episode: "name" becomes
    // "name.s1.e1". A series that was begun drops out.
    if (const Json* series = set.Find(u"episodes")) {
        std::vector<QString> first;
        for (const QString& name : Texts(*series))
            if (!viewer.LatestOf(name))
                first.push_back(name + ".s1.e1");
        return first;
    }
    // Children get the list of their own only where the set has one; otherwise they go on to the
    // common list or to Pick.
    if (const Json* forChildren = viewer.IsChild ? set.Find(u"titlesForChildren") : nullptr)
        return Texts(*forChildren);
    return set.Find(u"titles") ? Texts(set[u"titles"]) : Pick(viewer, id, set);
}

// The prefix of an id tells what it stands for, and only ids without a known prefix are looked up
// in the catalogue. Gives an empty value for a title that is unknown or not allowed.
Json MemberOf(const Viewer& viewer, const QString& id) {
    if (id.startsWith("page:"))
        return CollectionTile(viewer.Server, FindPage(id.mid(5)));
    if (id.startsWith("avatar-"))
        return AvatarAsset(viewer.Server, id);
    const std::optional<Item> item = Catalogue::Get().Find(id);
    if (!item || !viewer.MayWatch(*item->Title))
        return {};
    return WithBookmark(viewer, ListedAssetOf(viewer.Server, *item), id);
}

// A row marked as a reference carries only the type, id and text of its set, without working out
// the members. Any other row brings the first page of items with it.
Json RowOf(const Viewer& viewer, const Json& row) {
    const QString id = row[u"set"].ToText();
    Json set;
    if (row.Find(u"isReference"))
        set = Fields({
            {"type", "SetRef"},
            {"refType", TypeOfSet(id)},
            {"refId", id},
            {"refIdType", "setId"},
            {"text", TextsOf("set", TextOfSet(viewer, DescriptionOf(id)))},
        });
    else
        set = SetOf(viewer, id, 1, FirstPageSize);
    if (const Json* slug = row.Find(u"collection"))
        set.Add("collection", CollectionTile(viewer.Server, FindPage(slug->ToText())));
    Json container = Fields({{"type", row[u"type"]}, {"style", row[u"style"]}, {"set", set}});
    if (const Json* title = row.Find(u"background")) {
        const QString address = PictureAddress(viewer.Server, {title->ToText(), "background", "5.00"});
        container.Add("background", Fields({{"url", address}}));
    }
    return container;
}

Json GroupOf(const Json& page) {
    const Json slug = Fields({{"language", "en"}, {"value", page[u"slug"]}});
    return Fields({
        {"collectionGroupId", page[u"slug"]},
        {"key", page[u"slug"]},
        {"contentClass", page[u"class"]},
        {"slugs", Items(std::vector<Json>{slug})},
    });
}
} // namespace

// Without an account there is neither a profile nor child mode. A claim that names a profile the
// account no longer has turns child mode on, although no profile is set.
Viewer ViewerOf(const Server& server, const Claims& caller) {
    const Ref<Account> account = server.State.FindAccount(caller.Account);
    const Ref<Profile> profile = account ? account->Find(caller.Profile) : Ref<Profile>();
    // Whose profile was deleted on another device may watch what is for everybody, until a new one is chosen.
    const bool hasGone = account && !profile && !caller.Profile.isEmpty();
    return {
        server, account, profile, hasGone || (profile && profile->Attributes[u"kidsModeEnabled"].ToBool())
    };
}

// Child mode and rating are separate limits. Child mode also holds without a profile, so taking
// the profile away, as SetOf does, lifts only the rating.
bool Viewer::MayWatch(const Title& title) const {
    if (IsChild && !title.IsForChildren())
        return false;
    return !Profile || RankOf(title.Rating) <= RankOf(Profile->Rating);
}

Ref<Bookmark> Viewer::BookmarkOf(const QString& contentId) const {
    const Ref<Bookmark> bookmark = Profile ? Profile->FindBookmark(contentId) : Ref<Bookmark>();
    const std::optional<Item> item = Catalogue::Get().Find(contentId);
    // Content that is no longer in the catalogue has no length to stretch to, so its bookmark
    // comes back as it was saved.
    return bookmark && item ? bookmark->StretchedTo(item->Length()) : bookmark;
}

// A null title id, the default, searches all titles. Of two bookmarks with the same time the first
// one met wins, because only a later one replaces it.
Ref<Bookmark> Viewer::LatestOf(const QString& titleId) const {
    Ref<Bookmark> latest;
    for (const auto& bookmark : Profile ? Profile->Bookmarks : List<Ref<Bookmark>>()) {
        const std::optional<Item> item = Catalogue::Get().Find(bookmark->ContentId);
        if (item && !item->IsExtra() && (titleId.isNull() || item->Title->Id == titleId) &&
            (!latest || latest->Occurred < bookmark->Occurred))
            latest = bookmark;
    }
    return latest;
}

// The own rows of a page have no type in their description and so become "CuratedSet". An unknown
// id is refused by DescriptionOf.
QString TypeOfSet(const QString& id) {
    const QString type = DescriptionOf(id)[u"type"].ToText();
    return type.isEmpty() ? "CuratedSet" : type;
}

Json WithBookmark(const Viewer& viewer, const Json& asset, const QString& id) {
    const Ref<Bookmark> bookmark = viewer.BookmarkOf(id);
    if (!bookmark)
        return asset;
    // Reading the profile needs no check here, as BookmarkOf gives a bookmark only when there is a
    // profile.
    const Json meta = Fields({{"bookmarkData", bookmark->Shown(viewer.Profile->Id)}});
    return Merged(asset, Fields({{"meta", meta}}));
}

Json CollectionTile(const Server& server, const Json& page) {
    const QString slug = page[u"slug"].ToText();
    Json pictures = PicturesOf(server, "page-" + slug, {"default"});
    // The white name has no place among the usual pictures, so it is added apart, in one shape
    // only, with its own purpose for the painter.
    const Json white = Fields({{"url", PictureAddress(server, {"page-" + slug, "tile_white", "1.78"})}});
    pictures.Add("tile_white", Fields({{"1.78", Fields({{"default", Fields({{"default", white}})}})}}));
    Json collection = Fields({
        {"type", "StandardCollection"},
        {"contentId", "page-" + slug},
        {"collectionId", slug},
        {"collectionGroup", GroupOf(page)},
        {"text", TextsOf("collection", page[u"title"].ToText(), page[u"line"].ToText())},
        {"callToAction", Fields({{"text", TextsOf("collection", page[u"line"].ToText())}})},
        {"image", pictures},
    });
    if (const Ref<Title> film = Catalogue::Get().FindTitle(page[u"film"].ToText()))
        collection.Add("videoArt", VideoArtOf(server, *film));
    return collection;
}

Json CollectionOf(const Viewer& viewer, const QString& slug) {
    const Json& page = FindPage(slug);
    Json rows = Json::Array();
    const auto add = [&](const Json& description) {
        const Json row = RowOf(viewer, description);
        const Json& set = row[u"set"];
        const bool isFetchedApart = set[u"type"].ToText() == "SetRef";
        // A reference has no items to judge by, so its text decides: TextOfSet leaves it empty
        // when the title would be that of the last watched one and there is none. Other rows are
        // dropped when they have no items.
        const bool isShown = isFetchedApart
            ? !At(set, "text.title.full.set.default.content").ToText().isEmpty()
            : !set[u"items"].Members().empty();
        if (isShown)
            rows.Add(row);
    };
    for (const Json& row : page[u"rows"].Members())
        add(row);
    // Only a page that has no "rows" at all gets the standard ones; an empty list in the data
    // means a page without rows.
    if (page[u"rows"].IsNull())
        for (const OwnRow& own : OwnRows)
            add(Fields({{"type", own.Type}, {"style", own.Style}, {"set", slug + ':' + own.Id}}));
    return Merged(CollectionTile(viewer.Server, page), Fields({{"containers", rows}}));
}

// A set that shows what a higher rating would bring keeps those titles, and marks them.
Json SetOf(const Viewer& asking, const QString& id, int page, int pageSize) {
    const Json set = DescriptionOf(id);
    // Two viewers are at work from here on. The copy may lose its profile, which lifts the rating
    // limit for choosing members, while the asking one keeps it and decides below what gets marked
    // as blocked.
    Viewer viewer = asking;
    if (set[u"showsBlocked"].ToBool())
        viewer.Profile = nullptr;
    std::vector<QString> members = MembersOf(viewer, id, set);
    // Removing before cutting into pages keeps the total and the page borders right. Ids that the
    // catalogue does not know, such as those of pages and avatars, stay.
    std::erase_if(members, [&](const QString& member) {
        const std::optional<Item> item = Catalogue::Get().Find(member);
        return item && !viewer.MayWatch(*item->Title);
    });
    Json items = Json::Array();
    // Pages count from 1: page 2 with 15 items starts at index 15 and ends before 30. A page
    // beyond the end has no items but still tells the total.
    const int first = (page - 1) * pageSize;
    for (int i = first; i < int(members.size()) && i < first + pageSize; ++i) {
        const Json member = MemberOf(viewer, members[i]);
        const std::optional<Item> item = Catalogue::Get().Find(members[i]);
        const bool isBlocked = item && !asking.MayWatch(*item->Title);
        items.Add(
            isBlocked ? Merged(member, Fields({{"mediaRights", Fields({{"pconBlocked", true}})}})) : member
        );
    }
    return Fields({
        {"setId", id},
        {"contentId", id},
        {"type", TypeOfSet(id)},
        {"meta", PageOf(int(members.size()), page, pageSize)},
        {"text", TextsOf("set", TextOfSet(viewer, set))},
        {"items", items},
    });
}

} // namespace LocalService
