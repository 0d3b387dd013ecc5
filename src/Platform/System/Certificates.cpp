/*
 * Keeps one extra authority and, when asked, writes it with the machine's own into a file in
 * memory. The path is remembered until another authority is set.
 */
#include "Certificates.h"

#include "Libcurl.h"

#include <QFile>
#include <sys/mman.h>

namespace System {

static QByteArray additionalAuthority;
static QByteArray pathOfAll; // empty until somebody asks for the file

void SetAdditionalAuthority(const QByteArray& pem) {
    additionalAuthority = pem;
    pathOfAll.clear();
}

const QByteArray& AdditionalAuthority() {
    return additionalAuthority;
}

QByteArray FileOfAllAuthorities() {
    if (additionalAuthority.isEmpty() || !pathOfAll.isEmpty())
        return pathOfAll;
    static QFile all; // in memory: nothing is left behind
    all.close();
    if (!all.open(memfd_create("authorities", MFD_CLOEXEC), QFile::WriteOnly, QFile::AutoCloseHandle))
        return {};
    QFile machines(Curl::VersionInfo(CURLVERSION_NOW)->cainfo);
    // The line break keeps the next certificate's first line apart from a last line that has none.
    if (machines.open(QFile::ReadOnly))
        all.write(machines.readAll() + '\n');
    all.write(additionalAuthority);
    all.flush();
    // This path is valid only while the descriptor is open, hence the static file.
    return pathOfAll = "/proc/self/fd/" + QByteArray::number(all.handle());
}

} // namespace System
