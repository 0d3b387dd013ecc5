/*
 * Fills the modal, navigation, sign-in and content interfaces so that objects which take them can
 * be constructed. The modal, navigation and content services send every method through Refuse,
 * which throws NotImplemented; the sign-in service alone answers, with fixed values. None of them
 * holds state, so one instance can be shared and there is no order of calls to keep.
 */
#pragma once
// Substitutes for looking at pages without a service or a session, as `./pictures` does with the gallery. A
// view model can be made and bound; what a picture has no business asking for fails at once.

#include "Pryx/Logic/Content/Api/ContentService.h"
#include "Pryx/Logic/Experiments/ISsoService.h"
#include "Pryx/Logic/Navigation/ModalService.h"
#include "Pryx/Logic/Navigation/NavigationService.h"

namespace Pryx::UI::DesignTime {

using namespace Logic;

// Marked noreturn so that a method with a result may consist of this call alone: control never
// reaches the closing brace, where a value would be due. Inline, because several source files may
// include the header.
[[noreturn]] inline void Refuse() {
    throw NotImplemented();
}

// Can be passed wherever a modal service is wanted, but even the plain queries refuse, such as
// GetCurrentView and IsPersistentBackgroundMode. A view model that reads them in its constructor
// cannot be made with this one and needs a substitute that answers.
struct DesignTimeModalService : Object, IModalService {
    // There is no co_await or co_return here, so this is a plain function in spite of its Task
    // result: the exception leaves the call itself and no task is made. A caller that starts the
    // task now and awaits it later fails at the start.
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

// Keeps no pages and no history. CanNavigate refuses as well instead of answering false, so code
// that asks it whether to enable a button gets an exception, not a disabled button.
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

// Both ways to sign in finish with false and the stored name is fixed, so a page can show a user
// name without any login having succeeded.
struct DesignTimeSsoService : Object, ISsoService {
    // The configuration is dropped, so it may be null, and Initialize may be called repeatedly or
    // not at all.
    void Initialize(Ref<Config::SsoConfiguration>) override {}
    Task<bool> LoginAsync(QString, QString, CancellationToken) override { co_return false; }
    Task<bool> TryLoginWithStoredTokenAsync(CancellationToken) override { co_return false; }
    QString GetStoredUserName() const override { return "someone@quillon.example"; }
};

// Refuses reads and watchlist changes alike. As with the modal service, the throw comes before a
// task exists, so a page that shows content must be given its data by other means.
struct DesignTimeContentService : Object, IContentService {
    Task<Ref<KavoVideo>> GetKavoVideoAsync(QString, CancellationToken) override { Refuse(); }
    Task<Ref<Airing>> GetAiringAsync(QString, CancellationToken) override { Refuse(); }
    Task<Dict<Ref<LiveNowAiring>>> GetLiveNowAsync(CancellationToken) override { Refuse(); }
    Task<Ref<KavoProgramBundle>> GetKavoProgramBundleAsync(QString, CancellationToken) override { Refuse(); }
    Task<Ref<SearchQueryResponse>> SearchMediaAsync(QString, QString, int, int, CancellationToken) override {
        Refuse();
    }
    Task<List<QString>> SearchSuggestedTermsAsync(QString, CancellationToken) override { Refuse(); }
    Task<Ref<CollectionBySlug>> GetCollectionByGroupIdAsync(QString, CancellationToken) override { Refuse(); }
    Task<Ref<CollectionBySlug>> GetCollectionBySlugAsync(QString, QString, QString, CancellationToken)
        override {
        Refuse();
    }
    Task<Ref<CollectionBySlug>> GetCompleteCollectionBySlugAsync(QString, QString, CancellationToken)
        override {
        Refuse();
    }
    Task<Ref<CollectionBySlug>> GetCompleteCollectionByGroupIdAsync(QString, CancellationToken) override {
        Refuse();
    }
    Task<Ref<LayoutSet>> GetSetBySetIdAsync(QString, QString, int, int, CancellationToken) override {
        Refuse();
    }
    Task<Ref<KavoSeriesBundle>> GetSeriesBundleBySeriesIdAsync(QString, CancellationToken) override {
        Refuse();
    }
    Task<Ref<KavoVideoBundle>> GetVideoBundleByFamilyIdAsync(QString, CancellationToken) override {
        Refuse();
    }
    Task<Ref<KavoEpisodes>> GetEpisodesAsync(QString, int, int, CancellationToken) override { Refuse(); }
    Task<Ref<KavoVideosBundle>> GetExtrasByFamilyIdAsync(QString, int, int, CancellationToken) override {
        Refuse();
    }
    Task<Ref<KavoRelatedBundle>> GetRelatedForSeriesAsync(QString, CancellationToken) override { Refuse(); }
    Task<Ref<KavoRelatedBundle>> GetRelatedForVideoAsync(QString, CancellationToken) override { Refuse(); }
    Task<Ref<UpNextResult>> GetUpNextByContentIdAsync(QString, CancellationToken) override { Refuse(); }
    Task<Ref<PersonalizedSeriesBundle>> GetPersonalizedSeriesBundleAsync(QString, CancellationToken)
        override {
        Refuse();
    }
    Task<Ref<ContinueWatchingSeason>> GetContinueWatchingSeasonBySeasonIdAsync(QString, CancellationToken)
        override {
        Refuse();
    }
    Task<Ref<PersonalizedProgramBundle>> GetPersonalizedProgramBundleAsync(QString, CancellationToken)
        override {
        Refuse();
    }
    // Both overloads are overridden. With only one, its name would hide the other from callers
    // that hold this type directly.
    Task<> AddToWatchlistAsync(QString, CancellationToken) override { Refuse(); }
    Task<> AddToWatchlistAsync(QString, WatchlistRefType, CancellationToken) override { Refuse(); }
    Task<> RemoveFromWatchlistAsync(QString, CancellationToken) override { Refuse(); }
    Task<> RemoveFromWatchlistAsync(QString, WatchlistRefType, CancellationToken) override { Refuse(); }
    Task<List<Ref<Avatar>>> GetAvatarsById(List<QString>, CancellationToken) override { Refuse(); }
};

} // namespace Pryx::UI::DesignTime
