#pragma once
// SpriteSheet: one picture that holds the frames of a small animation, and where each of them lies.

#include "Platform/Foundation/Foundation.h"

#include <QRect>
#include <QUrl>

namespace Pryx::UI {

FAILURE(SpriteSheetFailure, Failure, "The sprite sheet can't be read.")

struct Sprite {
    QString Name;
    QRect Frame;
};

struct SpriteSheet {
    QUrl ImageUri;
    QSize ImageSize; // as declared
    QList<Sprite> Sprites;
};

// The picture's address is resolved against that of the description.
SpriteSheet ParseJsonSpriteSheet(const QByteArray& description, const QUrl& uri);
SpriteSheet ParseXmlSpriteSheet(const QByteArray& description, const QUrl& uri);

// Row by row. Absent while something is missing.
std::optional<SpriteSheet> GenerateSpriteSheet(const QUrl& imageUri, QSize image, QSize sprite, int count);

namespace SpriteSheetHelper {
QUrl GetAbsoluteUri(const QUrl& uri); // a relative one is in the program's package

// From the package, the application's data ("ms-appdata:///local/…", "…/temp/…") or the web.
Task<QByteArray> GetUriContentAsync(QUrl uri, CancellationToken cancellation = {});
} // namespace SpriteSheetHelper

} // namespace Pryx::UI
