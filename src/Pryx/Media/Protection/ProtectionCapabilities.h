#pragma once
// Which protected media this machine can play.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Media::Protection {

ENUM(ProtectionCapabilityResult, NotSupported, Maybe, Probably) // Maybe: ask again a little later

class IProtectionCapabilities {
public:
    virtual ~IProtectionCapabilities() = default;
    virtual ProtectionCapabilityResult IsTypeSupported(
        const QString& query, const QString& playReadyNamespace
    ) = 0;
};

// Protected media is decrypted by software here: whatever asks for hardware is not supported.
class SoftwareProtectionCapabilities final : public Object, public IProtectionCapabilities {
public:
    ProtectionCapabilityResult IsTypeSupported(const QString& query, const QString& playReadyNamespace)
        override;
};

} // namespace Pryx::Media::Protection
