/*
 * Moves frames between pages and sends the user to profile selection when a page is barred.
 * Navigate checks a request before the base class acts on it. The two handlers connected in the
 * constructor check again while a frame moves, and trim its back stack and give memory back once
 * it has moved. Pages and their types are translated both ways through one PageTable, and
 * GetFrameControl finds the frame for a given name.
 */
#include "NavigationService.h"

#include "Platform/System/Heap.h"
#include "Pryx/Logic/Content/Model/KavoAsset.h"
#include "Pryx/Logic/Navigation/Parameters/BrowsingParameters.h"

namespace QuillonPlus {

static bool ShowsDetails(NavigationPage page) {
    return page == NavigationPage::MovieDetailsPage || page == NavigationPage::SeriesDetailsPage;
}

NavigationService::NavigationService(
    Ref<Pryx::Core::UI::PageTable> pages,
    Ref<Pryx::Core::UI::SuspensionManager> suspension,
    Ref<ContentCache> contentCachingService,
    Ref<Pryx::Logic::ProfileGate> gate
)
    : pages_(std::move(pages)),
      suspension_(std::move(suspension)),
      contentCache_(std::move(contentCachingService)),
      gate_(std::move(gate)) {
    Navigating.Connect(this, [this](auto& navigating) { // for back and forward: Navigate has looked
        if (IsBarred(navigating.Page))
            navigating.Cancel = true;
    });
    // content_ is null until Initialize has been called, so moves before that leave the back stack
    // as it is.
    Navigated.Connect(this, [this](auto& navigated) {
        if (ShowsDetails(navigated.Page) && content_ && content_->IsDetailPageBackStackLimited)
            LimitDetailsPages(navigated.Frame);
        System::GiveBackFreedMemory();
    });
}

// With the gate open no page is barred; with it closed those in PagesForAnybody are still allowed.
bool NavigationService::IsBarred(NavigationPage page) const {
    return !gate_->IsOpen && !pages_->PagesForAnybody.contains(int(page));
}

void NavigationService::Navigate(
    NavigationFrame frame, NavigationPage page, const Value& parameter, bool removeFromBackStack
) {
    if (!IsBarred(page) && removeFromBackStack && IsBelow(frame, page, parameter))
        return NavigateBack(frame); // else the way back would lead to the same page again
    if (!IsBarred(page))
        return NavigationServiceBase::Navigate(frame, page, parameter, removeFromBackStack);
    // A barred request made on the profile selection itself changes nothing. ProfileSelectionPage
    // has to be in PagesForAnybody, or the Navigating handler would cancel this move as well. The
    // history is cleared after the move, so that the page just left goes with it.
    if (GetCurrentPage(frame) != NavigationPage::ProfileSelectionPage) {
        NavigationServiceBase::Navigate(frame, NavigationPage::ProfileSelectionPage, {}, false);
        ClearNavigationHistory(frame);
    }
}

// Whether the user has come from the details of the same title.
bool NavigationService::IsBelow(NavigationFrame frame, NavigationPage page, const Value& parameter) {
    const auto wanted = parameter.To<Pryx::Logic::DetailsNavigation>();
    // A request for a certain tab is no match, because going back would ignore the tab. The
    // comparison with the previous page also makes sure that there is an entry for back() below.
    if (!wanted || wanted->TabIndex || GetPreviousPage(frame) != page)
        return false;
    const auto below = RequireFrame(frame).BackStack.back().Parameter.To<Pryx::Logic::DetailsNavigation>();
    return below && below->Id == wanted->Id;
}

// From one title to the next, many pages pile up: the oldest go first.
void NavigationService::LimitDetailsPages(NavigationFrame frame) {
    const int limit = content_->DetailPageBackStackLimit;
    int kept = 0;
    // Walks from the newest entry to the oldest, so that a removal shifts none of the entries
    // still to be visited. With a limit of 2 and details at 0, 1 and 3, those at 3 and 1 stay and
    // the one at 0 goes. A limit of zero or less removes nothing.
    for (int i = GetBackStackDepth(frame) - 1; limit > 0 && i >= 0; --i) {
        const auto page = ResolvePage(RequireFrame(frame).BackStack[std::size_t(i)].Page);
        if (page && ShowsDetails(*page) && ++kept > limit)
            RemoveEntryFromBackStack(frame, i);
    }
}

bool NavigationService::HasPage(NavigationPage page) {
    return !pages_->Pages.Find(int(page)).isNull();
}

QString NavigationService::GetPageType(NavigationPage page) {
    return pages_->Pages.Find(int(page));
}

// The reverse of GetPageType; a type that the table does not know gives an empty result, which
// callers have to test.
std::optional<NavigationPage> NavigationService::ResolvePage(const QString& pageType) {
    if (const auto name = pages_->Pages.NameOf(pageType))
        return NavigationPage(*name);
    return {};
}

// All frames but the root register with the SuspensionManager, which keeps their histories.
Ui::Frame* NavigationService::GetFrameControl(NavigationFrame frame) {
    return frame == NavigationFrame::RootFrame ? rootFrame_.get() : suspension_->FindFrame(NameOf(frame));
}

void NavigationService::EnsureBackStack(NavigationFrame frame, NavigationPage page, const Value& parameter) {
    if (GetBackStackDepth(frame) == 0)
        AddEntryToBackStack(frame, page, parameter);
}

void NavigationService::ClearNavigationHistory(NavigationFrame frame) {
    while (GetBackStackDepth(frame) > 0)
        RemoveLastEntryFromBackStack(frame);
}

bool NavigationService::AreAnyNavigationPagesInNavigationHistory(
    NavigationFrame frame, const std::vector<NavigationPage>& pages
) {
    // The page on show counts as history here, too. A frame that is not there or has shown nothing
    // yet gives false.
    const Ui::Frame* control = GetFrameControl(frame);
    if (!control || !control->Current())
        return false;
    const auto isWanted = [&](const Ui::PageStackEntry& entry) {
        const auto page = ResolvePage(entry.Page);
        return page && Contains(pages, *page);
    };
    return isWanted(*control->Current()) || std::ranges::any_of(control->BackStack, isWanted);
}

void NavigationService::CacheContent(const Ref<Pryx::Logic::KavoAsset>& content) {
    contentCache_->Add(content->Id(), content, 1min);
}

} // namespace QuillonPlus
