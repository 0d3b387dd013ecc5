#include "NavigationService.h"

#include "Pryx/Logic/Content/KavoAsset.h"

namespace QuillonPlus {

namespace {
struct Row {
    NavigationPage Page;
    const char* Document;
};

// A new page has its line here.
constexpr Row Pages[] = {
    {NavigationPage::SplashPage, "Pryx.UI.Startup/SplashPage"},
    {NavigationPage::MainPage, "Pryx.UI.Home/MainPage"},
    {NavigationPage::HomePage, "Pryx.UI.Home/HomePage"},
    {NavigationPage::CollectionPage, "Pryx.UI.Collections/CollectionPage"},
    {NavigationPage::WatchlistPage, "Pryx.UI.Collections/WatchlistPage"},
    {NavigationPage::SearchPage, "Pryx.UI.Search/SearchPage2"},
    {NavigationPage::VideoPage, "Pryx.UI.Playback/VideoPage"},
};

// The other form of the search page, as the configuration wants it.
constexpr Row PlainSearch = {NavigationPage::SearchPage, "Pryx.UI.Search/SearchPage"};

constexpr const char* MissingPage = "QuillonPlus.Shell/MissingPage";
} // namespace

static bool ShowsDetails(NavigationPage page) {
    return page == NavigationPage::MovieDetailsPage || page == NavigationPage::SeriesDetailsPage;
}

NavigationService::NavigationService(
    Ref<Pryx::Core::UI::SuspensionManager> suspension, Ref<ContentCache> contentCachingService
)
    : suspension_(std::move(suspension)),
      contentCache_(std::move(contentCachingService)) {
    Navigated.Connect(this, [this](auto& navigated) {
        if (ShowsDetails(navigated.Page) && content_ && content_->IsDetailPageBackStackLimited)
            LimitDetailsPages(navigated.Frame);
    });
}

// From one title to the next, many pages pile up: the oldest go first.
void NavigationService::LimitDetailsPages(NavigationFrame frame) {
    const int limit = content_->DetailPageBackStackLimit;
    int kept = 0;
    for (int i = GetBackStackDepth(frame) - 1; limit > 0 && i >= 0; --i) {
        const auto page = ResolvePage(RequireFrame(frame).BackStack[std::size_t(i)].Page);
        if (page && ShowsDetails(*page) && ++kept > limit)
            RemoveEntryFromBackStack(frame, i);
    }
}

bool NavigationService::HasPage(NavigationPage page) {
    return std::ranges::find(Pages, page, &Row::Page) != std::end(Pages);
}

QString NavigationService::GetPageType(NavigationPage page) {
    if (page == PlainSearch.Page && content_ && !content_->IsSearchPage2Enabled)
        return PlainSearch.Document;
    const auto* row = std::ranges::find(Pages, page, &Row::Page);
    if (row != std::end(Pages))
        return row->Document;
    missing_ = page;
    return MissingPage;
}

std::optional<NavigationPage> NavigationService::ResolvePage(const QString& pageType) {
    if (pageType == MissingPage)
        return missing_;
    if (pageType == QLatin1StringView(PlainSearch.Document))
        return PlainSearch.Page;
    for (const Row& row : Pages)
        if (pageType == QLatin1StringView(row.Document))
            return row.Page;
    return {};
}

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
    const Ui::Frame* control = GetFrameControl(frame);
    if (!control || !control->Current())
        return false;
    const auto isWanted = [&](const Ui::PageStackEntry& entry) {
        const auto page = ResolvePage(entry.Page);
        return page && std::ranges::find(pages, *page) != pages.end();
    };
    return isWanted(*control->Current()) || std::ranges::any_of(control->BackStack, isWanted);
}

void NavigationService::CacheContent(const Ref<Pryx::Logic::KavoAsset>& content) {
    contentCache_->Add(content->Id(), content, 1min);
}

} // namespace QuillonPlus
