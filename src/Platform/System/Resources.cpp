#include "Resources.h"

#include "Files.h"
#include "Folder.h"

namespace System {

static constexpr QLatin1StringView Package("ms-appx:///");

QUrl ResourceUrl(const QString& address) {
    return QUrl(address.startsWith(Package) ? "qrc:/" + address.mid(Package.size()) : address);
}

QByteArray ReadResource(const QString& address) {
    const QUrl url = ResourceUrl(address);
    if (url.scheme() != "qrc")
        throw FileNotFound("The program brings no such file along: " + address);
    return ReadFile(u':' + url.path());
}

} // namespace System
