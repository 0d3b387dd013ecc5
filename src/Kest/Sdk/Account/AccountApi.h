#pragma once
// AccountApi: the account of whoever is signed in.

#include "AccountModels.h"
#include "Kest/Sdk/Net/ServiceCaller.h"

namespace Kest::Sdk::Account {

class AccountApi : public Object {
public:
    explicit AccountApi(Ref<ServiceCaller> account) : account_(std::move(account)) {}

    Task<Ref<Account>> GetAccountAsync(CancellationToken cancellation = {});
    Task<Ref<CreateAccountResult>> CreateAccountAsync(
        QString identityToken, Dict<Json> attributes, bool isTest = false, CancellationToken cancellation = {}
    );

private:
    Ref<ServiceCaller> account_;
};

} // namespace Kest::Sdk::Account
