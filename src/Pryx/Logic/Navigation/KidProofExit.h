#pragma once
// KidProofExit: a child whose parents want it so leaves its profile only with four digits that are spelled
// out.

#include "ModalService.h"
#include "Pryx/Config/AccountConfiguration.h"
#include "Pryx/Logic/Account/ProfileService.h"

namespace Pryx::Logic {

// What the modal answers that asks for them.
class IKidProofExit {
public:
    virtual ~IKidProofExit() = default;
    virtual bool IsPinCodeVerified() const = 0; // false also when it was closed without an answer
};

class KidProofExit : public Object {
public:
    KidProofExit(
        Ref<IProfileService> profiles, Ref<IModalService> modals, Ref<Config::PconConfiguration> pcon
    )
        : profiles_(std::move(profiles)),
          modals_(std::move(modals)),
          pcon_(std::move(pcon)) {}

    // Asks where it must. True when the way is free.
    Task<bool> MayLeaveAsync(CancellationToken cancellation);

private:
    const Ref<IProfileService> profiles_;
    const Ref<IModalService> modals_;
    const Ref<Config::PconConfiguration> pcon_;
};

} // namespace Pryx::Logic
