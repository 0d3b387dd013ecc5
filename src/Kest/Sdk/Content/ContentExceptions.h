#pragma once
// How the content service refuses a query.

#include "Kest/Sdk/Errors/ApiExceptions.h"

namespace Kest::Sdk::Services::Content {
FAILURE(QueryBadRequestException, BadRequestException, "The content request was invalid.")
} // namespace Kest::Sdk::Services::Content

namespace Kest::Sdk::Content {
API_FAILURE(InvalidRequestException, "invalidRequest", 0x80040090, "The content request was invalid.")
} // namespace Kest::Sdk::Content
