#pragma once
// ISsoService: lets only the company's staff in. A configuration for testers may ask for it.

#include "Pryx/Config/AccountConfiguration.h"

namespace Pryx::Logic {

class ISsoService {
public:
    virtual ~ISsoService() = default;
    virtual void Initialize(Ref<Config::SsoConfiguration> configuration) = 0; // before all else
    virtual Task<bool> LoginAsync(QString userName, QString password, CancellationToken cancellation) = 0;
    virtual Task<bool> TryLoginWithStoredTokenAsync(CancellationToken cancellation) = 0;
    virtual QString GetStoredUserName() const = 0; // of the last one; null without any
};

} // namespace Pryx::Logic
