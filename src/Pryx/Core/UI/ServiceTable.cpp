#include "ServiceTable.h"

#include "Platform/Foundation/ClassName.h"

namespace Pryx::Core::UI {

static QString ServiceName(std::type_index reference) { // what stands in "Foundation::Ref<…>"
    const QString name = ClassName(reference.name());
    return name.sliced(name.indexOf('<') + 1).chopped(1);
}

void ServiceTable::Add(std::type_index type, Row row) {
    rows_.insert_or_assign(type, std::move(row));
    shared_.erase(type);
}

void ServiceTable::ResolveAll() {
    for (const auto& [type, row] : rows_)
        if (const AnyRef made = row.IsShared ? MakeShared(type, row) : row.Make(*this); !made)
            throw InvalidOperation("Nothing stands behind " + ServiceName(type) + ".");
}

const ServiceTable::Row* ServiceTable::Find(std::type_index type) const {
    for (const ServiceTable* table = this; table; table = table->outer_.Get())
        if (const auto row = table->rows_.find(type); row != table->rows_.end())
            return &row->second;
    return nullptr;
}

AnyRef ServiceTable::ResolveReference(const std::type_info& type) {
    const Row* row = Find(type);
    if (!row)
        throw InvalidOperation("Nothing is registered as " + ServiceName(type) + ".");
    return row->IsShared ? MakeShared(type, *row) : row->Make(*this);
}

AnyRef ServiceTable::MakeShared(std::type_index type, const Row& row) {
    const auto [place, isNew] = shared_.try_emplace(type);
    if (!isNew && !place->second)
        throw InvalidOperation(ServiceName(type) + " needs itself to be made.");
    if (!isNew)
        return place->second;
    try {
        const AnyRef made = row.Make(*this); // may add others to the map
        return shared_[type] = made;
    } catch (...) {
        shared_.erase(type);
        throw;
    }
}

} // namespace Pryx::Core::UI
