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

// What testers choose on the developer page, kept with the application's settings.
class IContentTestSettings {
public:
    virtual ~IContentTestSettings() = default;
    virtual QString ApiVersion(const QString& key) const = 0; // "Config", "v5.0" or "v5.1"
    virtual std::optional<DateTime> ActiveDate() const = 0;
    virtual void SetActiveDate(const std::optional<DateTime>& date) = 0;
};

} // namespace Pryx::Logic
