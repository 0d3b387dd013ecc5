#include "ServiceFailures.h"

namespace Pryx::Core {

// clang-format off
ENUM(HttpStatusCode,
    MultipleChoices = 300, MovedPermanently, Found, SeeOther, NotModified, UseProxy,
    TemporaryRedirect = 307, PermanentRedirect,
    BadRequest = 400, Unauthorized, PaymentRequired, Forbidden, NotFound, MethodNotAllowed, NotAcceptable,
    ProxyAuthenticationRequired, RequestTimeout, Conflict, Gone, LengthRequired, PreconditionFailed,
    RequestEntityTooLarge, RequestUriTooLong, UnsupportedMediaType, RequestedRangeNotSatisfiable,
    ExpectationFailed, UnprocessableEntity = 422, Locked, FailedDependency, UpgradeRequired = 426,
    PreconditionRequired = 428, TooManyRequests, RequestHeaderFieldsTooLarge = 431,
    InternalServerError = 500, NotImplemented, BadGateway, ServiceUnavailable, GatewayTimeout,
    HttpVersionNotSupported, InsufficientStorage = 507, NetworkAuthenticationRequired = 511)
// clang-format on

QString NameOfStatus(int httpStatus) {
    return NameOf(HttpStatusCode(httpStatus));
}

} // namespace Pryx::Core
