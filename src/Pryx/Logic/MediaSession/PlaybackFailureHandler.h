#pragma once
// PlaybackFailureHandler: tells the user why a playback has ended, and leads away from the player.

#include "Platform/System/Connectivity.h"
#include "PlaybackPlace.h"
#include "Pryx/Logic/Navigation/NavigationService.h"
#include "Pryx/Logic/Shell/IErrorService.h"
#include "Pryx/Logic/Shell/IMessageService.h"
#include "Pryx/Logic/Shell/IStartupService.h"

namespace Pryx::Logic {

// No server has answered, or not in time.
bool IsLostConnection(const Caught& failure);

class PlaybackFailureHandler : public Object {
public:
    struct Needs {
        Ref<IMessageService> Messages;
        Ref<INavigationService> Navigation;
        Ref<IStartupService> Startup;
        Ref<IErrorService> Errors;
        Ref<System::IConnectivity> Connectivity;
    };

    explicit PlaybackFailureHandler(Needs needs) : needs_(std::move(needs)) {}

    // The second failure is what the service has said when it was last asked for a key or a licence; often
    // absent. Tried again, the title goes on at the place, with the sound if one is wanted. Cancelling closes
    // the message and leads nowhere.
    Task<> HandleAsync(
        Caught failure,
        Caught mediaUpdateFailure,
        PlaybackPlace place,
        Ref<SoundChoice> sound,
        CancellationToken cancellation
    );

    void PlayAgain(const PlaybackPlace& place, const Ref<SoundChoice>& sound); // with a session of its own

private:
    struct Reaction {
        std::optional<MessageType> Message;
        std::optional<NavigationPage> Page; // none: back
    };

    Reaction ReactionTo(const Caught& failure, const Caught& mediaUpdateFailure) const;
    Reaction ReactionToRefusal(const Caught& refusal) const;
    Reaction ReactionToLostConnection() const;

    Needs needs_;
};

} // namespace Pryx::Logic
