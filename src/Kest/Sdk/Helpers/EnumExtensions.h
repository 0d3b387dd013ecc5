#pragma once
// The member of the same name in another enumeration.

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk {

template <class Target, class Source>
Target ConvertByName(Source source) {
    for (const EnumInfo::Entry& entry : InfoOf<Target>().Entries())
        if (entry.Name == NameOf(source))
            return Target(entry.Value);
    throw InvalidOperation("There is no member of this name: " + NameOf(source));
}

} // namespace Kest::Sdk
