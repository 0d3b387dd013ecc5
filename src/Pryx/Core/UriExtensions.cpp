#include "UriExtensions.h"

#include "Platform/System/WebAddress.h"

namespace Pryx::Core {

QString UrlEncode(const QString& text) {
    return QString::fromLatin1(QUrl::toPercentEncoding(text, "!*() ", "~")).replace(u' ', u'+');
}

QString UrlDecode(const QString& text) {
    return QUrl::fromPercentEncoding(QString(text).replace(u'+', u' ').toUtf8());
}

QString QueryMap::operator[](QStringView name) const {
    for (const Pair& pair : pairs_)
        if (name.compare(pair.Name, Qt::CaseInsensitive) == 0)
            return pair.Value;
    return {};
}

QueryMap ParseQueryString(const QString& query) {
    QueryMap map;
    for (const QString& part : query.mid(query.startsWith(u'?')).split(u'&', Qt::SkipEmptyParts)) {
        const QString name = UrlDecode(part.section(u'=', 0, 0));
        if (!IsBlank(name) && map[name].isNull())
            map.Add({name, UrlDecode(part.section(u'=', 1))});
    }
    return map;
}

QueryMap ParseQueryString(const QUrl& uri) {
    return ParseQueryString(uri.query(QUrl::FullyEncoded));
}

QUrl UpdateQueryString(QUrl uri, const QueryMap& query) {
    QStringList parts;
    for (const auto& [name, value] : query)
        parts += UrlEncode(name) + u'=' + UrlEncode(value);
    uri.setQuery(parts.isEmpty() ? QString() : parts.join(u'&'), QUrl::StrictMode);
    return uri;
}

QUrl AppendQueryString(const QUrl& uri, const QueryMap& further) {
    QueryMap query = ParseQueryString(uri);
    for (const QueryMap::Pair& added : further) {
        for (const auto& pair : query)
            if (pair.Name == added.Name)
                throw ArgumentFailure("name", "The address has this parameter already: " + added.Name);
        query.Add(added);
    }
    return UpdateQueryString(uri, query);
}

QUrl AppendQueryString(const QUrl& uri, const QString& name, const QString& value) {
    QueryMap further;
    further.Add({name, value});
    return AppendQueryString(uri, further);
}

bool IsWebResource(const QUrl& uri) {
    return System::IsWebAddress(uri);
}

} // namespace Pryx::Core
