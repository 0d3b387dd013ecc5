/*
 * Builds the JSON assets that describe titles, episodes, extras, seasons, airings and avatars to a
 * client. AssetOf is the centre: it gathers texts, pictures, people, ratings, dates, media and
 * milestones from the small builders and hands the result to InItsState. AiringOf lays the fields
 * of a broadcast over such an asset, and ListedAssetOf chooses between the two. No state is held
 * here; what comes out depends on the catalogue, the clock and the state of the title.
 */
#include "Assets.h"

#include "Avatars.h"
#include "LocalService/Media/Films.h"
#include "Pictures.h"
#include "States.h"

namespace LocalService {

namespace {
// Every shape in which a picture is asked for.
struct Slot {
    const char* Purpose;
    // Kept as text because the same string serves as a key in the JSON, as part of the picture's
    // address and, read as a decimal, as the aspect ratio.
    std::vector<const char*> Aspects;
};
const Slot Slots[] = {
    {"background", {"1.78"}},
    {"background_details", {"1.78"}},
    {"background_up_next", {"1.78"}},
    {"hero_tile", {"1.78", "3.00", "3.91"}},
    {"hero_collection", {"1.78", "3.00"}},
    {"logo", {"1.78"}},
    {"logo_layer", {"3.00", "3.91"}},
    {"thumbnail", {"1.78"}},
    {"tile", {"0.71", "1.00", "1.20", "1.33", "1.78"}},
    {"title_treatment", {"1.78"}},
    {"title_treatment_layer", {"3.00", "3.91"}},
};

// Wraps the value from the innermost name outwards, which is why the names are walked backwards:
// the names a, b with the value 1 give {"a": {"b": 1}}.
Json Nested(std::initializer_list<const char*> names, const Json& value) {
    Json nested = value;
    for (auto name = std::rbegin(names); name != std::rend(names); ++name)
        nested = Fields({{*name, nested}});
    return nested;
}

Json TextOf(const char* form, const char* entity, const QString& content) {
    const Json text = Fields({{"language", "en"}, {"content", content}, {"sourceEntity", entity}});
    return Nested({form, entity, "default"}, text);
}

// The title holds genre ids; the displayed name is looked up in pages.json, while the id itself
// goes out as partnerId.
Json GenresOf(const Title& title) {
    const Json& names = ReadData("pages.json")[u"genres"];
    Json genres = Json::Array();
    for (const QString& genre : title.Genres)
        genres.Add(Fields({{"type", "genre"}, {"name", names[genre]}, {"partnerId", genre}}));
    return genres;
}

Json RatingOf(const Title& title) {
    const QString system = title.Rating.startsWith("TV-") ? "TVPG" : "MPAA";
    Json advisories = Json::Array();
    const bool isViolent = std::ranges::any_of(title.Genres, [](const QString& genre) {
        return QStringList{"action", "crime", "thriller", "horror", "western"}.contains(genre);
    });
    // Ratings that rank below TV-14 carry no advisories. From there on L is given to every title
    // and V to those of a violent genre: a TV-14 crime title has both, a TV-14 comedy just L.
    if (RankOf(title.Rating) >= RankOf("TV-14"))
        for (const char* advisory : {"V", "L"})
            if (isViolent || advisory == QString("L"))
                advisories.Add(advisory);
    return Fields({{"value", title.Rating}, {"system", system}, {"advisories", advisories}});
}

// "Ada Lee Moss" becomes the id "ada-lee-moss" and is sorted under "Moss". The name is copied
// first because replace changes the string it is called on.
Json Person(const QString& name, const char* role, int order) {
    return Fields({
        {"participantId", QString(name).replace(' ', '-').toLower()},
        {"displayName", name},
        {"sortName", name.section(' ', -1)},
        {"role", role},
        {"order", order},
    });
}

Json PeopleOf(const Title& title) {
    const Catalogue& catalogue = Catalogue::Get();
    const QStringList cast = catalogue.Cast(title, 6);
    Json actors = Json::Array();
    for (int i = 0; i < cast.size(); ++i)
        actors.Add(Person(cast[i], "actor", i + 1));
    const Json director = Items(std::vector<Json>{Person(catalogue.Director(title), "director", 1)});
    // A series shows the same person under "creator" that another title shows under "director".
    return Fields({{"actor", actors}, {title.IsSeries() ? "creator" : "director", director}});
}

// Expects a date that starts with the year, as in "2025-03-09".
int YearOf(const QString& date) {
    return date.section('-', 0, 0).toInt();
}

// The newest titles are always this year's, and an event was on the air a few days ago.
QString ReleaseDateOf(const Title& title) {
    constexpr int Newest = 2025; // in the data
    const DateTime now = Clock::Now();
    // A title that is not out yet takes its date from the sunset of its first promotional label,
    // without the time. PromoLabelsOf must therefore give at least one label for such a title.
    if (!IsOut(title))
        return TextAt(PromoLabelsOf(title).Members()[0], "sunset").section('T', 0, 0);
    // The title's number spreads the events over 2 to 21 days before now.
    if (title.Kind == TitleKind::Event)
        return (now - 24h * (2 + title.Number % 20)).ToText(DateTime::Form::Date);
    // The year moves along with the clock: with data whose newest year is 2025, a title of 2023 is
    // dated 2025 when the clock says 2027. Month and day come from the number, so they stay the
    // same between calls: number 30 gives 07-03. Days stop at 28 so that the date exists in every
    // month.
    return QString("%1-%2-%3")
        .arg(title.Year + YearOf(now.ToText(DateTime::Form::Date)) - Newest)
        .arg(1 + title.Number % 12, 2, 10, QChar('0'))
        .arg(1 + title.Number % 28, 2, 10, QChar('0'));
}

// The year is taken from the finished date and not from the title, so that the two fields agree.
Json ReleasesOf(const Title& title) {
    const QString date = ReleaseDateOf(title);
    const Json release = Fields({
        {"releaseType", "original"},
        {"releaseYear", YearOf(date)},
        {"releaseDate", date + "T00:00:00Z"},
    });
    return Items(std::vector<Json>{release});
}

Json Track(const char* language, const char* name, const char* type) {
    return Fields({{"language", language}, {"name", name}, {"renditionName", name}, {"trackType", type}});
}

Json MediaOf(const Server& server, const Item& item) {
    // Titles whose number is divisible by three are UHD with HDR; their extras stay HD.
    const bool isFine = item.Title->Number % 3 == 0 && !item.IsExtra();
    // {scenario} is left in the address for the client to fill in, which is what "templated" tells
    // it.
    const Json playback = Fields({
        {"rel", "video"},
        {"href", server.Origin() + "/playback/" + item.Id() + "/{scenario}"},
        {"templated", true},
    });
    return Fields({
        {"mediaId", item.Id()},
        {"productType", "VOD"},
        {"state", "ON"},
        {"format", isFine ? "UHD" : "HD"},
        {"features", Items(isFine ? QStringList{"HDR_10"} : QStringList())},
        {"runtimeMillis", qint64(ToSeconds(item.Length()) * 1000)},
        {"activeAspectRatio", 1.78},
        {"facets", Json::Array()},
        {"playbackUrls", Items(std::vector<Json>{playback})},
        {"audioTracks",
         Items(std::vector<Json>{
             Track("en", "English", "PRIMARY"),
             Track("de", "Deutsch", "PRIMARY"),
             Track("en", "English (audio description)", "NARRATION"),
         })},
        {"captions",
         Items(std::vector<Json>{
             Track("en", "English", "NORMAL"),
             Track("de", "Deutsch", "NORMAL"),
             Track("en", "English (SDH)", "SDH"),
         })},
    });
}

// Gives a list with one milestone, whose place is an offset from the start in milliseconds: 30
// seconds become 30000.
Json Milestone(const QString& id, const char* title, TimeSpan position) {
    const Json time = Fields({{"type", "offset"}, {"startMillis", qint64(ToSeconds(position) * 1000)}});
    const Json milestone =
        Fields({{"id", id}, {"title", title}, {"milestoneTime", Items(std::vector<Json>{time})}});
    return Items(std::vector<Json>{milestone});
}

// As they are in every stream that the service plays.
Json MilestonesOf(const Item& item) {
    // The film is looked up by the same id that the playback address carries, so the marks belong
    // to that stream.
    const Film& film = FilmFor(item.Id());
    Json milestones = Fields({
        {"intro_start", Milestone(item.Id() + "-i1", "Intro", film.IntroStart)},
        {"intro_end", Milestone(item.Id() + "-i2", "Intro", film.IntroEnd)},
        {"up_next", Milestone(item.Id() + "-u", "Credits", film.Credits)},
    });
    // A recap needs an earlier episode, so the first of a season has none. It runs from the start
    // of the stream to the intro.
    if (item.Episode > 1) {
        milestones.Add("recap_start", Milestone(item.Id() + "-r1", "Recap", 0s));
        milestones.Add("recap_end", Milestone(item.Id() + "-r2", "Recap", film.IntroStart));
    }
    // A start of zero means that the film has no such scene. Episodes are left without these marks
    // in either case.
    if (film.SceneStart > 0s && !item.IsEpisode()) {
        milestones.Add("tag_start", Milestone(item.Id() + "-t1", "Scene", film.SceneStart));
        milestones.Add("tag_end", Milestone(item.Id() + "-t2", "Scene", film.SceneEnd));
    }
    return milestones;
}

// Extras are tested first, so they are supplements whatever the kind of their title.
const char* TypeOf(const Item& item) {
    if (item.IsExtra())
        return "supplement";
    if (item.IsEpisode())
        return "episode";
    switch (item.Title->Kind) {
    case TitleKind::Short: return "short-form";
    case TitleKind::Event: return "sports";
    default: return "movie";
    }
}

// The asset of a series as a whole. It has no media or milestones, since those belong to the
// episodes.
Json SeriesAsset(const Server& server, const Title& title) {
    const Json family = Fields({{"encodedFamilyId", title.Id}, {"parent", true}});
    // Episodes has one entry for each season, and the seasons are taken to be a year apart: three
    // seasons starting in 2024 give 2024 and 2026.
    return Fields({
        {"type", "KavoSeries"},
        {"contentId", title.Id},
        {"seriesId", title.Id},
        {"encodedSeriesId", title.Id},
        {"internalTitle", title.Id},
        {"seriesType", "standard"},
        {"badging", title.Year >= 2022 ? "originals" : ""},
        {"text", TextsOf("series", title.Name, title.Brief, title.Brief + ' ' + title.More)},
        {"image", PicturesOf(server, title.Id, {"series"})},
        {"participant", PeopleOf(title)},
        {"typedGenres", GenresOf(title)},
        {"ratings", Items(std::vector<Json>{RatingOf(title)})},
        {"releases", ReleasesOf(title)},
        {"seasonsMinYear", YearOf(ReleaseDateOf(title))},
        {"seasonsMaxYear", YearOf(ReleaseDateOf(title)) + int(title.Episodes.size()) - 1},
        {"family", family},
        {"mediaRights", Fields({{"pconBlocked", false}})},
        {"labels", Json::Array()},
    });
}

} // namespace

Json VideoArtOf(const Server& server, const Title& title) {
    const Json url = Fields({{"regions", Items(QStringList{"US"})}, {"url", ClipFor(server, title.Id)}});
    const Json media = Fields({{"urls", Items(std::vector<Json>{url})}});
    Json art = Json::Array();
    // Without a clip the list stays empty; with one, both purposes point to the same address.
    if (!url[u"url"].ToText().isEmpty())
        for (const char* purpose : {"tile", "full_bleed"})
            art.Add(Fields({{"purpose", purpose}, {"mediaMetadata", media}}));
    return art;
}

// Describes the item as a live broadcast, with times set around the present so that they fit the
// title's state whenever it is asked for.
Json AiringOf(const Server& server, const Item& item) {
    const QString id = "live-" + item.Id();
    const QString state = StateOf(*item.Title)[u"airing"].ToText();
    // An airing still to come is put two days ahead and a finished one two days back; any other
    // state counts as running today.
    const int days = state == "PRE" ? 2 : state == "POST" ? -2 : 0;
    // The whole division drops the time of day and leaves midnight UTC: 1,000,000 seconds fall in
    // day 11, which becomes day 13 for PRE and day 9 for POST.
    const DateTime day =
        DateTime::FromUnix(24h * (qint64(ToSeconds(Clock::Now().SinceUnix()) / 86'400) + days));
    const Json playback = Fields({
        {"rel", "video"},
        {"href", server.Origin() + "/playback/" + id + "/{scenario}"},
        {"templated", true},
    });
    const Json media = Fields({
        {"productType", "LIVE"},
        {"playbackUrls", Items(std::vector<Json>{playback})},
        {"audioTracks",
         Items(std::vector<Json>{Track("en", "English", "PRIMARY"), Track("de", "Deutsch", "PRIMARY")})},
        {"captions", Json::Array()},
    });
    // The broadcast fields come second so that they replace those of the asset, such as its type.
    // A running airing spans the whole day and so contains the present; the others start at 13:00
    // and end at the following midnight.
    return Merged(
        AssetOf(server, item),
        Fields({
            {"type", "Airing"},
            {"airingId", id},
            {"kavoContentId", item.Id()},
            {"startDate", (days == 0 ? day : day + 13h).ToText(DateTime::Form::Milliseconds)},
            {"endDate", (day + 24h).ToText(DateTime::Form::Milliseconds)},
            {"state", "A"},
            {"eventState", days == 0 ? "MID" : state},
            {"linear", false},
            {"liveBroadcast", true},
            {"channel", Fields({{"id", "channel"}, {"callsign", "QLIVE"}, {"networkName", "Quillon Live"}})},
            {"mediaMetadata", media},
        })
    );
}

Json ListedAssetOf(const Server& server, const Item& item) {
    // A title without an airing in its state is no broadcast, and an extra is not one even when
    // its title is.
    const bool isBroadcast = !item.IsExtra() && !StateOf(*item.Title)[u"airing"].IsNull();
    return isBroadcast ? AiringOf(server, item) : AssetOf(server, item);
}

// A null brief leaves the description out altogether, while an empty one still makes a
// description. The brief text also serves as the medium one, and as the full one where that is
// null. The merges bring the three forms together in one object.
Json TextsOf(const char* entity, const QString& title, const QString& brief, const QString& full) {
    Json texts = Fields({{"title", TextOf("full", entity, title)}});
    if (!brief.isNull())
        texts.Add(
            "description",
            Merged(
                Merged(TextOf("brief", entity, brief), TextOf("medium", entity, brief)),
                TextOf("full", entity, full.isNull() ? brief : full)
            )
        );
    return texts;
}

// Fills a tree of purpose, aspect, entity and "default" with an address for each slot, whether or
// not a picture was drawn for it.
Json PicturesOf(const Server& server, const QString& id, const std::vector<const char*>& entities) {
    Json pictures = Json::Object();
    for (const Slot& slot : Slots) {
        // Add returns the value inside the tree, so filling this reference, and shape below it,
        // fills pictures itself.
        Json& purpose = pictures.Add(slot.Purpose, Json::Object());
        for (const char* aspect : slot.Aspects) {
            Json& shape = purpose.Add(aspect, Json::Object());
            for (const char* entity : entities) {
                // An episode's own picture is its still; all else comes from the series.
                const bool isOwn = QString(entity) != "series" || entities.size() == 1;
                // The id of the series is what stands before the first dot: for "abc.s1" it is
                // "abc". When "series" is the sole entity, the id already is that of the series
                // and is used whole.
                const QString owner = isOwn ? id : id.section('.', 0, 0);
                const Json picture = Fields({
                    {"url", PictureAddress(server, {owner, slot.Purpose, aspect})},
                    {"aspectRatio", Decimal{aspect}},
                    {"purpose", slot.Purpose},
                });
                shape.Add(entity, Fields({{"default", picture}}));
            }
        }
    }
    return pictures;
}

// Gives the asset for an item of any kind. Every path ends in InItsState, which receives the
// finished asset.
Json AssetOf(const Server& server, const Item& item) {
    const Title& title = *item.Title;
    // An item of a series that is neither an episode nor an extra stands for the series itself.
    if (title.IsSeries() && !item.IsEpisode() && !item.IsExtra())
        return InItsState(server, item, SeriesAsset(server, title));

    const QString id = item.Id();
    // Episodes and extras have just their own brief text; other titles get the brief one followed
    // by the longer one.
    const QString full = item.IsEpisode() || item.IsExtra() ? item.Brief() : title.Brief + ' ' + title.More;
    Json asset = Fields({
        {"type", "KavoVideo"},
        {"contentId", id},
        {"videoId", id},
        {"programId", id},
        {"internalTitle", id},
        {"programType", TypeOf(item)},
        {"contentType",
         item.Extra == "trailer"             ? "TRAILER"
             : item.Extra.startsWith("clip") ? "CLIP"
             : item.IsExtra()                ? "BONUS"
                                             : "FULL"},
        {"originalLanguage", "en"},
        {"targetLanguage", "en"},
        {"badging", title.Year >= 2023 && !item.IsExtra() ? "originals" : ""},
        {"text", TextsOf("program", item.Name(), item.Brief(), full)},
        {"image",
         PicturesOf(
             server,
             id,
             item.IsEpisode() ? std::vector<const char*>{"program", "series"} : std::vector{"program"}
         )},
        {"participant", PeopleOf(title)},
        {"typedGenres", GenresOf(title)},
        {"ratings", Items(std::vector<Json>{RatingOf(title)})},
        {"releases", ReleasesOf(title)},
        {"mediaMetadata", MediaOf(server, item)},
        {"mediaRights", Fields({{"pconBlocked", false}})},
        {"milestone", MilestonesOf(item)},
        {"labels", Json::Array()},
        {"videoArt", VideoArtOf(server, title)},
    });
    if (item.IsEpisode()) {
        // Points from the episode to its season and series. The season's id must be formed as in
        // SeasonOf, or the client could not match the two.
        const Json parent = Fields({
            {"encodedSeriesId", title.Id},
            {"seasonId", QString("%1.s%2").arg(title.Id).arg(item.Season)},
            {"encodedProgramId", id},
        });
        asset.Add("seasonId", parent[u"seasonId"]);
        asset.Add("seasonSequenceNumber", item.Season);
        asset.Add("episodeSequenceNumber", item.Episode);
        asset.Add("seriesType", "standard");
        asset.Add("encodedSeriesId", title.Id);
        asset.Add("family", Fields({{"encodedFamilyId", id}, {"parent", true}, {"parentRef", parent}}));
        // The series' texts join the episode's instead of replacing them, because they lie under
        // the entity "series" and the episode's under "program".
        asset = Merged(asset, Fields({{"text", TextsOf("series", title.Name, title.Brief)}}));
    } else {
        asset.Add("family", Fields({{"encodedFamilyId", id}, {"parent", true}}));
    }
    // Promotional labels are for films that are not out yet; their extras go without. Those of a
    // series are given by season in SeasonOf.
    if (title.Kind == TitleKind::Film && !item.IsExtra() && !IsOut(title))
        asset.Add("meta", Nested({"labels", "promoLabels"}, PromoLabelsOf(title)));
    return InItsState(server, item, asset);
}

// Pages count from 1, so page 3 with 20 to a page starts at offset 40.
Json PageOf(int hits, int page, int pageSize) {
    return Fields({{"hits", hits}, {"page_size", pageSize}, {"offset", (page - 1) * pageSize}});
}

// Seasons count from 1 and must not exceed the entries in Episodes, which holds the number of
// episodes of each season.
Json SeasonOf(const Ref<Title>& series, int season) {
    const int count = series->Episodes[season - 1];
    const Json labels = PromoLabelsOf(*series);
    Json own = Json::Array();
    // The labels come for the whole series; those that carry this season's number are picked out,
    // and the list may end up empty.
    for (const Json& label : labels.Members())
        if (label[u"seasonNumber"].ToDouble() == season)
            own.Add(label);
    // The season's number is given twice, as text and as a number. The episodes are announced as a
    // single page that holds them all, at offset 0.
    return Fields({
        {"meta", Nested({"labels", "promoLabels"}, own)},
        {"type", "KavoSeason"},
        {"seasonId", QString("%1.s%2").arg(series->Id).arg(season)},
        {"seriesId", series->Id},
        {"seasonNumber", QString::number(season)},
        {"seasonSequenceNumber", season},
        {"contentId", QString("%1.s%2").arg(series->Id).arg(season)},
        {"text", TextsOf("series", series->Name)},
        {"episodes_meta", PageOf(count, 1, count)},
    });
}

Json AvatarAsset(const Server& server, const QString& id) {
    const auto& names = ReadData("pages.json")[u"avatars"].Members();
    // For "avatar-3" the part after the dash gives place 2. A part that is no number reads as 0,
    // and the unsigned subtraction wraps round to 4294967295, so the test against the size fails
    // and the id stands in for the name.
    const size_t place = id.section('-', 1).toUInt() - 1U; // huge for one that does not exist
    const Json picture =
        Fields({{"url", AvatarPicture(server, id)}, {"aspectRatio", 1.0}, {"purpose", "tile"}});
    return Fields({
        {"type", "Avatar"},
        {"avatarId", id},
        {"contentId", id},
        {"text", TextsOf("avatar", place < names.size() ? names[place].ToText() : id)},
        {"image", Nested({"tile", "1.00", "avatar", "default"}, picture)},
    });
}

} // namespace LocalService
