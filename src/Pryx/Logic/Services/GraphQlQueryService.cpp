#include "GraphQlQueryService.h"

#include "Pryx/Logic/Strings/LanguageTag.h"

namespace Pryx::Logic {

using namespace Kest::Sdk::Content;

GraphQlQueryService::GraphQlQueryService(
    Ref<Config::GraphQlConfiguration> graphQlConfiguration, Ref<Config::ILanguageService> languageService
)
    : graphQlConfiguration_(std::move(graphQlConfiguration)),
      languageService_(std::move(languageService)) {}

Query GraphQlQueryService::GetSearchSuggestedTermsQuery(const QString& searchTerm) const {
    return CreateQuery(
        "GetSearchSuggestedTermsQuery",
        "core/suggest",
        {{"prefix", searchTerm}, {"preferredLanguage", GetPryxLanguageTag(languageService_->Language())}}
    );
}

Query GraphQlQueryService::GetDictionariesQuery(
    const List<Ref<ResourceDictionaryQuery>>& dictionaryQueries,
    const QString& platform,
    const QString& language
) const {
    Json dictionary = Json::Array();
    for (const Ref<ResourceDictionaryQuery>& query : dictionaryQueries)
        dictionary.Add(ToJson(*query));
    return CreateQuery(
        "GetDictionariesQuery",
        "core/Dictionaries",
        {{"dictionary", dictionary}, {"preferredLanguage", language}, {"platform", platform}}
    );
}

Query GraphQlQueryService::CreateQuery(
    const QString& functionName, const QString& defaultQuery, Dict<Json> variables
) const {
    const auto* found = graphQlConfiguration_->QueryOverrides.Find(functionName);
    const auto configured = found && *found ? *found : New<Config::GraphQlQueryConfiguration>();
    for (const auto& [name, value] : configured->Variables)
        variables[name] = value;
    const QString query = configured->Query.trimmed().isEmpty() ? defaultQuery : configured->Query;
    const TimeSpan ttl = configured->QueryResultsTtl.value_or(graphQlConfiguration_->DefaultQueryResultsTtl);
    if (configured->IsPersistedQuery.value_or(true))
        return {ttl, GraphQlPersistedQuery{.QueryId = query, .Variables = variables}};
    return {ttl, GraphQlQuery{.Query = query, .Variables = variables}};
}

} // namespace Pryx::Logic
