#pragma once
// Connectivity: whether and how the device is connected. Where nobody can tell, it counts as online.

#include "Platform/Foundation/Foundation.h"

namespace System {

ENUM(ConnectionKind, None, Unknown, Wired, Wireless, Cellular)

class IConnectivity {
public:
    virtual ~IConnectivity() = default;
    virtual ConnectionKind Kind() const = 0;
    bool IsOnline() const { return Kind() != ConnectionKind::None; }

    Event<> Changed;
};

// The kernel lists its routes in that folder.
Ref<IConnectivity> MakeConnectivity(const QString& routes = QStringLiteral("/proc/net"));

} // namespace System
