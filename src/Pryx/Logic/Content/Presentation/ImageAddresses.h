#pragma once
// ImageAddresses: asks the picture service for a picture at the size and with the badge that are wanted.
//     addresses->GetImageUri(images.Find(path), 400, ImageFormat::Jpeg, "originals")
// Without a picture the address is empty. Addresses of ready-made files stay as they are.

#include "Pryx/Config/CrantleConfiguration.h"
#include "Pryx/Logic/Content/Model/KavoImages.h"

namespace Pryx::Logic {

ENUM(ImageFormat, Jpeg, Png)
WIRE(ImageFormat, "jpeg", "png")
ENUM(BadgePlacementCode, TL, TC, TR, L, C, R, LL, LC, LR) // top, middle or lower row; left, centre or right

class ImageAddresses : public Object {
public:
    using Image = std::optional<AssetImage>;

    ImageAddresses(
        Ref<Config::CrantleConfiguration> crantleConfiguration,
        Ref<Config::BadgingConfiguration> badgingConfiguration
    );

    QUrl GetImageUri(
        const Image& image,
        int desiredWidth,
        ImageFormat format = ImageFormat::Jpeg,
        const QString& badge = {}
    ) const;
    // With a badge that carries a text of the user's language.
    QUrl GetImageUri(
        const Image& image,
        int desiredWidth,
        const QString& badge,
        const QString& isoLanguageCode,
        BadgePlacementCode placement,
        ImageFormat format = ImageFormat::Jpeg
    ) const;

    // Wide pictures behind a hero. A scrim darkens them where texts stand.
    QUrl CreateHeroImageUriFor391(
        const Image& image, int desiredWidth, const QString& badge, ImageFormat format = ImageFormat::Jpeg
    ) const;
    QUrl CreateHeroImageUriFor300(
        const Image& image,
        int desiredWidth,
        const QString& badge,
        bool includeScrim = false,
        ImageFormat format = ImageFormat::Jpeg
    ) const;
    QUrl CreateHeroImageUriFor178(
        const Image& image,
        int desiredWidth,
        const QString& badge,
        bool includeScrim = false,
        ImageFormat format = ImageFormat::Jpeg
    ) const;

    // For pictures that the texts name by their identifier.
    QUrl GetUriById(const QString& format, const QString& imageId, int height = 0) const;

private:
    // The pattern's first two arguments are the master picture and the width.
    static QUrl Fill(const Image& image, int desiredWidth, const QString& pattern, const QStringList& more);
    QUrl CreateHero(
        const Image& image,
        int desiredWidth,
        const QString& label,
        ImageFormat format,
        const QString& postfix = {}
    ) const;
    QString FullBleedLabel(const QString& badge, bool includeScrim) const;

    Ref<Config::CrantleConfiguration> crantle_;
    Ref<Config::BadgingConfiguration> badging_;
};

} // namespace Pryx::Logic
