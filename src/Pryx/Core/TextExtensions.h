#pragma once
// Comparing texts of services and settings, which write names and codes now in this case, now in that.

#include <QString>

namespace Pryx::Core {

inline bool AreEqualIgnoringCase(const QString& left, const QString& right) {
    return left.compare(right, Qt::CaseInsensitive) == 0;
}

} // namespace Pryx::Core
