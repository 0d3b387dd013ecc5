#pragma once
// TrackedGroup: what reports say of the group that the user is watching with. TandroService registers it.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

struct TrackedGroup : Object {
    std::optional<QUuid> GroupId; // absent until the group's state is known
    bool IsHost = false;
};

} // namespace Pryx::Logic
