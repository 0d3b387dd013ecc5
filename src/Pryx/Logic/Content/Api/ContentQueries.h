#pragma once
// ContentQueries: puts together what the catalogue is asked. Each endpoint is a row of the configuration;
// every question also says for whom it is.

#include "ContentApi.h"
#include "Pryx/Config/ContentConfiguration.h"
#include "Pryx/Config/LanguageService.h"
#include "Pryx/Config/QueryConfiguration.h"
#include "Pryx/Logic/Content/Model/Bookmarks.h"
#include "Pryx/Logic/Storage/LocalStorageService.h"
#include "Pryx/Logic/Strings/ResourceDictionaryService.h"

namespace Pryx::Logic {

ENUM(WatchlistRefType, Undefined, ProgramId, SeriesId, CollectionGroupId)
WIRE(WatchlistRefType, "", "programId", "seriesId", "collectionGroupId")

// The endpoint in the configuration, and the developer page's choice of its version.
struct ContentEndpoint {
    Ref<Config::RestQueryConfiguration> Config::RestConfiguration::* Entry;
    const char* VersionKey;
};

// Personalised answers are fresher when they know what was played last: with a bookmark they have an endpoint
// of their own.
struct PersonalizedEndpoint {
    ContentEndpoint Plain;
    ContentEndpoint WithBookmark;
};

// A document of the service, ready to be asked for.
struct Query {
    TimeSpan QueryResultsTtl; // for so long its answer may be used again
    Kest::Sdk::Content::QueryBuilder QueryBuilder;
};

class ContentQueries : public Object {
public:
    struct Needs {
        Ref<IContentTestSettings> TestSettings;
        Ref<Config::ILanguageService> Language;
        Ref<IContentViewer> Viewer;
        Ref<Config::ContentConfiguration> Content;
        Ref<Config::RestConfiguration> Rest;
        Ref<Config::GraphQlConfiguration> GraphQl;
    };

    explicit ContentQueries(Needs needs);

    Task<ContentQuery> CreateAsync(
        ContentEndpoint endpoint, Dict<QString> variables, CancellationToken cancellation
    );
    Task<ContentQuery> CreateAsync(
        PersonalizedEndpoint endpoint,
        Dict<QString> variables,
        Ref<BookmarkUpsert> lastBookmark, // may be absent
        CancellationToken cancellation
    );
    Task<ContentQuery> CreateSetAsync(
        QString setId, QString setType, int page, int pageSize, CancellationToken cancellation
    );

    // These are stored with the service; the configuration may name others in their place.
    Query CreateSuggestedTerms(const QString& searchTerm) const;
    Query CreateDictionaries(
        const List<Ref<ResourceDictionaryQuery>>& dictionaries,
        const QString& platform,
        const QString& language
    ) const;

private:
    QString ApiVersionFor(const ContentEndpoint& endpoint) const;
    Task<Dict<QString>> CreateDefaultVariables(QString apiVersion, CancellationToken cancellation);
    Query CreateDocument(const QString& document, Dict<Json> variables, const QString& name) const;

    const Needs needs_;
};

} // namespace Pryx::Logic
