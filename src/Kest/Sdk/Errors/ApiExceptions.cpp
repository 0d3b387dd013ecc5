/*
 * Fills the public failures that carry data taken from the failure inside them. The base
 * constructor stores the inner failure, and the derived bodies then look in it for one particular
 * service class; when it is another, their field keeps its initial value. The location error is
 * the exception, as it is worked out before the base is built.
 */
#include "ApiExceptions.h"

namespace Kest::Sdk {

ServiceException::ServiceException(QString errorCase, quint32 code, QString message, Caught inner)
    : ApiException(std::move(errorCase), code, std::move(message), std::move(inner)) {
    // Asks the member Inner, since the parameter has already been moved from.
    if (const auto* refused = Inner.As<Services::ServiceException>())
        Reasons = refused->Reasons;
}

static LocationNotAllowedError ErrorOf(const Caught& failure) {
    using enum LocationNotAllowedError;
    const auto* refused = failure.As<Services::Token::TokenExchangeBadRequestException>();
    // A failure from elsewhere, such as a GraphQL answer, counts as ForbiddenLocation.
    if (!refused)
        return ForbiddenLocation;
    const QString description = refused->Reasons.empty() ? QString() : refused->Reasons[0]->Description;
    return description == "forbidden-location" ? ForbiddenLocation
        : description == "unknown-location"    ? UnknownLocation
        : description == "unreliable-location" ? UnreliableLocation
                                               : Unrecognized;
}

// The second argument copies inner instead of moving it: arguments are evaluated in no fixed
// order, and a move could empty it before ErrorOf reads it.
LocationNotAllowedException::LocationNotAllowedException(Caught inner)
    : LocationNotAllowedException(ErrorOf(inner), inner) {}

LocationNotAllowedException::LocationNotAllowedException(LocationNotAllowedError error, Caught inner)
    : ServiceException("locationNotAllowed", 0x80040002, "Location not allowed.", std::move(inner)),
      Error(error) {}

TemporarilyThrottledException::TemporarilyThrottledException(Caught inner)
    : ServiceException(
          "throttled",
          0x80040006,
          "Request failed due to IP address being temporarily throttled.",
          std::move(inner)
      ) {
    if (const auto* throttled = Inner.As<Services::TemporarilyThrottledException>())
        ThrottleTimeout = throttled->ThrottleTimeout;
}

Account::LinkSubscriptionPartialException::LinkSubscriptionPartialException(Caught inner)
    : ServiceException(
          "linkSubscriptionPartialError", 0x80040053, "Subscription partially linked.", std::move(inner)
      ) {
    if (const auto* partial = Inner.As<Services::Subscription::PartialCopyException>())
        Errors = partial->Errors;
}

} // namespace Kest::Sdk
