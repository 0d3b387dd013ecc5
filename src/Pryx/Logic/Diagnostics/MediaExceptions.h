#pragma once
// Why the service does not let a title be played, as the error service tells the cases apart.

#include "Kest/Sdk/Errors/ApiExceptions.h"

namespace Pryx::Logic::Media {

// clang-format off
#define MEDIA_FAILURE(Class_, Message_) API_FAILURE(Class_, "", ::Foundation::Failure::GeneralCode, Message_)

MEDIA_FAILURE(NotEntitledException, "User is not entitled to play the requested media.")
MEDIA_FAILURE(KidsModeEnabledException,
    "User is not permitted to play the requested media due to kids mode being enabled.")
MEDIA_FAILURE(StreamConcurrencyViolationException,
    "User is not permitted to play the requested media due to stream concurrency violation.")
MEDIA_FAILURE(ParentalControlsRestrictedException,
    "User is not permitted to play the requested media due to parental controls restrictions.")
MEDIA_FAILURE(LoginRequiredException, "User is not permitted to play the requested media without authentication.")

#undef MEDIA_FAILURE
// clang-format on

struct BlackoutException : Kest::Sdk::ServiceException {
    explicit BlackoutException(Caught inner = {}, QStringList descriptions = {})
        : ServiceException(
              {},
              GeneralCode,
              "User is not allowed to play the requested media in the provided location.",
              std::move(inner)
          ),
          Descriptions(std::move(descriptions)) {}

    QStringList Descriptions; // those that the service gave
};

} // namespace Pryx::Logic::Media
