#include "PageTable.h"

namespace Pryx::Core::UI {

void PageTable::Documents::Set(int name, const QString& document) {
    rows_[name].Document = document;
}

void PageTable::Documents::SetAlternative(
    int name, const QString& document, std::function<bool()> condition
) {
    rows_[name].Alternative = document;
    rows_[name].PrefersAlternative = std::move(condition);
}

QString PageTable::Documents::Find(int name) const {
    const auto found = rows_.find(name);
    if (found == rows_.end())
        return {};
    const Row& row = found->second;
    return row.PrefersAlternative && row.PrefersAlternative() ? row.Alternative : row.Document;
}

std::optional<int> PageTable::Documents::NameOf(const QString& document) const {
    for (const auto& [name, row] : rows_)
        if (document == row.Document || (row.PrefersAlternative && document == row.Alternative))
            return name;
    return {};
}

} // namespace Pryx::Core::UI
