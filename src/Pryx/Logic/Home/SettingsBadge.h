#pragma once
// SettingsBadge: the settings ask for attention while the e-mail address waits to be confirmed, or until the
// user has read about a new price.

#include "Pryx/Logic/Account/AccountService.h"
#include "Pryx/Logic/Account/IdentityService.h"
#include "Pryx/Logic/Account/PriceNotificationService.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Navigation/GlobalMenu.h"

namespace Pryx::Logic {

class SettingsBadge : public Object {
public:
    struct Needs {
        Ref<IKestIdentityService> Identity;
        Ref<IQuillonAccountService> Account;
        Ref<IProfileService> Profiles;
        Ref<IPriceNotificationService> Prices;
    };

    explicit SettingsBadge(Needs needs) : needs_(std::move(needs)) {}

    enum class Account { IsAsked, IsVerified }; // whether its e-mail address has been confirmed
    Task<> ShowAsync(Ref<GlobalMenuItem> settings, Account account, CancellationToken cancellation);

private:
    Task<QString> ChooseAsync(Account account, CancellationToken cancellation);

    const Needs needs_;
    LatestOnly choosing_; // meanwhile, a child may take over the menu
};

} // namespace Pryx::Logic
