#include "Failures.h"

#include "Pryx/Core/Logger.h"

namespace Pryx::Logic {

using Kest::Sdk::ErrorReasons;

ErrorReasons GetErrorReasons(const Caught& failure) {
    const auto* service = FindServiceException(failure);
    return service ? service->Reasons : ErrorReasons();
}

bool IsAccountGrantInvalid(const Caught& failure) {
    return bool(FindReason(GetErrorReasons(failure), u"invalid_grant", u"invalid-token"));
}

void LogDevAlertAssert(bool condition, const QString& message, const QString& context) {
    if (condition)
        return;
    const QString heading = IsBlank(context) ? QString("Assertion failed") : context + " Assertion failed";
    Core::Logger::Current()->Log(heading + ": " + message, "DevAlert", Core::LogLevel::Warning);
}

} // namespace Pryx::Logic
