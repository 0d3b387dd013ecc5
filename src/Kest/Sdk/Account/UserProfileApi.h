#pragma once
// UserProfileApi: the profiles of the signed-in account. One of them is the active one: the session's token
// belongs to it.

#include "AccountManager.h"
#include "AccountModels.h"

namespace Kest::Sdk::UserProfile {

class IUserProfileApi {
public:
    virtual ~IUserProfileApi() = default;

    virtual Task<List<Ref<UserProfile>>> GetUserProfilesAsync(CancellationToken cancellation = {}) = 0;
    virtual Task<Ref<UserProfile>> GetUserProfileAsync(
        QString profileId, CancellationToken cancellation = {}
    ) = 0;
    virtual Task<Ref<UserProfile>> GetActiveUserProfileAsync(CancellationToken cancellation = {}) = 0;
    virtual Task<Ref<UserProfile>> CreateUserProfileAsync(
        QString profileName, Dict<Json> attributes, Dict<Json> metadata, CancellationToken cancellation = {}
    ) = 0;
    virtual Task<> UpdateUserProfileAsync(
        Ref<UserProfile> userProfile, CancellationToken cancellation = {}
    ) = 0;
    virtual Task<> DeleteUserProfileAsync(
        Ref<UserProfile> userProfile, CancellationToken cancellation = {}
    ) = 0;

    // A profile that is protected fails without its PIN, and the active one stays.
    virtual Task<> SetActiveUserProfileAsync(
        Ref<UserProfile> userProfile, QString entryPin = {}, CancellationToken cancellation = {}
    ) = 0;
};

class UserProfileApi : public Object, public IUserProfileApi {
public:
    UserProfileApi(Ref<ServiceCaller> service, Ref<TokenManager> tokens)
        : manager_(New<Account::AccountManager>(std::move(service), std::move(tokens))) {}

    Task<List<Ref<UserProfile>>> GetUserProfilesAsync(CancellationToken cancellation) override;
    Task<Ref<UserProfile>> GetUserProfileAsync(QString profileId, CancellationToken cancellation) override;
    Task<Ref<UserProfile>> GetActiveUserProfileAsync(CancellationToken cancellation) override;
    Task<Ref<UserProfile>> CreateUserProfileAsync(
        QString profileName, Dict<Json> attributes, Dict<Json> metadata, CancellationToken cancellation
    ) override;
    Task<> UpdateUserProfileAsync(Ref<UserProfile> userProfile, CancellationToken cancellation) override;
    Task<> DeleteUserProfileAsync(Ref<UserProfile> userProfile, CancellationToken cancellation) override;
    Task<> SetActiveUserProfileAsync(
        Ref<UserProfile> userProfile, QString entryPin, CancellationToken cancellation
    ) override;

private:
    Ref<Account::AccountManager> manager_;
};

} // namespace Kest::Sdk::UserProfile
