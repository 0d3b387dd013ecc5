#pragma once
// ITandroService: the application's way into watching together.

#include "Pryx/Media/Tandro/ITandroApi.h"

namespace Pryx::Logic {

namespace Tandro = Pryx::Media::Tandro;

class ITandroService {
public:
    virtual ~ITandroService() = default;

    virtual const Ref<Tandro::ITandroApi>& Api() const = 0;

    // Whether this profile may watch together, here and now. False after a failure; a cancellation passes.
    virtual Task<bool> TryIsEnabledAsync(CancellationToken cancellation) = 0;
};

} // namespace Pryx::Logic
