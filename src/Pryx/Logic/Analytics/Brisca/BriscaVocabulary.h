#pragma once
// BriscaVocabulary: the words in which events name elements, containers and content. They are read from the
// configuration with each call. What has no word gives an empty text and a warning.

#include "Pryx/Config/AnalyticsConfiguration.h"
#include "Pryx/Logic/Content/Model/KavoAsset.h"
#include "Pryx/Logic/Content/Presentation/Tiles.h"

namespace Pryx::Logic {

// clang-format off
ENUM(ElementType, Button, VirtualButton, Tile, MenuItem, BackgroundVideo, TextDetail, ArrowPrevious, ArrowNext,
    ArrowDown, ArrowUp, InputForm, DeepLink, ToggleButton, SearchTermButton, NestedCollectionTab,
    SearchCategoryButton)
// clang-format on
ENUM(EngagementType, Select, Input, DeepLink, Focus, Scroll, Autoplay, GuestAutoplay)

class BriscaVocabulary {
public:
    explicit BriscaVocabulary(const Config::BriscaStringValues& words) : words_(words) {}

    QString GetElementTypeValue(ElementType type) const;
    QString GetInteractionTypeValue(EngagementType type) const;
    QString GetInputTypeValue(ElementType type) const;
    QString GetElementIdType(ElementType type, TileElementType tileType) const;
    QString GetElementIdType(TileElementType type) const;
    QString GetElementName(TileElementType type) const;
    QString GetElementId(const TileElement& element) const;
    QString GetContainerType(const Ref<ITileContainer>& container) const;
    QString GetContainerKey(const ITileContainer& container) const;
    QString GetProgramType(ProgramType type) const;
    QString GetContentType(ProgramContentType type) const;

private:
    const Config::BriscaStringValues& words_;
};

} // namespace Pryx::Logic
