#include "Pictures.h"

#include "Capabilities.h"

namespace LocalService {

static const QString picturePath = "/v1/variant/quillon/";

QString PictureAddress(const Server& server, const PictureName& name) {
    return server.Origin() + picturePath + name.Title + '~' + name.Purpose + '~' + name.Aspect;
}

void AddPictures(Server&) {}

} // namespace LocalService
