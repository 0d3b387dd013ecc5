#include "Data.h"

#include <QFile>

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

} // namespace LocalService
