#pragma once
// KestIdentityManager: keeps the identity token of the last log-in, in memory only. Resetting the session
// clears it.

#include "IdentityModels.h"
#include "Kest/Sdk/Configuration/SectionConfigurations.h"

namespace Kest::Sdk::Identity::Kest {

class KestIdentityManager : public Object {
public:
    explicit KestIdentityManager(Ref<KestIdentityManagerConfiguration> configuration);

    bool IsIdentityTokenValid() const;   // the service would still take it
    bool RequiresAuthentication() const; // it has run out, or will within the configured time
    void ClearIdentityToken() { token_ = nullptr; }
    void Keep(Ref<IdentityToken> token) { token_ = std::move(token); }
    Ref<IdentityToken> Token() const { return token_; } // absent before the first log-in

private:
    bool IsValidFor(TimeSpan span) const;

    Ref<KestIdentityManagerConfiguration> configuration_;
    Ref<IdentityToken> token_;
};

} // namespace Kest::Sdk::Identity::Kest
