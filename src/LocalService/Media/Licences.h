#pragma once
// Titles that need a licence. Their playlists announce it and the licence is handed out, but the segments are
// those of every film: no device here could decrypt others.

#include <QByteArray>
#include <QString>

namespace LocalService {

class Server;

QByteArray ProtectPlaylist(QByteArray mediaPlaylist, const QString& film);
void AddLicences(Server& server);

} // namespace LocalService
