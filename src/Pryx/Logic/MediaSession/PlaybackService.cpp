/*
 * Fetches a title and turns a refusal into the exception class that tells the application its
 * reason. The fetch is settled first, so its failure can be examined before it is thrown. The rows
 * of the table are then tried in their order, and the first whose reason is among the errors
 * throws. A success, another kind of failure or a refusal without a listed reason comes out of the
 * settled work unchanged.
 */
#include "PlaybackService.h"

#include "Kest/Sdk/Media/MediaExceptions.h"

namespace Pryx::Logic {

using namespace Kest::Sdk::Media;

namespace {
using Reason = MediaNotAllowedErrors;

template <class F>
void Throw(const Caught& refusal) {
    throw F(refusal);
}

// Of several reasons, the first one here counts. What is not here stays as it is.
constexpr struct {
    Reason Reason;
    void (*Throw)(const Caught& refusal);
} Refusals[]{
    {Reason::NotEntitled, Throw<Logic::Media::NotEntitledException>},
    {Reason::Blackout,
     [](const Caught& refusal) {
         // Several errors may be blackouts: their descriptions are gathered in order, and those of
         // other errors are left out.
         QStringList descriptions;
         for (const auto& error : refusal.As<MediaNotAllowedException>()->Errors)
             if (error.Error == Reason::Blackout)
                 descriptions += error.Description;
         throw Logic::Media::BlackoutException(refusal, descriptions);
     }},
    {Reason::KidsModeEnabled, Throw<Logic::Media::KidsModeEnabledException>},
    {Reason::StreamConcurrencyViolation, Throw<Logic::Media::StreamConcurrencyViolationException>},
    {Reason::ParentalControlsRestricted, Throw<Logic::Media::ParentalControlsRestrictedException>},
    {Reason::ProfileMissing, Throw<Kest::Sdk::UserProfile::UserProfileNotFoundException>},
};
} // namespace

Task<Ref<MediaItem>> PlaybackService::FetchMediaAsync(
    MediaDescriptor mediaDescriptor,
    Ref<PlaybackContext> playbackContext,
    PlaylistType playlistType,
    CancellationToken cancellation
) {
    const auto fetched =
        co_await Settle(media_->FetchAsync(mediaDescriptor, playbackContext, playlistType, cancellation));
    // With the errors Blackout and NotEntitled, in either order, NotEntitledException is thrown,
    // since its row comes first.
    if (const auto* refused = fetched.Failed<MediaNotAllowedException>())
        for (const auto& refusal : Refusals)
            if (std::ranges::find(refused->Errors, refusal.Reason, &MediaNotAllowedError::Error) !=
                refused->Errors.end())
                refusal.Throw(fetched.Failure);
    co_return co_await fetched.Work;
}

} // namespace Pryx::Logic
