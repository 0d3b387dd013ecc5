#pragma once
// Addresses and their queries, in the encoding of web forms: a space is "+".
//     const QUrl event = AppendQueryString(validationUrl, "type", name);

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Core {

QString UrlEncode(const QString& text);
QString UrlDecode(const QString& text);

// Names compare ignoring case, and the first value of a name counts.
class QueryMap {
public:
    struct Pair {
        QString Name;
        QString Value;
    };

    QString operator[](QStringView name) const; // null when it is not there

    void Add(Pair pair) { pairs_.push_back(std::move(pair)); }
    auto begin() const { return pairs_.begin(); }
    auto end() const { return pairs_.end(); }
    std::size_t size() const { return pairs_.size(); }

private:
    std::vector<Pair> pairs_;
};

QueryMap ParseQueryString(const QString& query); // with or without the question mark
QueryMap ParseQueryString(const QUrl& uri);

QUrl UpdateQueryString(QUrl uri, const QueryMap& query); // in place of the one before
QUrl AppendQueryString(const QUrl& uri, const QString& name, const QString& value); // once for each name
QUrl AppendQueryString(const QUrl& uri, const QueryMap& further);

bool IsWebResource(const QUrl& uri); // http or https

} // namespace Pryx::Core
