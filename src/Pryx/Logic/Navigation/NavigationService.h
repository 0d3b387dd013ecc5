#pragma once
// INavigationService: leads to pages by their names. Without a frame, it means the one beside the menu.
//     navigation->NavigateToPage(NavigationPage::SettingsPage);

#include "NavigationParameters.h"
#include "Pryx/Core/UI/NavigationServiceBase.h"

namespace Pryx::Logic {

struct KavoAsset;

class INavigationService : public Pryx::Core::UI::INavigationService<NavigationFrame, NavigationPage> {
    using Base = Core::UI::INavigationService<NavigationFrame, NavigationPage>;
    static constexpr auto Main = NavigationFrame::MainFrame;

public:
    using Base::CanNavigateBack;
    using Base::CanNavigateForward;
    using Base::GetCurrentPage;
    using Base::GetCurrentPageInstance;
    using Base::GetPreviousPage;
    using Base::NavigateBack;
    using Base::NavigateForward;

    std::optional<NavigationPage> GetPreviousPage() { return GetPreviousPage(Main); }
    std::optional<NavigationPage> GetCurrentPage() { return GetCurrentPage(Main); }
    Ui::Page* GetCurrentPageInstance() { return GetCurrentPageInstance(Main); }
    bool CanNavigateBack() { return CanNavigateBack(Main); }
    bool CanNavigateForward() { return CanNavigateForward(Main); }
    bool CanNavigateToPage(NavigationPage page) { return CanNavigate(Main, page); }
    void NavigateBack() { NavigateBack(Main); }
    void NavigateForward() { NavigateForward(Main); }
    void NavigateToPage(NavigationPage page, const Value& parameter = {}, bool removeFromBackStack = false) {
        Navigate(Main, page, parameter, removeFromBackStack);
    }

    virtual bool HasPage(NavigationPage page) = 0; // other editions of the application have others

    // Adds the page when there is nothing to go back to.
    virtual void EnsureBackStack(NavigationFrame frame, NavigationPage page, const Value& parameter = {}) = 0;
    // The page shown counts, those ahead do not.
    virtual bool AreAnyNavigationPagesInNavigationHistory(
        NavigationFrame frame, const std::vector<NavigationPage>& pages
    ) = 0;
    bool IsNavigationPageInNavigationHistory(NavigationFrame frame, NavigationPage page) {
        return AreAnyNavigationPagesInNavigationHistory(frame, {page});
    }
    virtual void ClearNavigationHistory(NavigationFrame frame = Main) = 0;

    // The video page opened next finds the title without asking the service.
    virtual void CacheContent(const Ref<KavoAsset>& content) = 0;
};

} // namespace Pryx::Logic
