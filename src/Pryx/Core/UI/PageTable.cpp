#include "PageTable.h"

namespace Pryx::Core::UI {

void PageTable::QmlFiles::Set(int name, const QString& qmlName) {
    rows_[name].Name = qmlName;
}

void PageTable::QmlFiles::SetAlternative(int name, const QString& qmlName, std::function<bool()> condition) {
    rows_[name].Alternative = qmlName;
    rows_[name].PrefersAlternative = std::move(condition);
}

QString PageTable::QmlFiles::Find(int name) const {
    const auto found = rows_.find(name);
    if (found == rows_.end())
        return {};
    const Row& row = found->second;
    return row.PrefersAlternative && row.PrefersAlternative() ? row.Alternative : row.Name;
}

std::optional<int> PageTable::QmlFiles::NameOf(const QString& qmlName) const {
    for (const auto& [name, row] : rows_)
        if (qmlName == row.Name || (row.PrefersAlternative && qmlName == row.Alternative))
            return name;
    return {};
}

} // namespace Pryx::Core::UI
