#pragma once
// IApplication: what the start needs of the program around it.

#include "Kest/Sdk/SdkSession.h"
#include "Pryx/Config/Configuration.h"
#include "Pryx/Logic/Strings/LocalizationService.h"

namespace Pryx::Logic {

ENUM(ApplicationSkin, GeneralAudience, Kids)

class IApplication {
public:
    virtual ~IApplication() = default;

    // Before another session is opened, which takes over what this one has not delivered.
    virtual Task<> EndSessionAsync() = 0;

    // From now on there is every service that needs a session. Those of an earlier one are replaced.
    virtual void Initialize(Ref<Config::Configuration> configuration, Ref<Kest::Sdk::SdkSession> session) = 0;

    virtual void SetSkin(ApplicationSkin skin) = 0;
    virtual void SetFontFamily(ApplicationFontFamily fontFamily) = 0;
};

} // namespace Pryx::Logic
