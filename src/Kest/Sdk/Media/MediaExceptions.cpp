#include "MediaExceptions.h"

namespace Kest::Sdk::Media {

using namespace Services::Media;
using Error = MediaNotAllowedErrors;

namespace {
constexpr int Payload = int(Refused::Payload);
constexpr int Thumbnails = int(Refused::Thumbnails);
constexpr int Key = int(Refused::Key);
constexpr int Licence = int(Refused::Licence);

constexpr struct {
    const char* Code;
    Error Meaning;
    int Where;
} NotAllowed[]{
    {"not-entitled", Error::NotEntitled, Payload | Key | Licence},
    {"blackout", Error::Blackout, Payload | Key | Licence},
    {"kids-mode-enabled", Error::KidsModeEnabled, Payload | Key | Licence},
    {"stream-concurrency-violation", Error::StreamConcurrencyViolation, Payload | Key | Licence},
    {"parental-controls-restricted", Error::ParentalControlsRestricted, Payload | Key | Licence},
    {"pin-missing", Error::ProfilePinMissing, Payload | Thumbnails | Key | Licence},
    {"pin-expired", Error::PinExpired, Payload | Thumbnails | Key | Licence},
    {"age-not-verified", Error::AgeNotVerified, Payload | Thumbnails | Key | Licence},
    {"profile-missing", Error::ProfileMissing, Payload | Thumbnails | Key | Licence},
    {"age-not-verified-kr", Error::AgeNotVerifiedKr, Payload | Thumbnails | Key | Licence},
    {"not-permitted-offline", Error::OfflineNotPermitted, Key | Licence},
    {"security-level.insufficient", Error::Downgrade, Key | Licence},
    {"downgrade", Error::Downgrade, Key | Licence},
    {"rejected", Error::Rejected, Key | Licence},
    {"security-level", Error::SecurityLevelViolation, Licence},
    {"client-revoked", Error::ClientRevoked, Licence},
    {"clock-sync", Error::ClockSyncError, Licence},
    {"unspecified-drm-error", Error::UnspecifiedDrmError, Licence},
};

constexpr struct {
    const char* Code;
    MediaUnavailableErrors Meaning;
} Unavailable[]{
    {"media.not-playable", MediaUnavailableErrors::NotPlayable},
    {"media.missing", MediaUnavailableErrors::Missing},
    {"channel.not-found", MediaUnavailableErrors::ChannelNotFound},
    {"channel.no-airing", MediaUnavailableErrors::ChannelNoAiring},
};

Error Meaning(const QString& code, Refused what) {
    for (const auto& row : NotAllowed)
        if (code == row.Code && row.Where & int(what))
            return row.Meaning;
    return Error::Unknown;
}
} // namespace

MediaNotAllowedException::MediaNotAllowedException(Refused what, Caught inner)
    : ServiceException(
          "mediaNotAllowed",
          0x80040012,
          "User is not allowed to play the requested media for the required license.",
          std::move(inner)
      ) {
    for (const Ref<ErrorReason>& reason : Reasons) {
        const Error error = Meaning(reason->Code, what);
        if (what != Refused::Thumbnails || error != Error::Unknown)
            Errors.push_back({error, reason->Description});
    }
}

MediaUnavailableException::MediaUnavailableException(Caught inner)
    : ServiceException("mediaUnavailable", 0x80040013, "Requested media is unavailable.", std::move(inner)),
      Errors(0) {
    for (const auto& row : Unavailable)
        if (FindReason(Reasons, QString(row.Code)))
            Errors |= int(row.Meaning);
}

// ---- Which refusal becomes which failure

// Without a reason that the application knows there is nothing to tell the user.
template <Refused What>
static std::exception_ptr MakeNotAllowed(const Caught& inner) {
    const MediaNotAllowedException refused(What, inner);
    return refused.Errors.empty() ? std::make_exception_ptr(UnexpectedErrorException(inner))
                                  : std::make_exception_ptr(refused);
}

const std::vector<ErrorCase>& PayloadErrorCases() {
    static const std::vector<ErrorCase> cases{
        Case<MediaPayloadBadRequestException, MediaExperienceContextBodyInvalidException>(
            "experience.context.body-invalid"
        ),
        Case<MediaPayloadUnauthorizedException, ExpiredAuthorizationException>("access-token.expired"),
        Case<MediaPayloadUnauthorizedException, LoginRequiredException>("login.required"),
        {Detail::Is<MediaPayloadForbiddenException>, {}, MakeNotAllowed<Refused::Payload>},
        Case<MediaPayloadNotFoundException, MediaUnavailableException>(),
    };
    return cases;
}

const std::vector<ErrorCase>& ThumbnailErrorCases() {
    static const std::vector<ErrorCase> cases{
        {Detail::Is<GetBifThumbnailSetForbiddenException>, {}, MakeNotAllowed<Refused::Thumbnails>},
        {Detail::Is<DownloadBifThumbnailSetForbiddenException>, {}, MakeNotAllowed<Refused::Thumbnails>},
        Case<GetBifThumbnailSetNotFoundException, ThumbnailsNotAvailableException>("thumbnails-unavailable"),
    };
    return cases;
}

// ---- Telemetry

// The first that fits, whatever the order of the service's reasons.
static MediaFetchError GetForbiddenError(const Services::ServiceException& refused) {
    static constexpr struct {
        const char* Code;
        MediaFetchError Error;
    } codes[]{
        {"age-not-verified", MediaFetchError::AgeNotVerified},
        {"blackout", MediaFetchError::Blackout},
        {"stream-concurrency-violation", MediaFetchError::Concurrency},
        {"not-entitled", MediaFetchError::NotEntitled},
        {"kids-mode-enabled", MediaFetchError::Pcon},
        {"parental-controls-restricted", MediaFetchError::ParentalControlsRestricted},
        {"pin-expired", MediaFetchError::PinExpired},
        {"profile-missing", MediaFetchError::ProfileMissing},
        {"pin-missing", MediaFetchError::ProfilePinMissing},
    };
    for (const auto& row : codes)
        if (refused.HasReason(QString(row.Code)))
            return row.Error;
    return MediaFetchError::MediaNotAllowed;
}

MediaFetchError GetMediaFetchError(const Caught& failure) {
    if (const auto* forbidden = failure.As<MediaPayloadForbiddenException>())
        return GetForbiddenError(*forbidden);
    if (const auto* unauthorized = failure.As<MediaPayloadUnauthorizedException>())
        return unauthorized->HasReason(u"access-token.expired") ? MediaFetchError::AuthorizationExpired
            : unauthorized->HasReason(u"login.required")        ? MediaFetchError::LoginRequired
                                                                : MediaFetchError::UnexpectedError;
    if (failure.As<MediaPayloadNotFoundException>())
        return MediaFetchError::ContentNotAvailable;
    if (failure.As<LocationAcquisitionException>())
        return MediaFetchError::LocationAcquisitionError;
    if (failure.As<LocationNotAllowedException>())
        return MediaFetchError::LocationNotAllowed;
    if (const auto* blocked = failure.As<Services::RequestBlockedException>())
        return blocked->HasReason(u"forbidden") ? MediaFetchError::RequestTemporarilyBlocked
                                                : MediaFetchError::RequestBlocked;
    if (failure.As<Services::TemporarilyThrottledException>())
        return MediaFetchError::TemporarilyThrottled;
    if (failure.As<Services::ServerErrorException>())
        return MediaFetchError::TemporarilyUnavailable;
    if (failure.As<Services::ClientUpgradeRequiredException>())
        return MediaFetchError::UpgradeRequired;
    if (failure.As<Services::NetworkException>())
        return MediaFetchError::NetworkFailure;
    return MediaFetchError::UnexpectedError;
}

} // namespace Kest::Sdk::Media
