/*
 * Splits an attribute list in one pass, gathering text as a value until "=" shows that it was a
 * name.
 */
#include "HlsAttributes.h"

#include <utility>

namespace Streaming {

QList<HlsAttribute> ReadHlsAttributes(QStringView list) {
    QList<HlsAttribute> attributes;
    HlsAttribute next;
    bool inQuotes = false;
    for (qsizetype i = 0; i < list.size(); ++i) {
        const QChar character = list[i];
        if (inQuotes && character == '"') {
            inQuotes = false;
            next.IsQuoted = true;
        } else if (!inQuotes && character == '=') {
            next.Name = std::exchange(next.Value, QString());
            // For "=5" the name is empty but not null, which tells it from an element without "=".
            if (next.Name.isNull())
                next.Name = "";
            inQuotes = list.mid(i + 1).startsWith('"');
            // Steps over the opening quote, which the next turn would otherwise take for the
            // closing one.
            i += inQuotes;
        } else if (!inQuotes && character == ',') {
            attributes += std::exchange(next, {});
        } else {
            next.Value += character;
        }
    }
    if (!next.Name.isNull())
        attributes += next;
    return attributes;
}

} // namespace Streaming
