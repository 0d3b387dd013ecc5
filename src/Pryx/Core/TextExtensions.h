#pragma once
// Comparing texts of services and settings, which write names and codes now in this case, now in that.

#include <QString>

namespace Pryx::Core {

inline bool AreEqualIgnoringCase(const QString& left, const QString& right) {
    return left.compare(right, Qt::CaseInsensitive) == 0;
}

QString HtmlDecode(const QString& text); // its entities; tags and white space stay
QString RemoveNonDigits(QString text);   // digits of any script stay

} // namespace Pryx::Core
