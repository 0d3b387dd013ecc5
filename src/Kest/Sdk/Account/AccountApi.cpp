#include "AccountApi.h"

#include "AccountExceptions.h"

namespace Kest::Sdk::Account {

using namespace Services::Account;

static const Operation getAccount{
    .Api = ApiEvents::GetAccount,
    .Service = ServiceEvents::GetCurrentAccount,
    .Endpoint = "getCurrentAccount",
    .MayOutdateToken = true,
    .Answers =
        {
            Gives<Account>(200),
            EdgeOr<GetCurrentAccountUnauthorizedException>(401),
            Fails<GetCurrentAccountNotFoundException>(404),
        },
    .Cases =
        {
            Case<GetCurrentAccountUnauthorizedException, AccountNotFoundException>("account.get.failed"),
            Case<GetCurrentAccountNotFoundException, AccountNotFoundException>("account.not.found"),
        },
};

static const Operation createAccount{
    .Api = ApiEvents::CreateAccount,
    .Service = ServiceEvents::CreateAccount,
    .Endpoint = "createAccount",
    .Answers =
        {
            Gives<CreateAccountResult>(201),
            Fails<CreateAccountBadRequestException>(400),
            EdgeOr<CreateAccountUnauthorizedException>(401),
            Fails<CreateAccountConflictException>(409),
        },
    .Cases =
        {
            Case<CreateAccountBadRequestException, InvalidTokenException>("payload.id-token.validation.failed"
            ),
            Case<CreateAccountBadRequestException, AttributeValidationException>("payload.fields.incorrect"),
        },
};

Task<Ref<Account>> AccountApi::GetAccountAsync(CancellationToken cancellation) {
    co_return (co_await account_->CallAsync(getAccount, {}, cancellation)).As<Account>();
}

namespace {
struct AccountCreationRequest : RecordOf<AccountCreationRequest> {
    QString IdentityToken;
    Dict<Json> Attributes;
    Dict<Json> Metadata;

    RECORD(
        FIELD(IdentityToken, "id_token", Secret),
        FIELD(Attributes, "attributes", OmitNull),
        FIELD(Metadata, "metadata", OmitNull)
    )
};
} // namespace

Task<Ref<CreateAccountResult>> AccountApi::CreateAccountAsync(
    QString identityToken, Dict<Json> attributes, bool isTest, CancellationToken cancellation
) {
    Require("token", identityToken);
    AccountCreationRequest request;
    request.IdentityToken = identityToken;
    request.Attributes = attributes;
    if (isTest)
        request.Metadata = {{"isTest", true}};
    const auto answer =
        co_await account_->CallAsync(createAccount, {.Body = ToJson(request).Write()}, cancellation);
    co_return answer.As<CreateAccountResult>();
}

} // namespace Kest::Sdk::Account
