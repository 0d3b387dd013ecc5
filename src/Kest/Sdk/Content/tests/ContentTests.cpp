#include "../ContentApi.h"
#include "../ContentExceptions.h"
#include "Kest/Sdk/tests/LocalSession.h"
#include "Kest/Sdk/tests/TestAccess.h"
#include "Platform/Testing/CannedServer.h"
#include "Platform/Testing/Testing.h"

using namespace Kest::Sdk;
using namespace Kest::Sdk::Content;
using namespace Testing;

namespace {
class ContentTest : public testing::Test {
protected:
    ContentTest() {
        AddEndpoint("getSet", "GET", "/set/{setId}?region={region}&page={page}");
        AddEndpoint("search", "GET", "/search");
        AddEndpoint("suggestPersisted", "GET", "/stored/{queryId}");
        AddEndpoint("watchlistPersisted", "POST", "/changes/{queryId}");
        AddEndpoint("searchSuggestions", "GET", "/suggest/{dictionary}/{query}");
        client_->Endpoints.At("search")->OptionalHeaders = {
            {"X-DELOREAN", "{time}"},
            {"X-GEO-OVERRIDE", "{country}"},
            {"X-Content-Transaction-ID", "id {contentTransactionId}"},
        };
        client_->Endpoints.At("getSet")->Headers.Clear();
        configuration_->Client = client_;
        configuration_->Extras = New<ContentManagerExtrasMap>();
        configuration_->Extras->QueryIdDefaults = {{"addToWatchlist", "core/add"}};
    }

    void AddEndpoint(const QString& name, const QString& method, const QString& address) {
        const auto endpoint = New<ServiceEndpoint>();
        endpoint->Method = method;
        endpoint->Href = server_.Url("/").toString() + address.mid(1);
        endpoint->Headers = {{"Authorization", "Bearer {accessToken}"}};
        client_->Endpoints[name] = endpoint;
    }

    // What was sent: the first line without the version, then the body.
    QByteArray Sent(const ContentQuery& query) {
        server_.Answer("200 OK", R"({"data":{}})");
        EXPECT_EQ(RunToEnd(api_->QueryAsync(query)), R"({"data":{}})");
        const QByteArray request = server_.Requests.last();
        return request.left(request.indexOf(" HTTP/")) + request.mid(request.indexOf("\r\n\r\n") + 2);
    }

    QString FailureOf(const ContentQuery& query) {
        const Caught failure = RunToEnd(Settle(api_->QueryAsync(query))).Failure;
        return failure ? failure->Name() : QString();
    }

    CannedServer server_;
    Ref<ContentClientConfiguration> client_ = New<ContentClientConfiguration>();
    Ref<ContentManagerConfiguration> configuration_ = New<ContentManagerConfiguration>();
    Ref<ServiceCaller> caller_ = New<ServiceCaller>(
        client_, New<HttpStack>(System::MakeHttpClient()), New<TestAccess>(), New<Logger>(LogLevel::Info)
    );
    Ref<ContentApi> api_ = New<ContentApi>(caller_, configuration_);
};
} // namespace

TEST_F(ContentTest, EachKindOfQueryHasItsForm) {
    const struct {
        ContentQuery Query;
        QByteArray Sent;
    } cases[]{
        {{"getSet", RestQuery{{{"setId", "a b/?#"}, {"region", "zh-Hant"}, {"other", "x"}, {"page", "1"}}}},
         "GET /set/a%20b%2F%3F%23?region=zh-Hant&page=1\r\n"},
        {SearchQuery(GraphQlQuery{.Query = "{ a(b: 1) }"}),
         "GET /search?query=%7B%20a%28b%3A%201%29%20%7D\r\n"},
        {SearchQuery(GraphQlQuery{"{a}", "A&B", {{"text", "x+y"}}}),
         "GET /search?query=%7Ba%7D&operationName=A%26B&variables=%7B%22text%22%3A%22x%2By%22%7D\r\n"},
        {{"suggest", GraphQlPersistedQuery{.QueryId = "core/suggest", .Variables = {{"n", 1}}}},
         "GET /stored/core/suggest?variables=%7B%22n%22%3A1%7D\r\n"},
        {{"suggestPersisted", GraphQlPersistedQuery{.QueryId = "a"}}, "GET /stored/a\r\n"},
        {AddToWatchlistQuery({}),
         "POST /changes/core/add\r\n"
         R"({"id":"core/add","variables":{"contentIds":[]}})"},
    };
    for (const auto& [query, sent] : cases)
        EXPECT_EQ(Sent(query), sent);
    // Addresses of exactly the limit still go; longer ones are posted to the same place.
    const ContentQuery query = SearchQuery(GraphQlQuery{.Query = "{ a }", .OperationName = "A"});
    const QString address = client_->Endpoints.At("search")->Href + "?query=%7B%20a%20%7D&operationName=A";
    client_->Extras->UrlSizeLimit = int(address.size());
    EXPECT_TRUE(Sent(query).startsWith("GET /search?"));
    client_->Extras->UrlSizeLimit = int(address.size()) - 1;
    EXPECT_EQ(
        Sent(query),
        "POST /search\r\n"
        R"({"query":"{ a }","operationName":"A"})"
    );
    EXPECT_TRUE(server_.Requests.last().contains("Content-Type: application/json\r\n"));
}

