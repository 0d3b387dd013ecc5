#pragma once
// AssetPictures: which of a title's pictures fits a place on the screen, at which address. Nobody else
// decides it. What the layout document names for the tiles of a row comes first.
//     pictures->Get(PictureKind::Tile, asset, place, 400)
// Empty when the title has none that fits: its name is shown instead.

#include "ImageAddresses.h"
#include "PageLayouts.h"
#include "Pryx/Config/LanguageService.h"
#include "Pryx/Logic/Content/Model/KavoAsset.h"
#include "RowStyles.h"

#include <QtQml/qqmlregistration.h>

namespace Pryx::Logic {

// The row in which a title stands decides what its tile shows.
struct TilePlace {
    QString LayoutKey; // the page's content class
    QString SubType;   // the row's style
    bool IsOriginalsBadgeSuppressed = false;
    Dict<Ref<ImageLayout>> DefaultImageLayouts{}; // for a page that the layout document does not know

    const RowStyle& Style() const { return RowStyle::Named(SubType); }
};

// The places in which a title shows a picture. In QML: item.picture(Picture.Focus, width).
namespace Picture {
Q_NAMESPACE
QML_ELEMENT
enum Kind : int {
    Tile,
    Focus,          // in its place while the tile has the focus; most have none
    Episode,        // of the programme itself, never of its series when it has its own
    Poster,         // upright
    Detail,         // a still for its details
    HeroBackground, // behind a hero that turns by itself
    Background,     // behind a hero that stands still
    HeroLogo,       // the title as a picture, to lie over the background
    HeroCtaLogo,    // the title as a picture, above the buttons
    CollectionLogo,
    InlineHeroBackground,
    InlineHeroLogo,
    Lobby // of co-viewing
};
Q_ENUM_NS(Kind)
} // namespace Picture
using PictureKind = Picture::Kind;

// Only the last is the title itself, written in a picture; the others say nothing of its name.
ENUM(EventLogoType, TeamVsTeam, League, Standard)

struct EventLogoResults {
    EventLogoType LogoType;
    QList<QUrl> Logos; // two for teams, else one
};

class AssetPictures : public Object {
public:
    struct Needs {
        Ref<ImageAddresses> Addresses;
        Ref<PageLayouts> Layouts;
        Ref<Config::ContentConfiguration> Content;
        Ref<Config::CrantleConfiguration> Crantle;
        Ref<Config::BadgingConfiguration> Badging;
        Ref<Config::ILanguageService> Language;
    };

    explicit AssetPictures(Needs needs);

    // Width 0: what the place usually takes. Any shape: that of the row's tiles; other places have their own.
    QUrl Get(
        PictureKind kind,
        const KavoAsset& asset,
        const TilePlace& place,
        int width = 0,
        double aspectRatio = AspectRatios::Any
    ) const;

    QString GetVideoUri(const KavoAsset& asset) const; // a loop for its tile

    bool IsOriginal(const KavoAsset& asset) const;
    QString OriginalsLabel(const KavoAsset& asset, const TilePlace& place) const; // null without a badge

    // Who plays against whom, or the league, or the logo of the title itself.
    std::optional<EventLogoResults> GetEventLogo(
        const KavoAsset& asset, int logoWidth, int competitorLogoWidth
    ) const;
    std::optional<EventLogoResults> GetCollectionLogo(const StandardCollection& collection, int width) const;

    const Ref<ImageAddresses>& Addresses() const { return needs_.Addresses; }

private:
    std::optional<AssetImage> Find(
        PictureKind kind, const KavoAsset& asset, const TilePlace& place, double aspectRatio
    ) const;
    Ref<ImageLayout> FindLayout(PictureKind kind, const TilePlace& place) const;
    QString PromotionBadge(const KavoAsset& asset) const; // null without one
    QUrl AddressOf(
        const std::optional<AssetImage>& image,
        const KavoAsset& asset,
        int width,
        ImageFormat format,
        const QString& originalsLabel
    ) const;
    QUrl FindLogo(const KavoImages& images, double aspectRatio, int width) const;

    const Needs needs_;
};

} // namespace Pryx::Logic
