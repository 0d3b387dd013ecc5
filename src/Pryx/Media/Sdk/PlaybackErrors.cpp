/*
 * Sorts a failure of playback into one PlaybackError for telemetry. GetPlaybackError unwraps a
 * failed source creation, hands a failed player to ErrorOf, and takes the rest through a table
 * whose rows pair a test with an answer. ErrorOf may send the inner failure back to
 * GetPlaybackError, so the rows need to know only the bare exceptions. What fits nothing is
 * Unknown.
 */
#include "PlaybackErrors.h"

#include "Kest/Sdk/Errors/ApiExceptions.h"
#include "Pryx/Media/Hls/HlsParser.h"
#include "Pryx/Media/MediaFailures.h"

namespace Pryx::Media::Sdk {

namespace Client = Kest::Sdk::Media;
using Client::MediaNotAllowedErrors;
using Kest::Sdk::PlaybackError;

namespace {
template <class... F>
bool Is(const Caught& error) {
    return (error.As<F>() || ...);
}

template <MediaNotAllowedErrors... Reasons>
bool IsRefused(const Caught& error) {
    return (IsRefusedFor(error, Reasons) || ...);
}

using enum MediaNotAllowedErrors;

// The first row that fits counts.
constexpr struct {
    bool (*Fits)(const Caught& error);
    PlaybackError Error;
} Errors[]{
    {Is<Hls::ParseHlsPlaylistFailedException>, PlaybackError::ServiceError},
    {Is<Kest::Sdk::ExpiredAuthenticationException, Client::ExpiredAuthorizationException>,
     PlaybackError::AuthorizationExpired},
    {Is<Client::LoginRequiredException>, PlaybackError::NotEntitled},
    {IsRefused<NotEntitled>, PlaybackError::NotEntitled},
    {IsRefused<Blackout>, PlaybackError::Blackout},
    {IsRefused<StreamConcurrencyViolation>, PlaybackError::Concurrency},
    {IsRefused<ParentalControlsRestricted, KidsModeEnabled, AgeNotVerified, AgeNotVerifiedKr>,
     PlaybackError::Pcon},
    {Is<Kest::Sdk::NetworkConnectionException>, PlaybackError::NetworkFailure},
    {Is<Kest::Sdk::TemporarilyUnavailableException,
        Kest::Sdk::UnexpectedErrorException,
        Kest::Sdk::RequestBlockedException>,
     PlaybackError::ServiceError},
};

PlaybackError ErrorOf(DrmErrorType type) {
    switch (type) {
    case DrmErrorType::Hdcp:
    case DrmErrorType::IncidentalHdcp: return PlaybackError::DrmHdcp;
    case DrmErrorType::Decryption: return PlaybackError::DrmDecryption;
    case DrmErrorType::ExpiredLicense: return PlaybackError::DrmExpiredLicense;
    case DrmErrorType::SecurityLevel: return PlaybackError::DrmSecurityLevel;
    // No default label, so that a compiler can point out an enumerator without a case; such a
    // value would end as DrmOther below.
    case DrmErrorType::Other: break;
    }
    return PlaybackError::DrmOther;
}

PlaybackError ErrorOf(const MediaFailedException& failure) {
    // The DRM type outranks the rest: with Hdcp and NetworkError both set, the answer is DrmHdcp.
    if (failure.DrmErrorType)
        return ErrorOf(*failure.DrmErrorType);
    if (failure.Inner.As<Streaming::MediaRefused>()) // by one server: another network may have the stream
        return PlaybackError::ServiceError;
    if (failure.Error == MediaPlayerError::NetworkError)
        return PlaybackError::NetworkFailure;
    // The inner failure is asked only when the player itself knows no better; its other errors
    // count as Unknown.
    return failure.Error == MediaPlayerError::Unknown ? GetPlaybackError(failure.Inner)
                                                      : PlaybackError::Unknown;
}
} // namespace

PlaybackError GetPlaybackError(const Caught& error) {
    if (error.As<MediaSourceCreationFailureException>())
        return GetPlaybackError(error->Inner);
    if (const auto* failure = error.As<MediaFailedException>())
        return ErrorOf(*failure);
    // The order decides when a refusal has several reasons: NotEntitled together with Blackout
    // gives NotEntitled, whose row comes first.
    for (const auto& row : Errors)
        if (row.Fits(error))
            return row.Error;
    return PlaybackError::Unknown;
}

QString GetErrorDetail(const Caught& error) {
    if (const auto* failure = error.As<IMediaFailedException>())
        return failure->GetErrorMessage();
    // A Failure gives its own message, another exception its text, and an empty Caught a null
    // string.
    return error.As<Failure>() ? error->Message : error ? error.Text() : QString();
}

bool IsRefusedFor(const Caught& error, MediaNotAllowedErrors reason) {
    const auto* refusal = error.As<Client::MediaNotAllowedException>();
    // Another type of failure gives false before Errors is touched; of several reasons, one match
    // is enough.
    return refusal &&
        std::ranges::find(refusal->Errors, reason, &Client::MediaNotAllowedError::Error) !=
        refusal->Errors.end();
}

} // namespace Pryx::Media::Sdk
