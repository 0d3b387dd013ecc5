#pragma once
// What the service client's failures say. Whether a failure may be swallowed at all says Foundation: see
// Swallow and Try.

#include "Kest/Sdk/Errors/ApiExceptions.h"
#include "Kest/Sdk/Media/MediaExceptions.h"

namespace Pryx::Logic {

// The failure itself or the first one inside it; null when there is none.
template <class F>
const F* FindFailure(const Caught& failure) {
    for (const Caught* each = &failure; *each; each = &(*each)->Inner) {
        if (const F* found = each->As<F>())
            return found;
        if (!each->operator->())
            break; // a foreign exception has nothing inside
    }
    return nullptr;
}

inline const Kest::Sdk::ServiceException* FindServiceException(const Caught& failure) {
    return FindFailure<Kest::Sdk::ServiceException>(failure);
}

Kest::Sdk::ErrorReasons GetErrorReasons(const Caught& failure); // empty without any

// The account's session is over: only logging in again helps.
bool IsAccountGrantInvalid(const Caught& failure);

using Kest::Sdk::Media::MediaNotAllowedErrors;

inline bool ContainsExceptionCode(
    const Kest::Sdk::Media::MediaNotAllowedException& refusal, MediaNotAllowedErrors code
) {
    return std::ranges::any_of(refusal.Errors, [code](const auto& error) { return error.Error == code; });
}
inline bool IsProfilePinMissing(const Kest::Sdk::Media::MediaNotAllowedException& refusal) {
    return ContainsExceptionCode(refusal, MediaNotAllowedErrors::ProfilePinMissing);
}
inline bool IsProfilePinExpired(const Kest::Sdk::Media::MediaNotAllowedException& refusal) {
    return ContainsExceptionCode(refusal, MediaNotAllowedErrors::PinExpired);
}
inline bool IsSingaporeAgeNotVerified(const Kest::Sdk::Media::MediaNotAllowedException& refusal) {
    return ContainsExceptionCode(refusal, MediaNotAllowedErrors::AgeNotVerified);
}
inline bool IsKoreaAgeNotVerified(const Kest::Sdk::Media::MediaNotAllowedException& refusal) {
    return ContainsExceptionCode(refusal, MediaNotAllowedErrors::AgeNotVerifiedKr);
}

// For what must hold, but need not stop the application.
void LogDevAlertAssert(bool condition, const QString& message, const QString& context = {});

} // namespace Pryx::Logic
