#pragma once
// The attribute list of a line in an HLS playlist: NAME=value,NAME="quoted, value".

#include <QList>
#include <QString>

namespace Streaming {

struct HlsAttribute {
    QString Name; // null for an element without "="
    QString Value;
    bool IsQuoted = false;
};

// Never fails: it keeps spaces, repeated names, and what follows a closing quote.
QList<HlsAttribute> ReadHlsAttributes(QStringView list);

} // namespace Streaming
