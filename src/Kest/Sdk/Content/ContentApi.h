#pragma once
// ContentApi: the catalogue, the watchlist and search. It hands on what the service answers as it came: large
// answers are best read on a worker.
//     const QByteArray answer = co_await content->QueryAsync(query, cancellation);
//     const auto set = co_await OnWorker([answer] { return FromJson<SetResponse>(Json::Parse(answer)); });

#include "ContentQuery.h"
#include "Kest/Sdk/Configuration/SectionConfigurations.h"
#include "Kest/Sdk/Net/ServiceCaller.h"

namespace Kest::Sdk::Content {

class IContentApi {
public:
    virtual ~IContentApi() = default;

    // The answer's JSON. A query that the service rejects fails with InvalidRequestException.
    virtual Task<QByteArray> QueryAsync(ContentQuery query, CancellationToken cancellation = {}) = 0;
};

class ContentApi : public Object, public IContentApi {
public:
    ContentApi(Ref<ServiceCaller> content, Ref<ContentManagerConfiguration> configuration);

    Task<QByteArray> QueryAsync(ContentQuery query, CancellationToken cancellation = {}) override;
    Task<List<QString>> GetSearchSuggestionsAsync(
        QString suggestionSet,
        QString query,
        std::optional<int> limit = {},
        QString filter = {},
        CancellationToken cancellation = {}
    );

private:
    ServiceRequest Ask(const QString& context, const RestQuery& query) const;
    ServiceRequest Ask(const QString& context, const GraphQlQuery& query) const;
    ServiceRequest Ask(const QString& context, const GraphQlPersistedQuery& query) const;
    bool FitsAddress(const QString& address) const;

    Ref<ServiceCaller> content_;
    Ref<ContentManagerConfiguration> configuration_;
};

} // namespace Kest::Sdk::Content
