/*
 * Asks the service for collections, sets, search results, bookmarks and the watchlist as a
 * signed-in viewer, and compares the JSON with what the catalogue and the profile call for. Each
 * test starts a server of its own, so bookmarks and watchlists don't leak from one test into
 * another. Within a test the order of requests matters, because some of them change what later
 * ones return. A few tests also read the catalogue or change the server's state directly, as both
 * live in the same process.
 */
#include "Client.h"
#include "LocalService/Catalogue/Catalogue.h"
#include "LocalService/Media/Films.h"

using namespace LocalService;

static Client SignedIn(const char* profile) {
    Client client;
    client.SignIn(profile);
    return client;
}

static QStringList NamesIn(const Json& items, const char* field) {
    QStringList names;
    for (const Json& item : items.Members())
        names += At(item, field).ToText();
    return names;
}

TEST(ContentTest, HomeHoldsAHeroAndRowsOfEveryStyle) {
    const Client client = SignedIn("Robin");
    const Json home = client.Content("getCollection", "slug=home&contentClass=home").Content[u"Collection"];
    const QStringList styles = NamesIn(home[u"containers"], "style");
    EXPECT_GE(styles.size(), 16);
    EXPECT_EQ(styles.first(), "hero");
    for (const char* style :
         {"brandSix", "ContinueWatchingSet", "featured", "heroInline", "franchise", "episode"})
        EXPECT_TRUE(styles.contains(style)) << style;
    for (const Json& row : home[u"containers"].Members()) {
        // A row of type SetRef may come without items. Any other row has to bring its own, or the
        // page would show an empty row.
        const bool isFetchedApart = At(row, "set.type").ToText() == "SetRef";
        EXPECT_TRUE(isFetchedApart || !At(row, "set.items").Members().empty())
            << TextAt(row, "style").toStdString();
    }
}

TEST(ContentTest, SetsComeInPages) {
    const Client client = SignedIn("Robin");
    const Json first = client.Content("getSet", "setId=films&page=1&pageSize=30").Content[u"CuratedSet"];
    const Json second = client.Content("getSet", "setId=films&page=2&pageSize=30").Content[u"CuratedSet"];
    EXPECT_GT(At(first, "meta.hits").ToInteger(), 100);
    const QStringList names = NamesIn(first[u"items"], "contentId") + NamesIn(second[u"items"], "contentId");
    // Two pages of 30 give 60 different ids only if both are full and share no title. A title that
    // came on both pages would leave 59.
    EXPECT_EQ(QSet<QString>(names.begin(), names.end()).size(), 60);
    // The set exists, but not under this type, and a mismatch is answered like a set that isn't
    // there.
    EXPECT_EQ(client.Content("getSet", "setId=films&setType=TrendingSet").Status, 404);
}

// Also after its profile was deleted on another device.
TEST(ContentTest, AChildFindsOnlyWhatIsForChildren) {
    const Client client = SignedIn("Pip");
    // A reference to the server's own list, so the removal at the end of the first pass takes
    // effect in the running service. The second pass then asks with the token of a profile that is
    // gone, and both the error code and the highest rating change.
    auto& profiles = client.Server->State.Accounts[0]->Profiles;
    for (const auto& [code, highest] :
         {std::pair("parental-controls-restricted", "TV-Y7"), std::pair("profile-missing", "TV-G")}) {
        EXPECT_EQ(client.Code(client.Send("GET", "/playback/low-orbit/desktop")), code);
        const Json all = client.Content("getSet", "setId=everything&pageSize=100").Content[u"CuratedSet"];
        // Without this check an empty answer would pass, as the loop below would have nothing to
        // compare.
        EXPECT_FALSE(all[u"items"].Members().empty());
        for (const Json& item : all[u"items"].Members())
            EXPECT_LE(RankOf(At(item[u"ratings"].Members()[0], "value").ToText()), RankOf(highest));
        const Json films = client.Content("getSet", "setId=films").Content[u"CuratedSet"];
        EXPECT_GE(films[u"items"].Members().size(), 4U);
        const Json search = client.Content("getSiteSearch", "query=thriller").Content[u"Search"];
        EXPECT_TRUE(search[u"hits"].Members().empty());
        const Json brands = client.Content("getSet", "setId=brands").Content[u"CuratedSet"];
        const QStringList names = NamesIn(brands[u"items"], "collectionGroup.key");
        // Brands are filtered too: one stays in the row for a child and the other is left out, in
        // both passes.
        EXPECT_TRUE(names.contains("lumen-house") && !names.contains("farfield"))
            << names.join(' ').toStdString();
        profiles.RemoveAt(2);
    }
}

