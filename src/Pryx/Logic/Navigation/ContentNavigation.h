#pragma once
// ContentNavigation: which page shows a title, and how to get there: to its details or straight into
// playback.
//     contentNavigation->NavigateToContentDestinationPage(tile->Asset());

#include "DeepLinkService.h"
#include "NavigationService.h"
#include "Pryx/Logic/Content/Presentation/AssetTexts.h"
#include "Pryx/Logic/Content/Presentation/PageLayouts.h"
#include "Pryx/Logic/Navigation/Parameters/BrowsingParameters.h"
#include "Pryx/Logic/Navigation/Parameters/PlaybackParameters.h"

namespace Pryx::Logic {

struct ContentNavigationOptions {
    bool RemoveFromBackStack = false; // the page that is left
    bool ForceLoadDetails = false;    // also of what is live now, which plays at once otherwise
    bool IsUpNextDisabled = false;    // see TileContext
};

struct PlaybackOptions {
    MediaPlaybackIntent Intent = MediaPlaybackIntent::UserAction;
    bool StartFromBeginning = false;
    bool RemoveFromBackStack = false;
    bool IsUpNextDisabled = false;
};

class ContentNavigation : public Object {
public:
    struct Needs {
        Ref<INavigationService> Navigation;
        Ref<AssetTexts> Texts;
        Ref<ImageAddresses> Addresses;
        Ref<PageLayouts> Layouts;
        Ref<Config::ContentConfiguration> Content;
    };

    explicit ContentNavigation(Needs needs);

    // Absent for what has no page, such as an avatar.
    Ref<NavigationDetail> GetDetailPageAndParameter(
        const Ref<KavoAsset>& asset, const ContentNavigationOptions& options = {}
    ) const;
    std::optional<NavigationPage> GetDestinationPage(const Ref<KavoAsset>& asset) const;
    Ref<NavigationDetail> GetDetail(const DeepLinkStop& stop) const; // of a link

    void NavigateToContentDestinationPage(
        const Ref<KavoAsset>& asset, const ContentNavigationOptions& options = {}
    ) const;
    void NavigateToVideoPage(const Ref<KavoAsset>& asset, const PlaybackOptions& options = {}) const;
    void NavigateToVideoPage(
        const QString& contentId, MediaProductType productType, const PlaybackOptions& options = {}
    ) const;

private:
    // What a collection's page shows before it has been loaded.
    struct Face {
        const KavoImages& Images;
        const KavoText& Texts;
        const List<Ref<VideoArt>>& VideoArt;
        QString ContentClass;
    };

    Ref<NavigationDetail> OfCollection(const StandardCollection& collection) const;
    Ref<NavigationDetail> OfMedia(const KavoMedia& media, const ContentNavigationOptions& options) const;
    void SetPropertiesForCollection(BrandLandingCollectionNavigation& brand, const Face& face) const;
    QUrl FindPicture(const Face& face, const char* kind, ImagePurpose purpose, int width) const;

    const Needs needs_;
};

} // namespace Pryx::Logic
