/*
 * Reads bundled data files once and keeps made bytes on disk, so that later calls skip the work.
 */
#include "Data.h"

#include <QFile>
#include <QSaveFile>

namespace LocalService {

const Json& ReadData(const QString& name) {
    static Dict<Json> read;
    if (!read.Find(name)) {
        QFile file(":/local-service/" + name);
        if (!file.open(QFile::ReadOnly))
            throw KeyNotFound("There are no such data: " + name);
        read[name] = Json::Parse(file.readAll());
    }
    return read.At(name);
}

QByteArray Keep(const QString& path, const std::function<QByteArray()>& make) {
    QFile kept(path);
    if (!path.isEmpty() && kept.open(QFile::ReadOnly))
        return kept.readAll();
    const QByteArray made = make();
    // QSaveFile puts the file in place only on commit, so readers never meet a half-written one.
    QSaveFile file(path);
    if (!path.isEmpty() && file.open(QFile::WriteOnly)) {
        file.write(made);
        file.commit();
    }
    return made;
}

} // namespace LocalService
