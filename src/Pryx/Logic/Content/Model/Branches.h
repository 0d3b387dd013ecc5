#pragma once
// Texts and pictures arrive as objects in objects, whose names say what they are for.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

inline bool IsBranch(const Json& json, const char* flaw = "A text or picture cannot be read: ") {
    if (json.GetKind() != Json::Kind::Object && !json.IsNull())
        Alert(flaw + json.Name);
    return json.GetKind() == Json::Kind::Object;
}

inline bool IsNamed(const Json& member, QStringView name) {
    return member.Name.compare(name, Qt::CaseInsensitive) == 0;
}

} // namespace Pryx::Logic
