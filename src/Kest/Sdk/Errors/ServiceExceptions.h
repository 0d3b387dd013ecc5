#pragma once
// What the service layer throws: one class for each way in which a request can be refused. They never reach
// the application: ApiExceptions.h has what they become. Failures keep the namespaces under which logs know
// them.
//
// An operation declares its own failures in a line each, and its row of answers says when they are thrown:
//     SERVICE_FAILURE(CreateAccountConflictException, ConflictException)

#include "ErrorReason.h"

namespace Kest::Sdk::Services {

struct ServiceException : Failure {
    explicit ServiceException(QString message = "The service refused the request.", Caught inner = {});

    // From the body of an answer. Throws JsonFailure when the body has another shape.
    virtual void Read(const Json& body);
    bool HasReason(QStringView code, QStringView description = {}) const {
        return bool(FindReason(Reasons, code, description));
    }

    ErrorReasons Reasons;
};

#define SERVICE_FAILURE(Class_, Base_) \
    struct Class_ : Base_ { \
        using Base_::Base_; \
    };

// By status
SERVICE_FAILURE(ClientRequestException, ServiceException)
FAILURE(BadRequestException, ClientRequestException, "Incompatible data supplied to the service.")
FAILURE(UnauthorizedException, ClientRequestException, "Invalid access token.")
FAILURE(ForbiddenException, ClientRequestException, "Unauthorized access.")
FAILURE(NotFoundException, ClientRequestException, "Resource not found.")
FAILURE(ConflictException, ClientRequestException, "Resource conflict.")
FAILURE(UnsupportedMediaTypeException, ClientRequestException, "Unsupported media type received.")
FAILURE(UnprocessableException, ClientRequestException, "Unprocessable data supplied to the service.")
FAILURE(UpgradeRequiredException, ClientRequestException, "Upgrade to a different protocol required.")
FAILURE(TooManyRequestsException, ClientRequestException, "Too Many Requests.")
FAILURE(
    ServerErrorException,
    ServiceException,
    "Service is temporarily unavailable.",
    GeneralCode,
    IsTransient = true
)
FAILURE(
    ServiceRequestException, ServiceException, "Unexpected response"
) // one that the client does not understand

// What the edge in front of all services says, and what any service may say
FAILURE(
    EdgeUnauthorizedException,
    UnauthorizedException,
    "Request failed due to Edge services rejecting the security token."
)
FAILURE(RequestBlockedException, ForbiddenException, "Request failed due to IP address being blocked.")
FAILURE(
    ClientUpgradeRequiredException,
    ServiceRequestException,
    "Endpoint or data contract is no longer supported."
)
FAILURE(
    ClientUnsupportedFeatureException,
    ServiceRequestException,
    "Request failed due to the error case not being supported"
)
FAILURE(
    MediaExperienceContextBodyInvalidException,
    ServiceRequestException,
    "Request failed due to an invalid playback experience context"
)

struct TemporarilyThrottledException : TooManyRequestsException {
    explicit TemporarilyThrottledException(
        QString message = "Request failed due to IP address being temporarily throttled.", Caught inner = {}
    )
        : TooManyRequestsException(std::move(message), std::move(inner)) {}

    std::optional<int> ThrottleTimeout; // as the edge gives it
};

// No answer at all
FAILURE(NetworkException, Failure, "Invalid Connection", GeneralCode, IsTransient = true)
FAILURE(NetworkTimeoutException, NetworkException, "Timeout error")

namespace Configuration {
FAILURE(
    GetConfigurationBadRequestException,
    BadRequestException,
    "The configuration was not found. Please check the bootstrap parameters to ensure they are correct."
)
FAILURE(GetConfigurationNotFoundException, NotFoundException, "The requested configuration was not found.")
} // namespace Configuration

namespace Token {
// The token endpoint explains itself as OAuth does, with "error" and "error_description": its only reason.
struct TokenExchangeBadRequestException : BadRequestException {
    using BadRequestException::BadRequestException;
    void Read(const Json& body) override;
};

struct TokenExchangeUnauthorizedException : UnauthorizedException {
    using UnauthorizedException::UnauthorizedException;
    void Read(const Json& body) override;
};
} // namespace Token

namespace Subscription {
struct PartialCopyError : RecordOf<PartialCopyError, ErrorReason> {
    int Limit = 0;
    QString SubscriptionId;

    RECORD(FIELD(Limit, "limit"), FIELD(SubscriptionId, "subscriptionId"))
};

struct PartialCopyException : ServiceException {
    using ServiceException::ServiceException;
    void Read(const Json& body) override;

    List<Ref<PartialCopyError>> Errors;
};
} // namespace Subscription

} // namespace Kest::Sdk::Services

namespace Kest::Sdk::Net {
FAILURE(ConnectivityException, Failure, "Request failed due to a connectivity error.")
}
