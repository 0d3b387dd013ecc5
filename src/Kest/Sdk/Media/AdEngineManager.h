#pragma once
// AdEngineManager: tells the service that puts advertisements into streams who is watching. Its cookies then
// go with the requests of the player.

#include "Kest/Sdk/Environment/GeoProvider.h"
#include "Kest/Sdk/Net/ServiceCaller.h"
#include "MediaItem.h"

namespace Kest::Sdk::Media {

class IAdEngineManager {
public:
    virtual ~IAdEngineManager() = default;
    virtual Task<> UpdateCookiesAsync(Ref<MediaItem> mediaItem, CancellationToken cancellation) = 0;
};

class AdEngineManager : public Object, public IAdEngineManager {
public:
    AdEngineManager(
        Ref<ServiceCaller> caller,
        Ref<EnvironmentInfo> environment,
        Ref<IGeoProvider> geo, // may be absent
        Ref<AdEngineServiceConfiguration> configuration,
        Ref<Logger> logger
    );

    // Playback goes on without it when the service or the network has trouble.
    Task<> UpdateCookiesAsync(Ref<MediaItem> mediaItem, CancellationToken cancellation) override;

private:
    using Entries = std::vector<Dict<QString>::Entry>; // names may repeat

    Task<Entries> GetDeviceAsync(CancellationToken cancellation) const;
    Entries GetTargeting(const MediaItem& mediaItem) const;

    Ref<ServiceCaller> caller_;
    Ref<EnvironmentInfo> environment_;
    Ref<IGeoProvider> geo_;
    Ref<AdEngineServiceConfiguration> configuration_;
    Ref<Logger> logger_;
};

} // namespace Kest::Sdk::Media
