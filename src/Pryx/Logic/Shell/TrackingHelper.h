#pragma once
// What page view models report, with the variables that each kind of event carries.
//     TrackInteraction(TrackingService(), HomePageUrns::AssetClickedUrn, TileElementType::PlayButton);

#include "Pryx/Logic/Content/Presentation/Tiles.h"
#include "Pryx/Logic/Navigation/NavigationPages.h"
#include "Pryx/Logic/Tracking/TrackingKeys.h"
#include "Pryx/Logic/Tracking/TrackingService.h"

namespace Pryx::Logic {

void TrackPageLoaded(
    const Ref<ITrackingService>& tracking,
    const QString& eventUrn,
    DateTime startTime,
    TimeSpan loadTime,
    Values variables = {}
);

void TrackInteraction(
    const Ref<ITrackingService>& tracking,
    const QString& eventUrn,
    TileElementType tileElementType,
    const Ref<ITile>& tile,
    Values variables = {}
);
inline void TrackInteraction(
    const Ref<ITrackingService>& tracking,
    const QString& eventUrn,
    TileElementType tileElementType,
    Values variables = {}
) {
    TrackInteraction(tracking, eventUrn, tileElementType, nullptr, std::move(variables));
}

// A search that has ended. The state is that of the search page.
void TrackSearchStopped(
    const Ref<ITrackingService>& tracking,
    TimeSpan loadTime,
    const QString& searchTerm,
    const QString& searchSuggestion,
    const Value& searchState,
    Values variables = {}
);

// What the user did with which title, in which rows. All but the element may be absent.
struct ContentEvent {
    TileElementType ElementType = TileElementType::ContentAssetTile;
    AnyRef Asset;
    Value::Items Containers{};
    Value::Items Assets{};
};
void TrackContentEvent(
    const Ref<ITrackingService>& tracking,
    const QString& eventUrn,
    const ContentEvent& event,
    Values variables = {}
);

// The same, with the page to which it leads: see ContentNavigation::GetDestinationPage.
void TrackContentClickNavigation(
    const Ref<ITrackingService>& tracking,
    const QString& eventUrn,
    const ContentEvent& event,
    std::optional<NavigationPage> target,
    Values variables = {}
);

} // namespace Pryx::Logic
