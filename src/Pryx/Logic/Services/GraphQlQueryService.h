#pragma once
// GraphQlQueryService: the queries that the application sends as documents stored with the service. The
// configuration can replace each of them, and what it asks with.

#include "Kest/Sdk/Content/ContentQuery.h"
#include "Pryx/Config/LanguageService.h"
#include "Pryx/Config/QueryConfiguration.h"
#include "Pryx/Logic/Strings/ResourceDictionaryService.h"

namespace Pryx::Logic {

struct Query {
    TimeSpan QueryResultsTtl; // for how long an answer may be used again
    Kest::Sdk::Content::QueryBuilder QueryBuilder;
};

class IGraphQlQueryService {
public:
    virtual ~IGraphQlQueryService() = default;
    virtual Query GetSearchSuggestedTermsQuery(const QString& searchTerm) const = 0;
    virtual Query GetDictionariesQuery(
        const List<Ref<ResourceDictionaryQuery>>& dictionaryQueries,
        const QString& platform,
        const QString& language
    ) const = 0;
};

class GraphQlQueryService : public Object, public IGraphQlQueryService {
public:
    GraphQlQueryService(
        Ref<Config::GraphQlConfiguration> graphQlConfiguration, Ref<Config::ILanguageService> languageService
    );

    Query GetSearchSuggestedTermsQuery(const QString& searchTerm) const override;
    Query GetDictionariesQuery(
        const List<Ref<ResourceDictionaryQuery>>& dictionaryQueries,
        const QString& platform,
        const QString& language
    ) const override;

private:
    Query CreateQuery(const QString& functionName, const QString& defaultQuery, Dict<Json> variables) const;

    Ref<Config::GraphQlConfiguration> graphQlConfiguration_;
    Ref<Config::ILanguageService> languageService_;
};

} // namespace Pryx::Logic
