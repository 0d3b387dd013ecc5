#pragma once

#include "Kest/Sdk/SdkSession.h"

namespace Pryx::Logic {

// For testers: settings of the service client in place of the usual ones, by the id of a published file.
class IPlenarService {
public:
    virtual ~IPlenarService() = default;
    virtual Task<Ref<Kest::Sdk::ConfigOverrides>> GetOverridesAsync(
        QString fileId,
        QString environment,
        Kest::Sdk::ConfigurationHost host,
        CancellationToken cancellation
    ) = 0; // absent when there is no such file
};

} // namespace Pryx::Logic
