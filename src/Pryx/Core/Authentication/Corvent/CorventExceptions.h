#pragma once
// Failures of the identity service.

#include "Models/VannicError.h"
#include "Pryx/Core/ServiceFailures.h"

namespace Pryx::Core::Authentication::Corvent {

// A refusal. Its message lists the errors for developers; the user reads the text of the primary one.
struct VannicException : ServiceResponseException {
    explicit VannicException(Ref<VannicError> error, Ref<Record> responseData = {});

    static QString GetCorventErrorMessage(const Ref<VannicError>& error);

    Ref<CorventServiceError> GetPrimaryError() const; // absent when it names none
    bool IsPrimaryErrorCode(ErrorCodeType code) const;
    bool IsAccountLocked() const;

    Ref<VannicError> Error;   // absent when the service gave no reason
    Ref<Record> ResponseData; // what the operation would have answered, where the service sent it anyway
};

FAILURE(AuthenticationFailedException, ServiceResponseException, "Authentication failed")
FAILURE(AuthenticationRefreshException, ServiceResponseException, "Authentication refresh")
FAILURE(AuthenticationTimeoutException, ServiceResponseException, "Authentication timeout")

struct VeliskLoginExceptionBase : ServiceResponseException {
    explicit VeliskLoginExceptionBase(QString errorMessage = {})
        : ServiceResponseException("Velisk Login Error"),
          ErrorMessage(std::move(errorMessage)) {}

    QString ErrorMessage; // in the words of the service
};

struct VeliskLoginBadRequestException : VeliskLoginExceptionBase {
    using VeliskLoginExceptionBase::VeliskLoginExceptionBase;
};

struct VeliskLoginNotFoundException : VeliskLoginExceptionBase {
    using VeliskLoginExceptionBase::VeliskLoginExceptionBase;
};

struct VeliskLoginGoneException : VeliskLoginExceptionBase {
    using VeliskLoginExceptionBase::VeliskLoginExceptionBase;
};

struct VeliskLoginFailedException : VeliskLoginExceptionBase {
    using VeliskLoginExceptionBase::VeliskLoginExceptionBase;
};

} // namespace Pryx::Core::Authentication::Corvent