TEST(ContentTest, TheWatchlistIsKept) {
    const Client client = SignedIn("Robin");
    const auto list = [&] {
        const Json set = client.Content("getSet", "setId=watchlist").Content[u"WatchlistSet"];
        return NamesIn(set[u"items"], "contentId");
    };
    const auto change = [&](const char* method, const char* path) {
        return client.Send(method, QString("/content/") + path).Status;
    };
    // The two addresses name a title in different ways, by contentId or by refIdType and refId,
    // but fill the same list. The title added last comes first, hence the-varn-ferry before
    // low-orbit.
    EXPECT_EQ(change("PUT", "addToWatchlist?contentId=low-orbit"), 200);
    EXPECT_EQ(change("PUT", "putItemInWatchlist?refIdType=seriesId&refId=the-varn-ferry"), 200);
    EXPECT_EQ(list(), (QStringList{"the-varn-ferry", "low-orbit"}));
    // The mark on the title's own answer has to agree with the list, so it is read while low-orbit
    // is still saved.
    const Json about = client.Content("getCWVideo", "encodedFamilyId=low-orbit").Content;
    EXPECT_TRUE(At(about, "ContinueWatchingVideo.labels.watchlistLabel.onWatchlist").ToBool());
    EXPECT_EQ(change("DELETE", "deleteFromWatchlist?contentId=low-orbit"), 200);
    EXPECT_EQ(list(), QStringList("the-varn-ferry"));
    EXPECT_EQ(change("PUT", "addToWatchlist?contentId=nothing"), 400);
}

TEST(ContentTest, AStartedEpisodeIsResumedAndAFinishedOneMakesWay) {
    const Client client = SignedIn("Robin");
    // The one request both reports a playhead and asks what to resume, so each call leaves a
    // bookmark that the next one meets.
    const auto resume = [&](const char* playhead) {
        const QString watched =
            QString("encodedSeriesId=the-varn-ferry&contentId=the-varn-ferry.s1.e8&playhead=");
        const Json answer = client.Content("getCWSeriesWithBookmark", watched + playhead).Content;
        return At(answer, "ContinueWatchingSeries.resume.contentId").ToText();
    };
    EXPECT_EQ(resume("30"), "the-varn-ferry.s1.e8");
    // At 47 the episode counts as finished, and since it is followed by the next season, the
    // answer moves from s1.e8 to s2.e1. At 30 it was still the episode itself.
    EXPECT_EQ(resume("47"), "the-varn-ferry.s2.e1");
    // The playhead alone would bring back s1.e8. Its occurredOn is older than the bookmark just
    // made, so the report is ignored and s2.e1 stays.
    EXPECT_EQ(resume("30&occurredOn=1500"), "the-varn-ferry.s2.e1"); // a device that was left long ago
    const Json row = client.Content("getCWSet", "setId=continue").Content[u"ContinueWatchingSet"];
    // The series takes one place in the row, with the episode to go on with, however many reports
    // came in.
    EXPECT_EQ(NamesIn(row[u"items"], "contentId"), QStringList("the-varn-ferry.s2.e1"));
}

