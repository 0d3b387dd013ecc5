#pragma once
// Failures of the services that the application talks to by itself.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Core {

FAILURE(ServiceResponseException, Failure, "Unexpected service response.")
FAILURE(ContentException, ServiceResponseException, "Error parsing content.")
FAILURE(UnexpectedServiceException, ServiceResponseException, "Unexpected server error.")

QString NameOfStatus(int httpStatus); // "NotFound"; the number when it has no name

} // namespace Pryx::Core
