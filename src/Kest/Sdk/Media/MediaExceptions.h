/*
 * Names failures at two levels. The service-layer types stand for one operation refused in one
 * way, and MediaManager's answer tables choose among them by HTTP status. The application-level
 * types carry a code and a message, or a set of reasons gathered from the caught failure.
 * GetMediaFetchError serves a third reader, telemetry, which wants a single value.
 */
#pragma once
// Why a title cannot be played: what the application sees, and how the media service refuses a request.

#include "Kest/Sdk/Net/ServiceCaller.h"
#include "Kest/Sdk/Telemetry/QosEvents.h"

namespace Kest::Sdk::Services::Media {

SERVICE_FAILURE(MediaPayloadBadRequestException, BadRequestException)
SERVICE_FAILURE(MediaPayloadUnauthorizedException, UnauthorizedException)
SERVICE_FAILURE(MediaPayloadForbiddenException, ForbiddenException)
SERVICE_FAILURE(MediaPayloadNotFoundException, NotFoundException)
SERVICE_FAILURE(GetBifThumbnailSetForbiddenException, ForbiddenException)
SERVICE_FAILURE(GetBifThumbnailSetNotFoundException, NotFoundException)
SERVICE_FAILURE(DownloadBifThumbnailSetForbiddenException, ForbiddenException)
SERVICE_FAILURE(GetMediaKeyBadRequestException, BadRequestException)
SERVICE_FAILURE(GetMediaKeyUnauthorizedException, UnauthorizedException)
SERVICE_FAILURE(GetMediaKeyForbiddenException, ForbiddenException)
SERVICE_FAILURE(GetMediaKeyNotFoundException, NotFoundException)

} // namespace Kest::Sdk::Services::Media

namespace Kest::Sdk::Media {

// clang-format off
API_FAILURE(LoginRequiredException, "loginRequired", 0x80040015,
    "User is not permitted to play the requested media without authentication.")
API_FAILURE(ExpiredAuthorizationException, "authorizationExpired", 0x80040010,
    "User's authorization has expired and must be refreshed or recreated to playback media.")
API_FAILURE(MediaKeyNotFoundException, "keyNotFound", 0x80040014, "Requested media key could not be found.")
API_FAILURE(ThumbnailsNotAvailableException, "thumbnailsNotAvailable", 0x80040016,
    "Thumbnails are unavailable for the given media")
API_FAILURE(MediaExperienceContextBodyInvalidException, "mediaExperienceContextBodyInvalid", 0x80040017,
    "Media experience context body invalid.")

ENUM(MediaNotAllowedErrors, Unknown, NotEntitled, Blackout, KidsModeEnabled, StreamConcurrencyViolation,
    SecurityLevelViolation, ClientRevoked, ClockSyncError, OfflineNotPermitted, UnspecifiedDrmError,
    ParentalControlsRestricted, Downgrade, Rejected, ProfilePinMissing, PinExpired, AgeNotVerified, ProfileMissing,
    AgeNotVerifiedKr)
// clang-format on

struct MediaNotAllowedError {
    MediaNotAllowedErrors Error;
    QString Description;
};

// Which of the service's codes mean something depends on what was asked for.
enum class Refused { Payload = 1, Thumbnails = 2, Key = 4, Licence = 8 };

// Needs to be told what was asked for, because that decides how the codes inside the caught
// failure are read.
struct MediaNotAllowedException : ServiceException {
    MediaNotAllowedException(Refused what, Caught inner);

    std::vector<MediaNotAllowedError> Errors; // one for each reason, in their order
};

// Powers of two, so that several reasons fit into one int: Missing with ChannelNoAiring is 2 | 8 =
// 10. Unknown has no bit, so it must be tested with == 0 and not with a mask. A new reason takes
// the next free bit, 16.
enum class MediaUnavailableErrors {
    Unknown = 0,
    NotPlayable = 1,
    Missing = 2,
    ChannelNotFound = 4,
    ChannelNoAiring = 8
};

// PrepareAsync builds this from an empty Caught when there is no stream, so the constructor has to
// accept one.
struct MediaUnavailableException : ServiceException {
    explicit MediaUnavailableException(Caught inner);

    int Errors; // bits of MediaUnavailableErrors
};

const std::vector<ErrorCase>& PayloadErrorCases();
const std::vector<ErrorCase>& ThumbnailErrorCases();

// GetMediaItemAsync passes whatever failure it caught, so types not declared here can arrive too.
MediaFetchError GetMediaFetchError(const Caught& failure); // as telemetry names it

} // namespace Kest::Sdk::Media
