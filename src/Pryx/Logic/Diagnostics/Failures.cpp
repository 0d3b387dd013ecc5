#include "Failures.h"

namespace Pryx::Logic {

using Kest::Sdk::ErrorReasons;

ErrorReasons GetErrorReasons(const Caught& failure) {
    const auto* service = FindServiceException(failure);
    return service ? service->Reasons : ErrorReasons();
}

bool IsAccountGrantInvalid(const Caught& failure) {
    return bool(FindReason(GetErrorReasons(failure), u"invalid_grant", u"invalid-token"));
}

} // namespace Pryx::Logic
