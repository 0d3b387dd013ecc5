/*
 * Names the refusal codes as constants, with a namespace for each operation. Shared codes sit in
 * AnyProfile and AnyPlayback, and an operation takes them in by a using directive, so
 * GetMediaKey::PinMissing is found by way of AnyPlayback and then AnyProfile. The texts are the
 * service's, so changing one would stop it from matching.
 */
#pragma once
// The codes by which the media service says why it has refused a request, by operation:
//     Case<GetMediaKeyUnauthorizedException, …>(ReasonCodes::GetMediaKey::LoginRequired)

namespace Kest::Sdk::Media::ReasonCodes {

// Several profiles may watch, and not all of them everything.
namespace AnyProfile {
// These are arrays, so compare the text: == between two of them compares addresses. With inline,
// the whole program shares one copy of each.
inline constexpr char PinMissing[] = "pin-missing";
inline constexpr char PinExpired[] = "pin-expired";
inline constexpr char AgeNotVerified[] = "age-not-verified";
// A code of its own, though it begins like the one above: match whole codes, not beginnings.
inline constexpr char AgeNotVerifiedKr[] = "age-not-verified-kr";
inline constexpr char ProfileMissing[] = "profile-missing";
} // namespace AnyProfile

namespace AnyPlayback {
using namespace AnyProfile;
inline constexpr char AccessTokenInvalid[] = "access-token.invalid";
inline constexpr char AccessTokenRequired[] = "access-token.required";
inline constexpr char AccessTokenExpired[] = "access-token.expired";
inline constexpr char LoginRequired[] = "login.required";
inline constexpr char NotEntitled[] = "not-entitled";
inline constexpr char Blackout[] = "blackout";
inline constexpr char KidsModeEnabled[] = "kids-mode-enabled";
inline constexpr char StreamConcurrencyViolation[] = "stream-concurrency-violation";
inline constexpr char ParentalControlsRestricted[] = "parental-controls-restricted";
} // namespace AnyPlayback

namespace GetMediaPayload {
using namespace AnyPlayback;
inline constexpr char PlaybackScenariosEmpty[] = "playback-scenarios.empty";
inline constexpr char PlaybackScenariosNotFoundInMedia[] = "playback-scenarios.not-found-in-media";
inline constexpr char MediaNotPlayable[] = "media.not-playable";
inline constexpr char MediaMissing[] = "media.missing";
inline constexpr char ChannelNotFound[] = "channel.not-found";
inline constexpr char ChannelNoAiring[] = "channel.no-airing";
inline constexpr char ExperienceContextBodyInvalid[] = "experience.context.body-invalid";
} // namespace GetMediaPayload

namespace GetThumbnailSet {
// This operation takes in none of the shared codes, so GetThumbnailSet::PinMissing does not
// compile.
inline constexpr char ThumbnailsUnavailable[] = "thumbnails-unavailable";
}

namespace GetBifThumbnailSet {
using namespace AnyProfile;
}

namespace GetMediaKey {
using namespace AnyPlayback;
inline constexpr char KeyNotFound[] = "key.not-found";
inline constexpr char ContentKeyNotFound[] = "content-key.not-found";
// The next code goes on from this one with .insufficient, so a search by prefix would take one for
// the other.
inline constexpr char SecurityLevelViolation[] = "security-level";
inline constexpr char SecurityLevelInsufficient[] = "security-level.insufficient";
inline constexpr char ClientRevoked[] = "client-revoked";
inline constexpr char ClockSyncError[] = "clock-sync";
inline constexpr char UnspecifiedDrmError[] = "unspecified-drm-error";
inline constexpr char NotPermittedOffline[] = "not-permitted-offline";
inline constexpr char Downgrade[] = "downgrade";
inline constexpr char Rejected[] = "rejected";
} // namespace GetMediaKey

} // namespace Kest::Sdk::Media::ReasonCodes
