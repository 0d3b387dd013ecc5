#include "../GraphQlQueryService.h"
#include "Platform/System/Settings.h"
#include "Platform/Testing/Testing.h"
#include "Pryx/Logic/Strings/LocalizationService.h"

using namespace Pryx;
using namespace Pryx::Logic;
using namespace Kest::Sdk::Content;

static QByteArray Written(const Dict<Json>& variables) {
    Json object = Json::Object();
    for (const auto& [name, value] : variables)
        object.Add(name, value);
    return object.Write();
}

TEST(GraphQlQueryTest, TheConfigurationReplacesWhatItNames) {
    const auto languages = New<Config::ApplicationLanguages>(System::MakeSettings(), QStringList{"zh-CN"});
    const auto configuration = New<Config::GraphQlConfiguration>();
    const auto service = New<GraphQlQueryService>(configuration, New<LanguageService>(languages));
    const auto dictionary = New<ResourceDictionaryQuery>();
    dictionary->ResourceKey = "main";
    dictionary->Version = "2";

    Query query = service->GetSearchSuggestedTermsQuery("st");
    auto persisted = std::get<GraphQlPersistedQuery>(query.QueryBuilder);
    EXPECT_EQ(persisted.QueryId, "core/suggest");
    EXPECT_EQ(Written(persisted.Variables), R"({"prefix":"st","preferredLanguage":"zh-Hans"})");
    EXPECT_EQ(query.QueryResultsTtl, configuration->DefaultQueryResultsTtl);

    Fill(*configuration, Json::Parse(R"({"queryOverrides":{
        "GetDictionariesQuery":{"query":" ","variables":{"platform":"tv"}},
        "GetSearchSuggestedTermsQuery":{"query":"{a}","isPersistedQuery":false,"queryResultsTtl":"00:01:00"}
    }})"));
    persisted = std::get<GraphQlPersistedQuery>(
        service->GetDictionariesQuery({dictionary}, "desktop", "en").QueryBuilder
    );
    EXPECT_EQ(persisted.QueryId, "core/Dictionaries");
    EXPECT_EQ(
        Written(persisted.Variables),
        R"({"dictionary":[{"resourceKey":"main","version":"2"}],"preferredLanguage":"en","platform":"tv"})"
    );
    query = service->GetSearchSuggestedTermsQuery({});
    EXPECT_EQ(std::get<GraphQlQuery>(query.QueryBuilder).Query, "{a}");
    EXPECT_EQ(query.QueryResultsTtl, 1min);
}
