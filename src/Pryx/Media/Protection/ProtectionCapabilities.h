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

// This machine fetches licences, but it has no decryptor, neither in hardware nor in software.
class MachineProtectionCapabilities final : public Object, public IProtectionCapabilities {
public:
    ProtectionCapabilityResult IsTypeSupported(const QString&, const QString&) override {
        return ProtectionCapabilityResult::NotSupported;
    }
};

} // namespace Pryx::Media::Protection
