#pragma once
// How the rows of a page are laid out, from a document in the package: which rows appear, how many tiles they
// show at which width of the window, and which pictures the tiles take.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

ENUM(ImageHoverBehavior, Unknown, Animate)
WIRE(ImageHoverBehavior, "unknown", "animate")
FALLBACK(ImageHoverBehavior, Unknown)

struct ImageLayout : RecordOf<ImageLayout> {
    double AspectRatio = 0;
    List<QString> Purposes; // in the order of preference
    ImageHoverBehavior Hover = ImageHoverBehavior::Unknown;

    RECORD(FIELD(AspectRatio, "aspectRatio"), FIELD(Purposes, "purpose"), FIELD(Hover, "hover"))
};

struct VideoArtLayout : RecordOf<VideoArtLayout> {
    List<QString> Purposes;

    RECORD(FIELD(Purposes, "purpose"))
};

struct TileLayout : RecordOf<TileLayout> {
    int Tiles = 0; // in one row
    Dict<Ref<ImageLayout>> Images;
    Dict<Ref<VideoArtLayout>> VideoArt;

    RECORD(FIELD(Tiles, "tiles"), FIELD(Images, "images"), FIELD(VideoArt, "videoArt"))
};

struct SetLayout : RecordOf<SetLayout> {
    std::optional<bool> ShouldRenderTitle;
    Dict<Ref<TileLayout>> Breakpoints; // by the names that the configuration gives to widths of the window

    RECORD(FIELD(ShouldRenderTitle, "renderTitle"), FIELD(Breakpoints, "breakpoints"))
};

struct PageLayoutSet : RecordOf<PageLayoutSet> {
    std::optional<bool> ShouldRender;
    Ref<SetLayout> ShelfAndGridLayout;

    RECORD(FIELD(ShouldRender, "render"), FIELD(ShelfAndGridLayout, "shelf_grid"))
};

struct ImageFilteringProperties : RecordOf<ImageFilteringProperties> {
    std::optional<double> AspectRatio;
    List<QString> Purposes;

    RECORD(FIELD(AspectRatio, "aspectRatio"), FIELD(Purposes, "purpose"))
};

struct TextFields : RecordOf<TextFields> {
    QString Type;         // "full"
    QString SourceEntity; // "collection"

    RECORD(FIELD(Type, "type"), FIELD(SourceEntity, "sourceEntity"))
};

struct LayoutConfiguration : RecordOf<LayoutConfiguration> { // of one kind of page
    Dict<Ref<ImageFilteringProperties>> Images;
    Dict<Ref<PageLayoutSet>> Sets; // by the rows' styles
    Dict<Ref<TextFields>> Texts;
    Dict<Ref<VideoArtLayout>> VideoArt;

    Ref<TextFields> GetTextFieldsOrDefault(const QString& key) const {
        const Ref<TextFields>* fields = Texts.Find(key);
        return fields ? *fields : nullptr;
    }

    RECORD(FIELD(Images, "images"), FIELD(Sets, "sets"), FIELD(Texts, "texts"), FIELD(VideoArt, "videoArt"))
};

struct ConnectedDevicesContainerConfiguration : RecordOf<ConnectedDevicesContainerConfiguration> {
    Dict<Ref<LayoutConfiguration>> Configs; // by the pages' content classes

    RECORD(FIELD(Configs, "configs"))
};

} // namespace Pryx::Logic
