#pragma once
// DeepLinkService: opens what a link to the application names, with the pages behind it to which Back leads.
//     quillonplus://series_details/harbour-lights/extras      quillonplus://video/harbour-lights.s1.e1

#include "NavigationPages.h"
#include "Pryx/Logic/Content/Api/ContentService.h"
#include "Pryx/Logic/Diagnostics/Exceptions.h"

namespace Pryx::Logic {

FAILURE(InvalidOrMissingDeepLinkException, Failure, "Invalid or missing deep link.")

// A page with what it is opened with; each page has only some of it.
struct DeepLinkStop {
    NavigationPage Page = NavigationPage::HomePage;
    QString Id;           // of the title; for a landing page, of its category
    QString ContentClass; // of the page, "brand"; for a landing page "movies" or "series"
    QString Slug;
    std::optional<int> TabIndex;
    bool AddToWatchlist = false;
    Ref<CollectionBySlug> Collection; // of a brand: its logo and its splash go before the page
    Ref<KavoVideo> Title;             // in place of all others: whichever page shows this title
};

struct DeepLinkInfo {
    QUrl DeepLinkUri;
    DeepLinkStop Target;
};

// Nothing for addresses that name no page.
std::optional<DeepLinkInfo> ParseDeepLink(const QUrl& uri, Config::AppIdentity identity);

struct DeepLinkProfile {
    bool IsKidsModeEnabled = false;
    bool IsEligibleForLumra = false;
    bool PrefersImaxVersion = false;
};

// What the application does for links.
class IDeepLinkHost {
public:
    virtual ~IDeepLinkHost() = default;
    virtual Task<DeepLinkProfile> GetActiveProfileAsync(CancellationToken cancellation) = 0;
    virtual Task<> PreferImaxVersionAsync(CancellationToken cancellation) = 0;

    // In place of the whole history: the last one is shown, the others lie behind it.
    virtual void Show(const std::vector<DeepLinkStop>& pages) = 0;
};

class IDeepLinkService {
public:
    virtual ~IDeepLinkService() = default;
    virtual QUrl DeepLinkUri() const = 0; // the last one that was followed, even in vain
    virtual std::optional<NavigationPage> GetDeepLinkPage(const QUrl& uri) const = 0;
    bool HasDeepLink(const QUrl& uri) const { return GetDeepLinkPage(uri).has_value(); }
    virtual Task<> NavigateToDeepLinkAsync(QUrl uri, CancellationToken cancellation) = 0;

    Event<DeepLinkInfo> DeepLinkNavigated;
};

class DeepLinkService : public Object, public IDeepLinkService {
public:
    DeepLinkService(
        Ref<IDeepLinkHost> host,
        Ref<IContentService> contentService,
        Ref<Config::ContentConfiguration> contentConfiguration,
        const Ref<Config::ApplicationSettings>& applicationSettings
    );

    QUrl DeepLinkUri() const override { return last_ ? last_->DeepLinkUri : QUrl(); }
    std::optional<NavigationPage> GetDeepLinkPage(const QUrl& uri) const override;
    Task<> NavigateToDeepLinkAsync(QUrl uri, CancellationToken cancellation) override;

private:
    Task<> ShowVideo(DeepLinkStop video, CancellationToken cancellation);
    Task<> ShowBrand(DeepLinkStop brand, CancellationToken cancellation);
    Task<Ref<CollectionBySlug>> FindBrand(
        DeepLinkStop brand, bool isEligibleForLumra, CancellationToken cancellation
    );
    Task<> PreferImax(Ref<KavoVideo> video, CancellationToken cancellation);

    Ref<IDeepLinkHost> host_;
    Ref<IContentService> contentService_;
    Ref<Config::ContentConfiguration> content_;
    Config::AppIdentity identity_;
    std::optional<DeepLinkInfo> last_;
};

} // namespace Pryx::Logic
