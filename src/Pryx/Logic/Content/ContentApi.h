#pragma once
// How the catalogue is asked: what this library needs of the service client and of the one who asks.

#include "Kest/Sdk/Orchestration/Models/Session.h"

namespace Pryx::Logic {

// One question. It has either variables for the endpoint's address, or a document for a graph.
struct ContentQuery {
    QString Context;         // names the endpoint in the service client's configuration
    Dict<QString> Variables; // {name} in the address

    QString Document;      // the text of a graph query, or the id under which the service stores it
    bool IsStored = false; // the id
    Json DocumentVariables;
};

// The catalogue as of another day, or as another country has it.
struct SearchOverrides {
    std::optional<DateTime> ActiveDate;
    QString CountryCode;
};

class IContentApi {
public:
    virtual ~IContentApi() = default;

    // The answer as it came: JSON in UTF-8.
    virtual Task<QByteArray> QueryAsync(
        ContentQuery query, SearchOverrides overrides, CancellationToken cancellation
    ) = 0;
};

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
