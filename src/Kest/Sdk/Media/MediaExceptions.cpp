/*
 * Translates the media service's refusals twice: into exceptions for the application and into
 * codes for telemetry. For the application, PayloadErrorCases and ThumbnailErrorCases pair service
 * exceptions with their replacements, and the operations in MediaApi.cpp use these lists. A
 * forbidden answer goes through MakeNotAllowed, whose exception looks up each reason in the
 * NotAllowed table. Telemetry takes a separate path through GetMediaFetchError, which has its own
 * table and reduces a failure to a single code.
 */
#include "MediaExceptions.h"

#include "ReasonCodes.h"

namespace Kest::Sdk::Media {

using namespace Services::Media;
using namespace ReasonCodes;
using Error = MediaNotAllowedErrors;

namespace {
// Plain integers, so that the table can combine them with | and Meaning can test them with &. This
// needs a bit of its own for each value of Refused.
constexpr int Payload = int(Refused::Payload);
constexpr int Thumbnails = int(Refused::Thumbnails);
constexpr int Key = int(Refused::Key);
constexpr int Licence = int(Refused::Licence);

// Where says for which requests a code has its meaning. A code that is missing here, or lacks the
// bit of the request, comes out as Unknown, so a new code needs a row with all its places.
constexpr struct {
    const char* Code;
    Error Meaning;
    int Where;
} NotAllowed[]{
    {GetMediaKey::NotEntitled, Error::NotEntitled, Payload | Key | Licence},
    {GetMediaKey::Blackout, Error::Blackout, Payload | Key | Licence},
    {GetMediaKey::KidsModeEnabled, Error::KidsModeEnabled, Payload | Key | Licence},
    {GetMediaKey::StreamConcurrencyViolation, Error::StreamConcurrencyViolation, Payload | Key | Licence},
    {GetMediaKey::ParentalControlsRestricted, Error::ParentalControlsRestricted, Payload | Key | Licence},
    {GetMediaKey::PinMissing, Error::ProfilePinMissing, Payload | Thumbnails | Key | Licence},
    {GetMediaKey::PinExpired, Error::PinExpired, Payload | Thumbnails | Key | Licence},
    {GetMediaKey::AgeNotVerified, Error::AgeNotVerified, Payload | Thumbnails | Key | Licence},
    {GetMediaKey::ProfileMissing, Error::ProfileMissing, Payload | Thumbnails | Key | Licence},
    {GetMediaKey::AgeNotVerifiedKr, Error::AgeNotVerifiedKr, Payload | Thumbnails | Key | Licence},
    {GetMediaKey::NotPermittedOffline, Error::OfflineNotPermitted, Key | Licence},
    {GetMediaKey::SecurityLevelInsufficient, Error::Downgrade, Key | Licence},
    {GetMediaKey::Downgrade, Error::Downgrade, Key | Licence},
    {GetMediaKey::Rejected, Error::Rejected, Key | Licence},
    {GetMediaKey::SecurityLevelViolation, Error::SecurityLevelViolation, Licence},
    {GetMediaKey::ClientRevoked, Error::ClientRevoked, Licence},
    {GetMediaKey::ClockSyncError, Error::ClockSyncError, Licence},
    {GetMediaKey::UnspecifiedDrmError, Error::UnspecifiedDrmError, Licence},
};

// The meanings are flags, since one answer can give several of these reasons.
constexpr struct {
    const char* Code;
    MediaUnavailableErrors Meaning;
} Unavailable[]{
    {GetMediaPayload::MediaNotPlayable, MediaUnavailableErrors::NotPlayable},
    {GetMediaPayload::MediaMissing, MediaUnavailableErrors::Missing},
    {GetMediaPayload::ChannelNotFound, MediaUnavailableErrors::ChannelNotFound},
    {GetMediaPayload::ChannelNoAiring, MediaUnavailableErrors::ChannelNoAiring},
};

Error Meaning(const QString& code, Refused what) {
    // Code and place must both fit: a blackout on a payload is Blackout, but on thumbnails it is
    // Unknown, because that row lacks the Thumbnails bit. The & binds tighter than the &&, so no
    // parentheses are needed.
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
    // The base class is constructed first, so Reasons can be read here. Each reason gives its own
    // entry, in the service's order and with its description; repeated ones are kept.
    for (const Ref<ErrorReason>& reason : Reasons) {
        const Error error = Meaning(reason->Code, what);
        // For thumbnails, unknown reasons are dropped. For the other requests they stay as
        // Unknown, so there the list is empty only if the service gave no reason at all.
        if (what != Refused::Thumbnails || error != Error::Unknown)
            Errors.push_back({error, reason->Description});
    }
}

MediaUnavailableException::MediaUnavailableException(Caught inner)
    : ServiceException("mediaUnavailable", 0x80040013, "Requested media is unavailable.", std::move(inner)),
      Errors(0) {
    // Goes through the table, not the reasons, so a repeated reason changes nothing. Missing media
    // together with an unknown channel sets both flags; with no known reason the value stays 0 and
    // the exception is still made.
    for (const auto& row : Unavailable)
        if (FindReason(Reasons, QString(row.Code)))
            Errors |= int(row.Meaning);
}

// ---- Which refusal becomes which failure

// Without a reason that the application knows there is nothing to tell the user.
template <Refused What>
static std::exception_ptr MakeNotAllowed(const Caught& inner) {
    // The exception is built first, because only its constructor finds out which reasons count. A
    // thumbnail refusal with nothing but a blackout has no entries and becomes
    // UnexpectedErrorException. The request is a template argument so that each version is a
    // function of the failure alone, as the case lists need it.
    const MediaNotAllowedException refused(What, inner);
    return refused.Errors.empty() ? std::make_exception_ptr(UnexpectedErrorException(inner))
                                  : std::make_exception_ptr(refused);
}

const std::vector<ErrorCase>& PayloadErrorCases() {
    // Built at the first call and kept until the program ends, so the returned reference stays
    // valid. Two cases share the unauthorized exception and differ by reason code. The forbidden
    // and not-found cases name no code; their exceptions sort out the reasons themselves.
    static const std::vector<ErrorCase> cases{
        Case<MediaPayloadBadRequestException, MediaExperienceContextBodyInvalidException>(
            GetMediaPayload::ExperienceContextBodyInvalid
        ),
        Case<MediaPayloadUnauthorizedException, ExpiredAuthorizationException>(
            GetMediaPayload::AccessTokenExpired
        ),
        Case<MediaPayloadUnauthorizedException, LoginRequiredException>(GetMediaPayload::LoginRequired),
        {Detail::Is<MediaPayloadForbiddenException>, {}, MakeNotAllowed<Refused::Payload>},
        Case<MediaPayloadNotFoundException, MediaUnavailableException>(),
    };
    return cases;
}

const std::vector<ErrorCase>& ThumbnailErrorCases() {
    // One list for both thumbnail operations, hence a forbidden case for the set and one for the
    // file. The not-found case applies only with the reason named here.
    static const std::vector<ErrorCase> cases{
        {Detail::Is<GetBifThumbnailSetForbiddenException>, {}, MakeNotAllowed<Refused::Thumbnails>},
        {Detail::Is<DownloadBifThumbnailSetForbiddenException>, {}, MakeNotAllowed<Refused::Thumbnails>},
        Case<GetBifThumbnailSetNotFoundException, ThumbnailsNotAvailableException>(
            GetThumbnailSet::ThumbnailsUnavailable
        ),
    };
    return cases;
}

// ---- Telemetry

// The first that fits, whatever the order of the service's reasons.
static MediaFetchError GetForbiddenError(const Services::ServiceException& refused) {
    // The order of the rows is the order of precedence, so moving a row changes what telemetry
    // reports. If an answer names both a missing PIN and an unverified age, AgeNotVerified is
    // returned.
    static constexpr struct {
        const char* Code;
        MediaFetchError Error;
    } Codes[]{
        {GetMediaPayload::AgeNotVerified, MediaFetchError::AgeNotVerified},
        {GetMediaPayload::Blackout, MediaFetchError::Blackout},
        {GetMediaPayload::StreamConcurrencyViolation, MediaFetchError::Concurrency},
        {GetMediaPayload::NotEntitled, MediaFetchError::NotEntitled},
        {GetMediaPayload::KidsModeEnabled, MediaFetchError::Pcon},
        {GetMediaPayload::ParentalControlsRestricted, MediaFetchError::ParentalControlsRestricted},
        {GetMediaPayload::PinExpired, MediaFetchError::PinExpired},
        {GetMediaPayload::ProfileMissing, MediaFetchError::ProfileMissing},
        {GetMediaPayload::PinMissing, MediaFetchError::ProfilePinMissing},
    };
    for (const auto& row : Codes)
        if (refused.HasReason(QString(row.Code)))
            return row.Error;
    // Still a refusal, only without a reason from the table.
    return MediaFetchError::MediaNotAllowed;
}

MediaFetchError GetMediaFetchError(const Caught& failure) {
    // The checks look for the service's own exception types, so this needs the failure as it was
    // before the case lists replaced it.
    if (const auto* forbidden = failure.As<MediaPayloadForbiddenException>())
        return GetForbiddenError(*forbidden);
    if (const auto* unauthorized = failure.As<MediaPayloadUnauthorizedException>()) {
        // An expired token is looked for first and wins if both reasons are present. Any other
        // unauthorized answer counts as unexpected.
        if (unauthorized->HasReason(QString(GetMediaPayload::AccessTokenExpired)))
            return MediaFetchError::AuthorizationExpired;
        if (unauthorized->HasReason(QString(GetMediaPayload::LoginRequired)))
            return MediaFetchError::LoginRequired;
        return MediaFetchError::UnexpectedError;
    }
    if (failure.As<MediaPayloadNotFoundException>())
        return MediaFetchError::ContentNotAvailable;
    if (failure.As<LocationAcquisitionException>())
        return MediaFetchError::LocationAcquisitionError;
    if (failure.As<LocationNotAllowedException>())
        return MediaFetchError::LocationNotAllowed;
    // The reason "forbidden" marks the block as temporary; without it the block is reported as a
    // plain one.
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
    // Whatever matched no type above ends here, so a new kind of failure needs its own check to be
    // told apart.
    return MediaFetchError::UnexpectedError;
}

} // namespace Kest::Sdk::Media
