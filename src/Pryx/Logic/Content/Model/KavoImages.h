#pragma once
// KavoImages: the pictures of a title, a collection or a set. Each is found by its purpose, its shape, and
// the thing that it shows: {"tile": {"1.78": {"series": {"default": {"url": "https://…", "masterWidth":
// 3840}}}}}.
//     images.Find({ImagePurpose::Tile, AspectRatios::SixteenByNine, "series"})
// Addresses are those of the master pictures: ImageAddresses asks the picture service for the right size.

#include "CustomJson.h"

namespace Pryx::Logic {

ENUM(
    ImagePurpose,
    Background,
    BackgroundDetails,
    BackgroundUpNext,
    Hero,
    HeroCollection,
    HeroTile,
    Logo,
    LogoLayer,
    Thumbnail,
    ThumbnailImax,
    ThumbnailWidescreen,
    Tile,
    TileAnimated,
    TileWhite,
    TitleTreatment,
    TitleTreatmentLayer,
    Keystone,
    TileKeystone
)
WIRE(
    ImagePurpose,
    "background",
    "background_details",
    "background_up_next",
    "hero",
    "hero_collection",
    "hero_tile",
    "logo",
    "logo_layer",
    "thumbnail",
    "thumbnail_version_imax_enhanced",
    "thumbnail_version_ov_widescreen",
    "tile",
    "tile_animated",
    "tile_white",
    "title_treatment",
    "title_treatment_layer",
    "keystone",
    "tile_keystone"
)

namespace AspectRatios { // width over height; hundredths count
constexpr double Any = 0;
constexpr double PointSevenOne = 0.71;
constexpr double OneByOne = 1;
constexpr double SixByFive = 1.2;
constexpr double FourByThree = 1.33;
constexpr double SixteenByNine = 1.78;
constexpr double TwoByOne = 2;
constexpr double ThreeByOne = 3;
constexpr double ThreePointNineOne = 3.91;

bool AreEqual(double left, double right);
} // namespace AspectRatios

struct AssetImage {
    QString Url;
    std::optional<int> MasterWidth; // wider ones would only be stretched
    std::optional<ImagePurpose> Purpose;
    double AspectRatio = 0;

    void Read(const Json& json);
    Json Write() const;
};

// Where a picture stands. Without a source any will do: avatar, collection, default, program, season, series,
// else what there is. With any shape, the narrowest usual one.
struct ImagePath {
    ImagePurpose Purpose;
    double AspectRatio = AspectRatios::Any;
    const char* Source = nullptr;
};

// For purposes and shapes that the configuration names. The purposes are tried in their order, each with both
// shapes before the next.
struct ImageSearch {
    List<QString> Purposes;
    double AspectRatio;
    std::optional<double> FallbackAspectRatio{};
    QString SourceEntity{}; // empty or "default": any
    QString FallbackSourceEntity{};
};

class KavoImages {
public:
    std::optional<AssetImage> Find(const ImagePath& path) const;
    std::optional<AssetImage> Find(ImagePurpose purpose, double aspectRatio, const QString& source) const;
    std::optional<AssetImage> Find(const ImageSearch& search) const;

    explicit operator bool() const { return !images_.empty(); }

    void Read(const Json& json);
    Json Write() const;

private:
    // Titles come by the hundred, with some twenty pictures each: 40 bytes for one.
    struct Image {
        QString Url;
        int MasterWidth; // 0: not known
        short Hundredths;
        qint8 Purpose;
        qint8 Source; // a place in the usual sources, after these in otherSources_
    };

    const Image* Seek(int purpose, int hundredths, int source) const;
    int SourceOf(const QString& name) const; // -1 when no picture has it
    void ReadShape(const Json& shape, int purpose, int hundredths);

    std::vector<Image> images_;
    QStringList otherSources_;
};

} // namespace Pryx::Logic
