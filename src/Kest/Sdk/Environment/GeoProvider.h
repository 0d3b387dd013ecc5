#pragma once
// GeoProvider: where the device is, for requests that the service answers by place.

#include "Platform/System/Machine.h"

namespace Kest::Sdk {

using GeoLocation = System::Location;

class IGeoProvider {
public:
    virtual ~IGeoProvider() = default;
    virtual Task<std::optional<GeoLocation>> GetGeoLocationAsync(CancellationToken cancellation = {}) = 0;
};

class GeoProvider : public Object, public IGeoProvider {
public:
    GeoProvider(Ref<System::ILocator> locator, bool isGeoLocationRequired)
        : locator_(std::move(locator)),
          isGeoLocationRequired_(isGeoLocationRequired) {}

    // When the user refuses: LocationAcquisitionException if it is required, else none.
    Task<std::optional<GeoLocation>> GetGeoLocationAsync(CancellationToken cancellation = {}) override;

private:
    Ref<System::ILocator> locator_;
    bool isGeoLocationRequired_;
};

} // namespace Kest::Sdk
