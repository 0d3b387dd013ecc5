#include "Registry.h"

#include "Platform/Foundation/ClassName.h"

namespace Pryx::Core::UI {

void Registry::Claim(std::type_index type, int name) {
    if (claimed_.emplace(type, name).second)
        return;
    const QString row =
        name == NoName ? ClassName(type.name()) : ClassName(type.name()) + ' ' + QString::number(name);
    throw InvalidOperation(row + " is registered twice.");
}

void Registry::EndPass() {
    for (const auto& start : std::exchange(starts_, {}))
        start();
}

} // namespace Pryx::Core::UI
