#pragma once
// UpNextFinder: what is offered after a video, and whether it starts by itself.

#include "Platform/System/Connectivity.h"
#include "Pryx/Logic/Content/Api/ContentService.h"
#include "Pryx/Logic/MediaSession/BingeLimitService.h"
#include "Pryx/Logic/Navigation/ContentNavigation.h"
#include "Pryx/Logic/Storage/LocalStorageService.h"

namespace Pryx::Logic {

ENUM(UpNextPlayState, AutoPlay, ClickToPlay, DoNotShow)

struct UpNextCircumstances {
    bool IsAutoplayEnabled = false;
    bool IsWithinBingeLimits = true;
    DataUsageType DataUsage = DataUsageType::Automatic;
    bool IsMobile = false;
};

// Only the next episode, straight after an episode, plays by itself.
UpNextPlayState DetermineUpNextPlayState(
    const KavoVideo& currentVideo,
    const Ref<KavoAsset>& upNextAsset,
    UpNextType type,
    const UpNextCircumstances& circumstances
);

// False where the configuration wants nothing of this type, or nothing after such a video.
bool IsUpNextAllowed(
    const Config::UpNextConfiguration& configuration, const KavoVideo& source, UpNextType type
);

struct UpNextViewer {
    bool IsAutoplayEnabled = false;
    bool IsInGroup = false;
    bool IsHost = false;
};

struct UpNextOffer {
    Ref<UpNextContent> Content;     // absent when nothing is offered
    Ref<UpNextContent> HostContent; // for a member who becomes the host of the group
    bool AutoPlay = false;
};

class UpNextFinder : public Object {
public:
    struct Needs {
        Ref<IContentService> Content;
        Ref<ContentNavigation> Navigation;
        Ref<AssetTexts> Texts;
        Ref<ImageAddresses> Addresses;
        Ref<IRatingsService> Ratings;
        Ref<IContentViewer> Viewer;
        Ref<BingeLimitService> BingeLimit;
        Ref<System::IConnectivity> Connectivity;
        Ref<Config::UpNextConfiguration> Configuration;
        Ref<Config::RatingsConfiguration> RatingsConfiguration;
    };

    explicit UpNextFinder(Needs needs);

    // A group always gets an offer: without a next episode, and for all but its host, it is the video itself.
    Task<UpNextOffer> FindAsync(Ref<KavoVideo> source, UpNextViewer viewer, CancellationToken cancellation);

private:
    UpNextPlayState GetPlayState(
        const KavoVideo& source, const Ref<KavoAsset>& next, UpNextType type, const UpNextViewer& viewer
    ) const;
    Task<Ref<UpNextContent>> GetUpNextContentAsync(Ref<KavoAsset> asset, CancellationToken cancellation);
    Ref<UpNextContent> Describe(const Ref<KavoVideo>& video) const;
    Task<bool> ShouldShowAdvisoriesInMetadataRatingsListAsync(CancellationToken cancellation);

    const Needs needs_;
};

} // namespace Pryx::Logic
