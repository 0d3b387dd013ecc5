#pragma once
// BriscaStateService: the id that links the events of one thing that the user did. It outlasts the way to the
// player and to what is up next, so that a playback is known by the press that began it.

#include "Pryx/Logic/Navigation/DeepLinkService.h"
#include "Pryx/Logic/Navigation/NavigationService.h"

namespace Pryx::Logic {

class BriscaStateService : public Object {
public:
    BriscaStateService(const Ref<IDeepLinkService>& deepLinks, const Ref<INavigationService>& navigation);

    static QString GenerateUuid() { return QUuid::createUuid().toString(QUuid::WithoutBraces); }

    QString GenerateInteractionId();
    QString CurrentInteractionId(); // without one it makes one, which the next interaction takes over

private:
    void ResetInteractionId();

    QString interactionId_;
    bool isReserved_ = false;
};

} // namespace Pryx::Logic
