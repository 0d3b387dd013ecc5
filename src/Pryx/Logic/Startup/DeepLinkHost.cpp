#include "DeepLinkHost.h"

#include <span>

namespace Pryx::Logic {

Task<DeepLinkProfile> DeepLinkHost::GetActiveProfileAsync(CancellationToken cancellation) {
    const auto profile = co_await profiles_->GetActiveProfileAsync(cancellation);
    if (!profile)
        co_return DeepLinkProfile();
    co_return DeepLinkProfile{
        .IsKidsModeEnabled = profile->IsKidsModeEnabled,
        .IsEligibleForLumra = profile->IsEligibleForLumraOnboarding,
        .PrefersImaxVersion = profile->PreferImaxEnhancedVersion
    };
}

Task<> DeepLinkHost::PreferImaxVersionAsync(CancellationToken cancellation) {
    return profiles_->UpdateImaxPreferenceAsync(true, std::move(cancellation));
}

void DeepLinkHost::Show(const std::vector<DeepLinkStop>& pages) {
    const auto target = contentNavigation_->GetDetail(pages.back());
    navigation_->NavigateToPage(target->Page, target->Parameter);
    navigation_->ClearNavigationHistory();
    for (const DeepLinkStop& stop : std::span(pages).first(pages.size() - 1)) {
        const auto behind = contentNavigation_->GetDetail(stop);
        if (behind->Page != target->Page) // a trailer has no page but the player
            navigation_->AddEntryToBackStack(NavigationFrame::MainFrame, behind->Page, behind->Parameter);
    }
}

} // namespace Pryx::Logic
