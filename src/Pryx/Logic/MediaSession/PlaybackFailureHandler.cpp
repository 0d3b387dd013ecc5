/*
 * Turns the failure that ended a playback into a message, a new attempt or a change of page.
 * HandleAsync deals with an expired login by itself. Otherwise ReactionTo weighs the two failures
 * and picks a message and a target page, with ReactionToRefusal and ReactionToLostConnection as
 * its helpers. Once the message is answered, the button decides between PlayAgain and leaving the
 * player.
 */
#include "PlaybackFailureHandler.h"

#include "Pryx/Core/HttpExtensions.h"
#include "Pryx/Logic/Diagnostics/Failures.h"
#include "Pryx/Media/MediaFailures.h"
#include "Pryx/Media/Sdk/PlaybackErrors.h"

namespace Pryx::Logic {

using namespace Pryx::Media;

// A stream failure settles the question alone: MediaRefused is an answer from a server, so it
// yields false and the other types are not tried.
bool IsLostConnection(const Caught& failure) {
    if (const auto* ofStream = FindFailure<Streaming::MediaNetworkFailure>(failure))
        return !dynamic_cast<const Streaming::MediaRefused*>(ofStream);
    return FindFailure<Core::NetworkFailedException>(failure) ||
        FindFailure<Kest::Sdk::NetworkConnectionException>(failure) ||
        FindFailure<BufferingTimeoutException>(failure) || FindFailure<MediaReadyTimeoutException>(failure);
}

Task<> PlaybackFailureHandler::HandleAsync(
    Caught failure,
    Caught mediaUpdateFailure,
    PlaybackPlace place,
    Ref<SoundChoice> sound,
    CancellationToken cancellation
) {
    // Checked before all else: the reset takes the place of message, retry and navigation.
    if (mediaUpdateFailure.As<Kest::Sdk::ExpiredAuthenticationException>()) {
        Alert("Media Update Failed Exception.", mediaUpdateFailure);
        co_return co_await TellIfItFailsAsync(needs_.Errors, needs_.Startup->HandleLogoutResetAppAsync());
    }
    const Reaction reaction = ReactionTo(failure, mediaUpdateFailure);
    auto answer = MessagePageResult::NoButtonClicked;
    if (reaction.Message)
        answer = co_await needs_.Messages->ShowAsync(*reaction.Message, cancellation);
    // Must come before the answer is used, or a cancelled message would pass as NoButtonClicked
    // and navigate back.
    ThrowIfCancelled(cancellation);
    // An empty Message equals neither type, so a silent reaction is never retried.
    const bool isRetryOffered = reaction.Message == MessageType::PlaybackError ||
        reaction.Message == MessageType::PlaybackNetworkError;
    if (isRetryOffered && answer == MessagePageResult::PrimaryButtonClicked)
        co_return PlayAgain(place, sound);
    if (!reaction.Page)
        co_return needs_.Navigation->NavigateBack();
    needs_.Navigation->NavigateToPage(*reaction.Page, {}, reaction.Page == NavigationPage::NotEntitledPage);
    // Follows the navigation, so that going back from the new page does not return to the failed
    // playback.
    needs_.Navigation->ClearNavigationHistory();
}

void PlaybackFailureHandler::PlayAgain(const PlaybackPlace& place, const Ref<SoundChoice>& sound) {
    const Value parameter = needs_.Navigation->GetCurrentPageInstance()->GetViewModel()->Parameter();
    // The place and the sound travel only in a VideoNavigation; a parameter of another kind is
    // passed on unchanged.
    if (const auto video = parameter.To<VideoNavigation>()) {
        video->ResumeFrom = place.ResumeFrom();
        video->ResumeFromPdt = place.ResumeFromPdt();
        video->Sound = sound;
        video->PageViewId.reset(); // the new page is reported as one, also after that of the next title
    }
    // Also from the page that offers the next title, which only takes over a film that plays.
    needs_.Navigation->NavigateToPage(NavigationPage::VideoPage, parameter, true);
}

PlaybackFailureHandler::Reaction PlaybackFailureHandler::ReactionTo(
    const Caught& failure, const Caught& mediaUpdateFailure
) const {
    // The order of the checks is their rank: a timeout outranks a DRM error, that outranks the
    // media update failure, and the playback failure itself is judged last.
    if (failure.As<Core::NetworkTimeoutException>())
        return ReactionToLostConnection();
    if (const auto* ofMedia = failure.As<MediaFailedException>(); ofMedia && ofMedia->DrmErrorType) {
        Alert("DRM Error", failure);
        const bool wasUnplugged = ofMedia->DrmErrorType == DrmErrorType::IncidentalHdcp;
        // The empty Reaction has neither message nor page, so HandleAsync goes back without a
        // word.
        return wasUnplugged ? Reaction() : Reaction{MessageType::DrmError};
    }
    if (mediaUpdateFailure) {
        Alert("Media Update Failed Exception.", mediaUpdateFailure);
        return IsLostConnection(mediaUpdateFailure) ? ReactionToLostConnection()
                                                    : ReactionToRefusal(mediaUpdateFailure);
    }
    if (IsLostConnection(failure))
        return ReactionToLostConnection();
    // A lost connection has returned by now, so it raises an alert only when it came as the media
    // update failure.
    Alert("Media Failed.", failure);
    if (FindFailure<Streaming::MediaCodecNotSupported>(failure))
        return {MessageType::DrmError}; // says that this device can't play it
    return {MessageType::PlaybackError};
}

PlaybackFailureHandler::Reaction PlaybackFailureHandler::ReactionToRefusal(const Caught& refusal) const {
    using Reason = Kest::Sdk::Media::MediaNotAllowedErrors;
    // The first row that matches wins. Rows without a page lead back after their message.
    constexpr std::pair<Reason, Reaction> Reactions[]{
        {Reason::NotEntitled, {MessageType::NotEntitledError, NavigationPage::NotEntitledPage}},
        {Reason::Blackout, {MessageType::BlackoutError}},
        {Reason::KidsModeEnabled, {MessageType::ParentalControlError}},
        {Reason::StreamConcurrencyViolation, {MessageType::StreamConcurrencyError}},
        {Reason::ParentalControlsRestricted, {MessageType::PconRestrictedError, NavigationPage::HomePage}},
    };
    for (const auto& [reason, reaction] : Reactions)
        if (Pryx::Media::Sdk::IsRefusedFor(refusal, reason))
            return reaction;
    return {MessageType::UnexpectedError};
}

PlaybackFailureHandler::Reaction PlaybackFailureHandler::ReactionToLostConnection() const {
    // Being online decides whether a retry is possible: PlaybackNetworkError offers one in
    // HandleAsync, while NoInternetConnectionError only leads back.
    return {
        needs_.Connectivity->IsOnline() ? MessageType::PlaybackNetworkError
                                        : MessageType::NoInternetConnectionError
    };
}

} // namespace Pryx::Logic
