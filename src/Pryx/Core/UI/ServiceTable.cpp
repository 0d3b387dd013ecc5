#include "ServiceTable.h"

#include "Platform/Foundation/ClassName.h"

namespace Pryx::Core::UI {

void ServiceTable::Add(std::type_index type, Row row) {
    rows_.insert_or_assign(type, std::move(row));
    shared_.erase(type);
}

void ServiceTable::ResolveAll() {
    for (const auto& [type, row] : rows_)
        if (const Ref<Object> made = row.IsShared ? MakeShared(type, row) : row.Make(*this); !made)
            throw InvalidOperation("Nothing stands behind " + ClassName(type.name()) + ".");
}

const ServiceTable::Row* ServiceTable::Find(std::type_index type) const {
    for (const ServiceTable* table = this; table; table = table->outer_.Get())
        if (const auto row = table->rows_.find(type); row != table->rows_.end())
            return &row->second;
    return nullptr;
}

Ref<Object> ServiceTable::ResolveObject(const std::type_info& type) {
    const Row* row = Find(type);
    if (!row)
        throw InvalidOperation("Nothing is registered as " + ClassName(type.name()) + ".");
    return row->IsShared ? MakeShared(type, *row) : row->Make(*this);
}

Ref<Object> ServiceTable::MakeShared(std::type_index type, const Row& row) {
    const auto [place, isNew] = shared_.try_emplace(type);
    if (!isNew && !place->second)
        throw InvalidOperation(ClassName(type.name()) + " needs itself to be made.");
    if (!isNew)
        return place->second;
    try {
        const Ref<Object> made = row.Make(*this); // may add others to the map
        return shared_[type] = made;
    } catch (...) {
        shared_.erase(type);
        throw;
    }
}

} // namespace Pryx::Core::UI