TEST(ContentTest, ThePeopleOfTheDemoHaveBegunAndSavedTitles) {
    for (const char* name : {"Robin", "Noor", "Pip"}) {
        Client client({.HasHistory = true});
        client.SignIn(name);
        const Json begun = client.Content("getCWSet", "setId=continue").Content[u"ContinueWatchingSet"];
        EXPECT_GE(begun[u"items"].Members().size(), 2u) << name;
        for (const Json& item : begun[u"items"].Members()) {
            const double runtime = At(item, "mediaMetadata.runtimeMillis").ToDouble() / 1000;
            const double playhead = At(item, "meta.bookmarkData.playhead").ToDouble(); // 0: the next episode
            // Both values are in seconds here. With a runtime of 1800000 ms, thus 1800 s, a
            // playhead of 900 gives 0.5 and passes, while 1750 gives 0.97 and would mean that a
            // finished title is still offered. A runtime of 0 fails as well, since neither
            // infinity nor NaN is below 0.95.
            EXPECT_LT(playhead / runtime, 0.95) << TextAt(item, "contentId").toStdString();
        }
        const Json saved = client.Content("getSet", "setId=watchlist").Content[u"WatchlistSet"];
        EXPECT_GE(saved[u"items"].Members().size(), 3u) << name;
    }
}

TEST(ContentTest, SearchPutsTitlesFirstAndAnswersWithWhatWasMeant) {
    const Client client = SignedIn("Robin");
    const Json search = client.Content("getSiteSearch", "query=harb&page=1&pageSize=30").Content[u"Search"];
    EXPECT_EQ(NamesIn(search[u"hits"], "contentId").first(), "harbour-of-glass");
    // The typed text goes into the address as it stands. It can therefore carry a second
    // parameter, as "wal&appLanguage=de" does, but a space has to be written as %20.
    for (const auto& [typed, id] : {
             std::pair("krimi", "kill-fee"), // in German
             std::pair("wal&appLanguage=de", "the-whale-at-number-nine"),
             std::pair("cartographers", "the-cartographers-apology"),
             std::pair("pan%20fried", "pan-fried"),
             std::pair("ines%20calder", "the-varn-ferry"), // a character
         }) {
        const Json found = client.Content("getSiteSearch", QString("query=") + typed).Content[u"Search"];
        // The title only has to be among the hits, not first, since a genre or a single word may
        // fit several.
        EXPECT_TRUE(NamesIn(found[u"hits"], "contentId").contains(id)) << typed;
    }
    const QByteArray typed = R"({"id": "core/suggest", "variables": {"prefix": "the varn"}})";
    const Json suggested = client.Send("POST", "/content/stored/autoSuggestPersisted", typed).Content;
    EXPECT_EQ(NamesIn(At(suggested, "data.suggestions"), "suggestionTerm").first(), "The Varn Ferry");
    const Json forChildren =
        SignedIn("Pip").Send("POST", "/content/stored/autoSuggestPersisted", typed).Content;
    EXPECT_EQ(At(forChildren, "data.suggestions").Members().size(), 0U); // they would find nothing
}

TEST(ContentTest, ListsSayOfAnEventWhatItsPageSays) {
    const Client client = SignedIn("Robin");
    for (const auto& [term, id, state] : {
             std::tuple{"harbour cup", "harbour-cup-final-northgate-rovers-v-saltmarsh-athletic", "MID"},
             std::tuple{"iron ridge", "iron-ridge-mountain-stage", "PRE"},
             std::tuple{"long night", "the-long-night-regatta", ""}, // on demand
         }) {
        const QString query = QString("query=%1&page=1&pageSize=30").arg(QString(term).replace(' ', "%20"));
        const Json hits = client.Content("getSiteSearch", query).Content[u"Search"][u"hits"];
        const int place = int(NamesIn(hits, "contentId").indexOf(id));
        // This has to stop the test and not just note a failure: a missing id gives -1, which
        // would then be used as an index.
        ASSERT_GE(place, 0) << id;
        EXPECT_EQ(hits.Members()[place][u"eventState"].ToText(), state) << id;
    }
}

