#pragma once
// How the catalogue is asked: what this library needs of the service client and of the one who asks.

#include "Kest/Sdk/Content/ContentApi.h"
#include "Kest/Sdk/Orchestration/Models/Session.h"

namespace Pryx::Logic {

using Kest::Sdk::Content::ContentQuery;
using Kest::Sdk::Content::GraphQlPersistedQuery;
using Kest::Sdk::Content::GraphQlQuery;
using Kest::Sdk::Content::IContentApi;
using Kest::Sdk::Content::RestQuery;
using Kest::Sdk::Content::SearchOverrides;

// For whom the catalogue is asked.
class IContentViewer {
public:
    using Session = Kest::Sdk::Orchestration::Models::Session;

    virtual ~IContentViewer() = default;
    virtual Task<Ref<Session>> GetSessionAsync(CancellationToken cancellation) = 0;
    virtual bool IsInKidsMode() const = 0;
    virtual bool IsLiveAndUnratedContentEnabled() const = 0;
    virtual bool IsBackgroundVideoEnabled() const = 0;
};

} // namespace Pryx::Logic
