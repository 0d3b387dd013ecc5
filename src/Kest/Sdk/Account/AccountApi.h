#pragma once
// AccountApi: the account of the user who is signed in, and the way from an identity to it.

#include "AccountManager.h"
#include "AccountModels.h"

namespace Kest::Sdk::Account {

// Takes over what was bought in the device's store.
class ISubscriptionManager {
public:
    virtual ~ISubscriptionManager() = default;
    virtual Task<> LinkSubscriptionsFromDeviceAsync(CancellationToken cancellation) = 0;
};

class AccountApi : public Object {
public:
    // Without a subscription manager, only linking fails.
    AccountApi(
        Ref<ServiceCaller> service, Ref<TokenManager> tokens, Ref<ISubscriptionManager> subscriptions = {}
    );

    Task<Ref<Account>> GetAccountAsync(CancellationToken cancellation = {});
    Task<> UpdateAccountAsync(Ref<Account> account, CancellationToken cancellation = {}); // its attributes
    Task<> LinkSubscriptionsFromDeviceAsync(CancellationToken cancellation = {});

    // The session belongs to the identity's account afterwards, and is authorized for the provider.
    Task<> AuthorizeAsync(QString identityToken, QString provider, CancellationToken cancellation = {});

    Task<Ref<CreateAccountResult>> CreateAccountAsync(
        QString identityToken, Dict<Json> attributes, bool isTest = false, CancellationToken cancellation = {}
    );

    // Creates it, unless the identity has an account already, and authorizes the session for it.
    Task<> CreateAndAuthorizeAsync(
        QString identityToken,
        QString provider,
        Dict<Json> attributes,
        bool isTest = false,
        CancellationToken cancellation = {}
    );

private:
    Ref<ServiceCaller> service_;
    Ref<AccountManager> manager_;
    Ref<ISubscriptionManager> subscriptions_;
};

} // namespace Kest::Sdk::Account
