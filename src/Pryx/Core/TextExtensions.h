#pragma once
// Comparing texts of services and settings, which write names and codes now in this case, now in that.

#include <QString>

namespace Pryx::Core {

inline bool AreEqualIgnoringCase(const QString& left, const QString& right) {
    return left.compare(right, Qt::CaseInsensitive) == 0;
}

// Replaces the character references of HTML 4: &eacute; &#233; &#xE9;. Unknown ones stay as they are.
QString HtmlDecode(const QString& text);
QString RemoveNonDigits(QString text); // digits of any script stay

} // namespace Pryx::Core
