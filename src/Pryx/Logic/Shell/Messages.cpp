/*
 * Builds the message that says which tiles of a container were seen, and an id by which equal
 * views can be recognised.
 */
#include "Messages.h"

namespace Pryx::Logic {

// Counts every element as seen. Three tiles give the range 0 to 2; an empty container gives -1 for
// both ends.
ContainerViewMessage::ContainerViewMessage(
    const QUuid& pageViewId, const Ref<VirtualTileContainer>& container
)
    : ContainerViewMessage(
          pageViewId,
          container,
          container->NumberOfColumns(),
          container->Elements.empty() ? -1 : 0,
          int(container->Elements.size()) - 1,
          container->Elements
      ) {}

ContainerViewMessage::ContainerViewMessage(
    const QUuid& pageViewId,
    Ref<ITileContainer> container,
    int elementsPerRow,
    int firstVisibleIndex,
    int lastVisibleIndex,
    List<Ref<ITile>> itemsViewed
)
    : PageViewId(pageViewId),
      TileContainer(std::move(container)),
      ElementsPerRow(elementsPerRow),
      FirstVisibleIndex(firstVisibleIndex),
      LastVisibleIndex(lastVisibleIndex),
      ItemsViewed(std::move(itemsViewed)) {}

QString ContainerViewMessage::Id() const {
    QStringList tiles;
    for (const Ref<ITile>& tile : ItemsViewed)
        tiles += tile->Id();
    // Sorting makes the id independent of the order of the tiles: "b", "a" and "a", "b" both end
    // in "ab".
    tiles.sort();
    return PageViewId.toString(QUuid::WithoutBraces) + (TileContainer ? TileContainer->Id() : QString()) +
        tiles.join("");
}

} // namespace Pryx::Logic
