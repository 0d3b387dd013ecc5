/*
 * Builds the id, the picture address and the JSON record of an avatar, each record drawing its
 * address from AvatarPicture by the same id.
 */
#include "Avatars.h"

#include "Pictures.h"

namespace LocalService {

// Pads the number to two digits, so 7 gives avatar-07.
QString AvatarId(int number) {
    return QString("avatar-%1").arg(number, 2, 10, QChar('0'));
}

QString AvatarPicture(const Server& server, const QString& id) {
    return PictureAddress(server, {.Title = id, .Purpose = "avatar", .Aspect = "1.00"});
}

Json AvatarIn(const Server& server, const QString& id) {
    // Serves for the height too, as the aspect ratio is 1.0.
    constexpr int MasterWidth = 800;
    const Json picture = Fields({
        {"aspectRatio", 1.0},
        {"masterHeight", MasterWidth},
        {"masterId", id},
        {"masterWidth", MasterWidth},
        {"purpose", "tile"},
        {"sourceEntity", "avatar"},
        {"type", "png"},
        {"url", AvatarPicture(server, id)},
    });
    return Fields({
        {"encodedId", id},
        {"groupingId", "avatars"},
        {"id", id},
        {"images", Items(std::vector<Json>{picture})},
        {"type", "Avatar"},
    });
}

} // namespace LocalService
