#pragma once
// What parts of the application tell each other through the messenger, without knowing one another.

#include "Pryx/Core/Messenger.h"
#include "Pryx/Logic/Content/Presentation/Tiles.h"

namespace Pryx::Logic {

// These tiles of a row have been seen.
struct ContainerViewMessage : Core::MessageBase {
    ContainerViewMessage() = default;
    // For a container that is seen as a whole.
    ContainerViewMessage(const QUuid& pageViewId, const Ref<VirtualTileContainer>& container);
    ContainerViewMessage(
        const QUuid& pageViewId,
        Ref<ITileContainer> container,
        int elementsPerRow,
        int firstVisibleIndex,
        int lastVisibleIndex,
        List<Ref<ITile>> itemsViewed
    );

    // The same for the same tiles in the same showing of the page, in whatever order.
    QString Id() const;

    QUuid PageViewId;
    Ref<ITileContainer> TileContainer;
    int ElementsPerRow = 0;
    int FirstVisibleIndex = -1; // -1 when there are none
    int LastVisibleIndex = -1;
    List<Ref<ITile>> ItemsViewed;
    QUuid ContainerViewId; // by the page that receives it
};

// Lists cut off their tiles at the edges, or no longer.
struct UpdateTileEdgeStatesVisibilityMessage : Core::MessageBase {
    bool IsEdgeStatesHidden = false;
};

// From pages to the menu beside them.
struct GlobalNavigationViewHideLeftPaneMessage : Core::MessageBase {};
struct GlobalNavigationViewShowLeftPaneMessage : Core::MessageBase {};
struct GlobalNavigationViewOpenLeftPaneMessage : Core::MessageBase {};

// What pages have kept, to come back as they were, is too old.
struct ClearRestoredPagesMessage : Core::MessageBase {};

// To the main page
struct AccountVerifiedMessage : Core::MessageBase {};
struct UpdateBackButtonVisibilityMessage : Core::MessageBase {};

} // namespace Pryx::Logic
