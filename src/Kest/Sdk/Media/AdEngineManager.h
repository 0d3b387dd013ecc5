#pragma once
// AdEngineManager: tells the service that puts advertisements into streams who is watching. Its cookies then
// go with the requests of the player.

#include "Kest/Sdk/Environment/GeoProvider.h"
#include "Kest/Sdk/Net/ServiceCaller.h"
#include "MediaItem.h"

namespace Kest::Sdk::Media {

struct ValidationFailure : RecordOf<ValidationFailure> {
    QString InvalidValueName;

    RECORD(FIELD(InvalidValueName, "invalidValue"))
};

struct AdEngineDataError : RecordOf<AdEngineDataError> {
    Ref<Media::ValidationFailure> ValidationFailure;

    RECORD(FIELD(ValidationFailure, "validationFailure"))
};

struct UpdateCookieResult : Object {
    List<Ref<AdEngineDataError>> DataValidationFailures; // absent when all values were taken
};

class IAdEngineManager {
public:
    virtual ~IAdEngineManager() = default;
    virtual Task<> UpdateCookiesAsync(Ref<MediaItem> mediaItem, CancellationToken cancellation) = 0;
};

class AdEngineManager : public Object, public IAdEngineManager {
public:
    struct Needs {
        Ref<ServiceCaller> Caller;
        Ref<EnvironmentInfo> Environment;
        Ref<IGeoProvider> Geo; // may be absent
        Ref<AdEngineServiceConfiguration> Configuration;
        Ref<Sdk::Logger> Logger;
    };
    explicit AdEngineManager(Needs needs) : needs_(std::move(needs)) {}

    // Playback goes on without it when the service or the network has trouble.
    Task<> UpdateCookiesAsync(Ref<MediaItem> mediaItem, CancellationToken cancellation) override;

    using Entries = std::vector<Dict<QString>::Entry>; // names may repeat
    Task<Ref<UpdateCookieResult>> UpdateCookiesAsync(Entries cookieEntries, CancellationToken cancellation);

private:
    Task<Entries> GetDeviceAsync(CancellationToken cancellation) const;
    Entries GetTargeting(const MediaItem& mediaItem) const;

    const Needs needs_;
};

} // namespace Kest::Sdk::Media