TEST_F(ContentTest, HeadersCarryWhatOverridesTheCatalogue) {
    ContentQuery query = SearchQuery(GraphQlQuery{.Query = "q"});
    query.Overrides = {DateTime::Parse(u"2021-03-05T14:07:09.25Z"), " "};
    query.ContentTransactionId = "7";
    Sent(query);
    EXPECT_TRUE(server_.Requests.last().contains("Authorization: Bearer token-1\r\n"));
    EXPECT_TRUE(server_.Requests.last().contains("X-DELOREAN: 2021-03-05T14:07:09Z\r\n"));
    EXPECT_TRUE(server_.Requests.last().contains("X-Content-Transaction-ID: id 7\r\n"));
    EXPECT_FALSE(server_.Requests.last().contains("X-GEO-OVERRIDE"));
    Sent({"getSet", RestQuery{}});
    EXPECT_FALSE(server_.Requests.last().contains("Authorization"));
}

TEST_F(ContentTest, RefusalsAreWhatTheApplicationKnows) {
    const ContentQuery query = {"getSet", RestQuery{}};
    const std::pair<QByteArray, QString> cases[]{
        {"400 Bad", "InvalidRequestException"},
        {"404 No", "UnexpectedErrorException"},
        {"503 Busy", "TemporarilyUnavailableException"},
    };
    for (const auto& [status, failure] : cases) {
        server_.Answer(status, R"({"errors":[{"code":"why"}]})");
        EXPECT_EQ(FailureOf(query), failure);
    }
    // Nothing is sent without an endpoint, a value or an id.
    const qsizetype sent = server_.Requests.size();
    EXPECT_EQ(FailureOf({"unknown", RestQuery{}}), "KeyNotFound");
    EXPECT_EQ(FailureOf({"getSet", RestQuery{{{"setId", {}}}}}), "ArgumentNull");
    EXPECT_EQ(FailureOf(ClearWatchlistQuery()), "ArgumentNull");
    EXPECT_EQ(server_.Requests.size(), sent);
}

TEST_F(ContentTest, SuggestionsStayWithinTheirAddress) {
    server_.Answer("200 OK", R"({"suggestions":["a","b"]})");
    EXPECT_EQ(RunToEnd(api_->GetSearchSuggestionsAsync("titles", "a/b?c#d")).size(), 2u);
    EXPECT_TRUE(server_.Requests.last().startsWith("GET /suggest/titles/a%2Fb%3Fc%23d?limit=&filter= HTTP"));
    EXPECT_THROW(RunToEnd(api_->GetSearchSuggestionsAsync("titles", "a", -1)), ArgumentFailure);
    server_.Answer("400 Bad", "{}");
    EXPECT_THROW(
        RunToEnd(api_->GetSearchSuggestionsAsync("titles", "a", 0, "x&y")), UnexpectedErrorException
    );
    EXPECT_TRUE(server_.Requests.last().startsWith("GET /suggest/titles/a?limit=0&filter=x%26y HTTP"));
}

// ---- Against the whole service

TEST_F(LocalSessionTest, TheCatalogueAnswersEachKindOfQuery) {
    const auto session = Start();
    LogIn(session);
    const auto profiles = RunToEnd(session->UserProfileApi->GetUserProfilesAsync());
    RunToEnd(session->UserProfileApi->SetActiveUserProfileAsync(profiles[0]));
    const auto ask = [&session](const ContentQuery& query) {
        return RunToEnd(session->Content->QueryAsync(query));
    };
    const ContentQuery home = {"getCollection", RestQuery{{{"slug", "home"}}}};
    EXPECT_TRUE(ask(home).startsWith(R"({"data":{"Collection":)"));
    const auto suggested = RunToEnd(session->Content->GetSearchSuggestionsAsync("titles", "the", 5));
    EXPECT_FALSE(suggested.empty());
    EXPECT_TRUE(ask({"autoSuggest", GraphQlPersistedQuery{"core/suggest", {}, {{"prefix", suggested[0]}}}}
    ).contains(suggested[0].toUtf8()));

    QStringList ids;
    const Json found = Json::Parse(ask({"getSiteSearch", RestQuery{{{"query", "the"}, {"pageSize", "2"}}}}));
    for (const Json& hit : found[u"data"][u"Search"][u"hits"].Members())
        ids += (hit[u"contentId"].IsNull() ? hit[u"seriesId"] : hit[u"contentId"]).ToText();
    const auto watchlist = [&](const ContentQuery& change) {
        return Json::Parse(ask(change))[u"data"][u"watchlist"].Members().size();
    };
    EXPECT_EQ(watchlist(AddToWatchlistQuery(ids)), 2u);
    EXPECT_EQ(watchlist(RemoveFromWatchlistQuery({ids[0]})), 1u);
    EXPECT_EQ(watchlist(ClearWatchlistQuery()), 0u);
    EXPECT_TRUE(Testing::Throws<InvalidRequestException>(
        session->Content->QueryAsync(AddToWatchlistQuery({"nothing"}))
    ));
    EXPECT_FALSE(RunToEnd(session->CreateCustomerSupportCodeAsync()).isEmpty());
}
