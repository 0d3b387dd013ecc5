#pragma once
// How failures of the service layer become those that the application knows.

#include "ApiExceptions.h"
#include "GraphQlError.h"

namespace Kest::Sdk {

using MakeFailure = std::exception_ptr (*)(const Caught& inner);

template <class Public>
std::exception_ptr Make(const Caught& inner) {
    return std::make_exception_ptr(Public(inner));
}

// What every operation may fail with. Other failures come back as they are.
std::exception_ptr GetCommonException(const Caught& failure);

using GraphQlErrorCases = QHash<QString, MakeFailure>; // by the code of the service

const GraphQlErrorCases& OrchestrationErrorCases();
std::exception_ptr ProcessGraphqlException(
    const Caught& failure, const GraphQlErrorCases& errorCases = OrchestrationErrorCases()
);

} // namespace Kest::Sdk
