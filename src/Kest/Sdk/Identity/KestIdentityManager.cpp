#include "KestIdentityManager.h"

namespace Kest::Sdk::Identity::Kest {

KestIdentityManager::KestIdentityManager(Ref<KestIdentityManagerConfiguration> configuration)
    : configuration_(std::move(configuration)) {
    Require("configuration", configuration_);
}

bool KestIdentityManager::IsIdentityTokenValid() const {
    return IsValidFor({});
}

bool KestIdentityManager::RequiresAuthentication() const {
    const auto extras = configuration_->Extras;
    return !IsValidFor(extras ? extras->ExpirationBufferSeconds : TimeSpan());
}

bool KestIdentityManager::IsValidFor(TimeSpan span) const {
    if (!token_ || !token_->ExpiresIn)
        return bool(token_);
    const DateTime now = Clock::Now();
    return token_->IssuedAt <= now && now < token_->IssuedAt + *token_->ExpiresIn - span;
}

} // namespace Kest::Sdk::Identity::Kest