TEST(ContentTest, WhatComesNextIsNewToTheViewerAndOut) {
    Client client({.HasHistory = true});
    client.SignIn("Robin");
    // Gives the first of the items that follow the title or episode with this id. The list must
    // not be empty, as its first member is taken unchecked.
    const auto next = [&](const QString& id) {
        const Json answer = client.Content("getUpNext", "contentId=" + id).Content;
        return At(answer, "UpNext.items").Members()[0];
    };
    // From a trailer the way leads to the series itself: to its first episode if the viewer hasn't
    // begun it, otherwise to the episode where they are, as the line below shows.
    EXPECT_EQ(next("small-claims.trailer")[u"contentId"].ToText(), "small-claims.s1.e1");
    EXPECT_EQ(next("the-cold-ground.trailer")[u"contentId"].ToText(), "the-cold-ground.s2.e1"); // begun
    for (const auto& title : Catalogue::Get().Titles()) {
        // The very last thing to watch of each title, so that the answer has to come from another
        // one. Episodes holds the number of episodes of each season: {8, 6} gives season 2,
        // episode 6. The check for a series keeps a film, which has no last season, from reading
        // before the start of the list.
        const Item last{
            title,
            int(title->Episodes.size()),
            title->IsSeries() ? title->Episodes[title->Episodes.size() - 1] : 0
        };
        const Json found = next(last.Id());
        EXPECT_TRUE(found[u"meta"].IsNull()) << title->Id.toStdString(); // neither begun nor to come
        EXPECT_NE(found[u"contentId"].ToText(), "sundial.s1.e1") << title->Id.toStdString();
        QStringList genres = NamesIn(found[u"typedGenres"], "partnerId");
        // One genre in common is enough. It keeps the suggestion related to what has just ended.
        EXPECT_TRUE(std::ranges::any_of(title->Genres, [&](auto& genre) { return genres.contains(genre); }))
            << title->Id.toStdString() << ' ' << found[u"contentId"].ToText().toStdString();
    }
}

TEST(ContentTest, EachEpisodeOfASeasonHasAStoryOfItsOwnInBothLanguages) {
    const Catalogue& catalogue = Catalogue::Get();
    for (const auto& title : catalogue.Titles())
        for (int season = 1; season <= int(title->Episodes.size()); ++season) {
            QSet<QString> stories;
            // Both languages go into one set, so a season of 8 needs 16 different texts. A story
            // used twice, or one whose German text equals the English, makes the set smaller and
            // the test fail.
            for (const Item& episode : catalogue.Episodes(title, season))
                stories += {episode.Brief(), GermanFor(episode.Brief())};
            // Beyond 20 episodes the stories may repeat, but there must still be exactly 20 of
            // them, so the long season is expected to give 40 texts.
            const int episodes = std::min(title->Episodes[season - 1], 20); // one season has 200
            EXPECT_EQ(stories.size(), 2 * episodes) << title->Id.toStdString() << ' ' << season;
        }
}

TEST(ContentTest, TextsComeInTheLanguageOfTheClient) {
    const Client client = SignedIn("Robin");
    for (const auto& [language, comedy] : {std::pair("en", "Comedy"), std::pair("de", "Komödie")}) {
        const QByteArray wanted = QByteArray(R"({"id": "core/Dictionaries", "variables": {"dictionary": [)") +
            R"({"resourceKey": "application", "version": "1.0"}], "preferredLanguage": ")" + language +
            "\"}}";
        const Json answer = client.Send("POST", "/content/stored/searchPersisted", wanted).Content;
        const Json& texts = At(answer, "data.Dictionaries").Members()[0][u"entries_json"];
        EXPECT_EQ(texts[u"genre_comedy"].ToText(), comedy);
        // The word is the same in English and German, so this only shows that the entry is there.
        // It is the comedy above that proves the change of language.
        EXPECT_EQ(texts[u"genre_drama"].ToText(), "Drama");
    }
}

