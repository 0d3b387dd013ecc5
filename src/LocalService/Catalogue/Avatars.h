#pragma once
// Avatars: pictures that profiles choose from. Their ids run from avatar-01 on.

#include "LocalService/Server/Server.h"

namespace LocalService {

constexpr int AvatarCount = 48;

QString AvatarId(int number);
QString AvatarPicture(const Server& server, const QString& id); // the address of its picture
Json AvatarIn(const Server& server, const QString& id);         // as the graph shows it

} // namespace LocalService
