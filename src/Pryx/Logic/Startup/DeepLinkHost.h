#pragma once
// DeepLinkHost: shows the pages to which a link leads.

#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Navigation/ContentNavigation.h"

namespace Pryx::Logic {

class DeepLinkHost final : public Object, public IDeepLinkHost {
public:
    DeepLinkHost(
        Ref<IProfileService> profileService,
        Ref<INavigationService> navigationService,
        Ref<ContentNavigation> contentNavigation
    )
        : profiles_(std::move(profileService)),
          navigation_(std::move(navigationService)),
          contentNavigation_(std::move(contentNavigation)) {}

    Task<DeepLinkProfile> GetActiveProfileAsync(CancellationToken cancellation) override;
    Task<> PreferImaxVersionAsync(CancellationToken cancellation) override;
    void Show(const std::vector<DeepLinkStop>& pages) override;

private:
    Ref<IProfileService> profiles_;
    Ref<INavigationService> navigation_;
    Ref<ContentNavigation> contentNavigation_;
};

} // namespace Pryx::Logic
