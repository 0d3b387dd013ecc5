#pragma once

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

// Experiments, which change the configuration for some users.
class IFerrixService {
public:
    virtual ~IFerrixService() = default;
    virtual Task<> TrySetupExperimentsAsync(CancellationToken cancellation) = 0;
};

} // namespace Pryx::Logic
