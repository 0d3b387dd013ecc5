#include "GeoProvider.h"

#include "Kest/Sdk/Errors/ApiExceptions.h"

namespace Kest::Sdk {

Task<std::optional<GeoLocation>> GeoProvider::GetGeoLocationAsync(CancellationToken cancellation) {
    const auto location = co_await locator_->LocateAsync(cancellation);
    if (!location && isGeoLocationRequired_)
        throw LocationAcquisitionException();
    co_return location;
}

} // namespace Kest::Sdk
