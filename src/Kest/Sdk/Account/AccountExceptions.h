#pragma once
// How the account service refuses a request.

#include "Kest/Sdk/Errors/ServiceExceptions.h"

namespace Kest::Sdk::Services::Account {

SERVICE_FAILURE(CreateAccountBadRequestException, BadRequestException)
SERVICE_FAILURE(CreateAccountUnauthorizedException, UnauthorizedException)
SERVICE_FAILURE(CreateAccountConflictException, ConflictException)
SERVICE_FAILURE(GetCurrentAccountUnauthorizedException, UnauthorizedException)
SERVICE_FAILURE(GetCurrentAccountNotFoundException, NotFoundException)

} // namespace Kest::Sdk::Services::Account
