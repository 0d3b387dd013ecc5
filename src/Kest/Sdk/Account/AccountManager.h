#pragma once
// AccountManager: calls the account service. A grant that it answers with becomes the session's new token.

#include "Kest/Sdk/Token/TokenManager.h"

namespace Kest::Sdk::Account {

// For answers that are a grant for an account token, in place of Gives<Grant>.
AnswerRow GivesAccountGrant(int status);

class AccountManager : public Object {
public:
    AccountManager(Ref<ServiceCaller> service, Ref<TokenManager> tokens)
        : service_(std::move(service)),
          tokens_(std::move(tokens)) {}

    // Ends when the new token is kept, which may also be used for the mode to add.
    Task<ServiceAnswer> CallAsync(
        const Operation& operation,
        ServiceRequest request = {},
        CancellationToken cancellation = {},
        QString modeToAdd = {}
    );

    // The same without the event of a public call, and with the failures of the service layer.
    Task<ServiceAnswer> SendAsync(
        const Operation& operation,
        ServiceRequest request,
        CancellationToken cancellation,
        QString modeToAdd = {}
    );

private:
    Ref<ServiceCaller> service_;
    Ref<TokenManager> tokens_;
};

} // namespace Kest::Sdk::Account
