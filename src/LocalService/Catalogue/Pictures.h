#pragma once
// Pictures: the image service. An address names what is painted; what is asked of it follows as
// "/scale?width=400", "/badging?…" or "/compose?…".

#include "LocalService/Server/Server.h"

namespace LocalService {

struct PictureName {
    QString Title;   // whose picture
    QString Purpose; // "tile", "hero", "title_treatment" …
    QString Aspect;  // width by height, "1.78"
};

QString PictureAddress(const Server& server, const PictureName& name);
bool IsPictureOfPage(const QString& address
); // has the name of a genre or collection on it; with "~de", in German

} // namespace LocalService
