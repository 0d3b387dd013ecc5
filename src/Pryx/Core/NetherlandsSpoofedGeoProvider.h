#pragma once
// NetherlandsSpoofedGeoProvider: for development, the device seems to stand in Amsterdam.

#include "Platform/System/Machine.h"

namespace Pryx::Core {

class NetherlandsSpoofedGeoProvider final : public Object, public System::ILocator {
public:
    Task<std::optional<System::Location>> LocateAsync(CancellationToken) override {
        co_return System::Location{.Latitude = 52.368, .Longitude = 4.9036};
    }
};

} // namespace Pryx::Core
