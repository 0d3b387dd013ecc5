/*
 * Keeps one interaction id that survives navigation to the video and up-next pages and is cleared
 * by navigation to any other page or by a deep link to the video page.
 */
#include "BriscaStateService.h"

namespace Pryx::Logic {

BriscaStateService::BriscaStateService(
    const Ref<IDeepLinkService>& deepLinks, const Ref<INavigationService>& navigation
) {
    REQUIRE(deepLinks, navigation);
    navigation->Navigated.Connect(
        this,
        [this](Core::UI::NavigatedEventArgs<NavigationFrame, NavigationPage>& args) {
            if (args.Page != NavigationPage::VideoPage && args.Page != NavigationPage::UpNextPage)
                ResetInteractionId();
        }
    );
    deepLinks->DeepLinkNavigated.Connect(this, [this](DeepLinkInfo& link) {
        if (link.Target.Page == NavigationPage::VideoPage)
            ResetInteractionId();
    });
}

QString BriscaStateService::GenerateInteractionId() {
    // An id that CurrentInteractionId made early is handed out once in place of a new one: Current
    // gives A, Generate then gives A again, and the next Generate gives B.
    if (!std::exchange(isReserved_, false))
        interactionId_ = GenerateUuid();
    return interactionId_;
}

QString BriscaStateService::CurrentInteractionId() {
    if (interactionId_.isEmpty()) {
        interactionId_ = GenerateUuid();
        isReserved_ = true;
    }
    return interactionId_;
}

void BriscaStateService::ResetInteractionId() {
    interactionId_.clear();
    isReserved_ = false;
}

} // namespace Pryx::Logic
