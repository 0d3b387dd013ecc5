/*
 * Declares the navigation of the application on top of a base template that makes the moves. The
 * public overrides serve callers through INavigationService; the protected ones are what the base
 * asks for frames and page types. After construction the service still needs UseRootFrame before
 * the root frame can be found, and Initialize before details pages are limited.
 */
#pragma once
// NavigationService: leads to pages in their frames; to those of a viewer only while ProfileGate is open.

#include "Pryx/Config/ContentConfiguration.h"
#include "Pryx/Core/UI/PageTable.h"
#include "Pryx/Core/UI/SuspensionManager.h"
#include "Pryx/Logic/Navigation/NavigationService.h"
#include "Pryx/Logic/Startup/ProfileGate.h"
#include "Pryx/Logic/Storage/CachingService.h"

namespace QuillonPlus {

using Pryx::Logic::NavigationFrame;
using Pryx::Logic::NavigationPage;

class NavigationService final
    : public Pryx::Core::UI::
          NavigationServiceBase<NavigationFrame, NavigationPage, Pryx::Logic::INavigationService> {
public:
    using ContentCache = Pryx::Logic::CachingService<Ref<Pryx::Logic::KavoAsset>>;

    NavigationService(
        Ref<Pryx::Core::UI::PageTable> pages,
        Ref<Pryx::Core::UI::SuspensionManager> suspension,
        Ref<ContentCache> contentCachingService,
        Ref<Pryx::Logic::ProfileGate> gate
    );
    // May be called again with a newer configuration, which then replaces the earlier one for all
    // later moves.
    void Initialize(Ref<Pryx::Config::ContentConfiguration> content) { content_ = std::move(content); }

    // The frame stays the property of the caller; this service just refers to it.
    void UseRootFrame(Ui::Frame* frame) { rootFrame_ = frame; }

    void Navigate(
        NavigationFrame frame, NavigationPage page, const Value& parameter, bool removeFromBackStack
    ) override;
    bool HasPage(NavigationPage page) override;
    void EnsureBackStack(NavigationFrame frame, NavigationPage page, const Value& parameter) override;
    bool AreAnyNavigationPagesInNavigationHistory(
        NavigationFrame frame, const std::vector<NavigationPage>& pages
    ) override;
    void ClearNavigationHistory(NavigationFrame frame) override;
    void CacheContent(const Ref<Pryx::Logic::KavoAsset>& content) override;

protected:
    // The result for RootFrame is null before UseRootFrame and after the frame has been destroyed,
    // so callers test it.
    Ui::Frame* GetFrameControl(NavigationFrame frame) override;
    QString GetPageType(NavigationPage page) override;
    std::optional<NavigationPage> ResolvePage(const QString& pageType) override;

private:
    bool IsBarred(NavigationPage page) const;
    // Expects a parameter that holds a DetailsNavigation; with any other the answer is false.
    bool IsBelow(NavigationFrame frame, NavigationPage page, const Value& parameter);
    void LimitDetailsPages(NavigationFrame frame);

    Ref<Pryx::Core::UI::PageTable> pages_;
    Ref<Pryx::Core::UI::SuspensionManager> suspension_;
    Ref<ContentCache> contentCache_;
    Ref<Pryx::Logic::ProfileGate> gate_;
    Ref<Pryx::Config::ContentConfiguration> content_; // absent until the configuration has been loaded
    // QPointer turns null when the frame is destroyed, so no dangling pointer is left behind.
    QPointer<Ui::Frame> rootFrame_;
};

} // namespace QuillonPlus