// Every query of the client's document answers; a wrong id is refused in the service's own form.
TEST(ContentTest, EveryQueryAnswers) {
    const Client client = SignedIn("Robin");
    const char* const queries[] = {
        "getCollectionByGroupId?collectionGroupId=northlight",
        "getCompleteStandardCollection?slug=movies&contentClass=contentType",
        "getCompleteCollectionByGroupId?collectionGroupId=genre-comedy",
        "getKavoVideo?contentId=low-orbit",
        "getKavoVideoBundle?encodedFamilyId=low-orbit",
        "getKavoProgramBundle?encodedFamilyId=the-varn-ferry.s1.e2",
        "getAiring?kavoContentId=the-long-night-regatta",
        "getLiveNow?page=1",
        "getKavoSeriesBundle?encodedSeriesId=the-varn-ferry",
        "getKavoEpisodes?seasonId=the-varn-ferry.s2&page=1&pageSize=20",
        "getKavoExtras?encodedFamilyId=low-orbit&page=1&pageSize=10",
        "getRelatedItemsForSeries?encodedSeriesId=the-varn-ferry",
        "getRelatedItemsForVideo?encodedFamilyId=low-orbit",
        "getCWSeason?seasonId=the-varn-ferry.s1",
        "getUpNext?contentId=the-varn-ferry.s1.e1",
        "getAvatars?avatarIds=avatar-01,avatar-02",
    };
    // These answer a wrong id without a 404, so they are left out of the second check.
    // getKavoVideo is not among them, as the pattern names only its Bundle.
    const QRegularExpression saysNothing("^get(Avatars|CWSeason|LiveNow|KavoVideoBundle|KavoSeriesBundle)");
    for (const char* query : queries) {
        const Reply reply = client.Send("GET", QString("/content/") + query);
        EXPECT_EQ(reply.Status, 200) << query;
        EXPECT_FALSE(reply.Content[u"data"].Members().empty()) << query;
        // Replaces the value of every parameter, not just the id:
        // "seasonId=the-varn-ferry.s2&page=1&pageSize=20" becomes
        // "seasonId=nothing&page=nothing&pageSize=nothing". The unknown id has to win over the
        // unreadable numbers and give 404.
        const QString wrong = QString(query).replace(QRegularExpression("=[^&]*"), "=nothing");
        if (!wrong.contains(saysNothing))
            EXPECT_EQ(client.Send("GET", "/content/" + wrong).Status, 404) << query;
    }
}

TEST(ContentTest, ASampleOfPlaybackBecomesABookmark) {
    const Client client = SignedIn("Robin");
    // The newer sample of low-orbit stands before the older one on purpose. The bookmark has to
    // follow the timestamps and keep 40; going by the order in the list would leave 20.
    const char* sample = R"([
        {"server": {"contentId": "low-orbit"}, "client": {"play_head": 40, "timestamp": 1700000002000}},
        {"server": {"contentId": "low-orbit"}, "client": {"play_head": 20, "timestamp": 1700000001000}},
        {"server": {"contentId": "ironwood.trailer"}, "client": {"play_head": 5}}])";
    EXPECT_EQ(client.Send("POST", "/telemetry/samples", sample).Status, 200);
    const Json answer = client.Content("getCWVideo", "encodedFamilyId=low-orbit").Content;
    const Json& seen = At(answer, "ContinueWatchingVideo.resume.userMeta");
    // The position is carried over as a share of the whole. If the film lasted 400 s and the title
    // 7200 s, 40 s would be a tenth and the bookmark would stand at 720.
    const double share = 40 / ToSeconds(FilmFor("low-orbit").Length); // the title lasts longer than its film
    EXPECT_NEAR(seen[u"playhead"].ToDouble() / seen[u"runtime"].ToDouble(), share, 0.001);
    // Shows that the runtime is that of the title and not of the short film behind it.
    EXPECT_GT(seen[u"runtime"].ToDouble(), 3600);
    const Json row = client.Content("getCWSet", "setId=continue").Content[u"ContinueWatchingSet"];
    EXPECT_EQ(NamesIn(row[u"items"], "contentId"), QStringList("low-orbit")); // nobody goes on with a trailer
    EXPECT_EQ(client.Send("POST", "/telemetry/samples", "{}").Status, 400);
}
