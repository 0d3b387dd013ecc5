#pragma once
// Substitutes for looking at pages without a service or a session, as `./pictures` does with the gallery. A
// view model can be made and bound; what a picture has no business asking for fails at once.

#include "Pryx/Logic/Navigation/ModalService.h"
#include "Pryx/Logic/Navigation/NavigationService.h"

namespace Pryx::UI::DesignTime {

using namespace Logic;

[[noreturn]] inline void Refuse() {
    throw NotImplemented();
}

struct DesignTimeModalService : Object, IModalService {
    Task<Ref<Ui::PageViewModel>> OpenViewAsync(
        ModalContainer, ModalView, Value, ModalViewOptions, CancellationToken
    ) override {
        Refuse();
    }
    bool CloseView(const Ref<Ui::PageViewModel>&) override { Refuse(); }
    bool CloseCurrentView(std::optional<ModalContainer>) override { Refuse(); }
    bool CloseAllViews(std::optional<ModalContainer>) override { Refuse(); }
    Ref<Ui::PageViewModel> GetCurrentView(std::optional<ModalContainer>) const override { Refuse(); }
    List<Ref<Ui::PageViewModel>> GetAllViews(std::optional<ModalContainer>) const override { Refuse(); }
    Task<> WaitForAllViewsToCloseAsync(CancellationToken) override { Refuse(); }
    bool IsPersistentBackgroundMode() const override { Refuse(); }
    void SetIsPersistentBackgroundMode(bool) override { Refuse(); }
};

struct DesignTimeNavigationService : Object, INavigationService {
    std::optional<NavigationPage> GetPreviousPage(NavigationFrame) override { Refuse(); }
    std::optional<NavigationPage> GetCurrentPage(NavigationFrame) override { Refuse(); }
    Ui::Page* GetCurrentPageInstance(NavigationFrame) override { Refuse(); }
    bool CanNavigate(NavigationFrame) override { Refuse(); }
    bool CanNavigate(NavigationFrame, NavigationPage) override { Refuse(); }
    bool CanNavigateBack(NavigationFrame) override { Refuse(); }
    bool CanNavigateForward(NavigationFrame) override { Refuse(); }
    void Navigate(NavigationFrame, NavigationPage, const Value&, bool) override { Refuse(); }
    void NavigateBack(NavigationFrame) override { Refuse(); }
    void NavigateForward(NavigationFrame) override { Refuse(); }
    int GetBackStackDepth(NavigationFrame) override { Refuse(); }
    void AddEntryToBackStack(NavigationFrame, NavigationPage, const Value&) override { Refuse(); }
    void RemoveLastEntryFromBackStack(NavigationFrame) override { Refuse(); }
    bool HasPage(NavigationPage) override { Refuse(); }
    void EnsureBackStack(NavigationFrame, NavigationPage, const Value&) override { Refuse(); }
    bool AreAnyNavigationPagesInNavigationHistory(NavigationFrame, const std::vector<NavigationPage>&)
        override {
        Refuse();
    }
    void ClearNavigationHistory(NavigationFrame) override { Refuse(); }
    void CacheContent(const Ref<KavoAsset>&) override { Refuse(); }
};

} // namespace Pryx::UI::DesignTime
