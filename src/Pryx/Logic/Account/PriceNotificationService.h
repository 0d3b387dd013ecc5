#pragma once
// IPriceNotificationService: tells subscribers of some countries, for a while, that the price goes up.

#include "AccountService.h"
#include "Profile.h"
#include "Pryx/Config/FeatureConfiguration.h"
#include "Pryx/Logic/Storage/LocalStorageService.h"
#include "Pryx/Logic/Strings/CustomStringService.h"

namespace Pryx::Logic {

class IPriceNotificationService {
public:
    virtual ~IPriceNotificationService() = default;

    virtual Task<bool> IsPriceIncreaseNotification2021Q1ActiveAsync(
        Ref<Profile> currentProfile, CancellationToken cancellation
    ) = 0;
    virtual Task<QString> GetPriceNotificationMessage(
        Ref<Profile> currentProfile, CancellationToken cancellation
    ) = 0; // empty for users whom it does not concern

    // Once selected, a badge need not ask for attention any more.
    virtual bool HasUserSelectedPriceIncreaseNotification2021Q1NavBarBadge() const = 0;
    virtual void SetHasUserSelectedPriceIncreaseNotification2021Q1NavBarBadge(bool hasSelected) = 0;
    virtual bool HasUserSelectedPriceIncreaseNotification2021Q1SettingsMenuBadge() const = 0;
    virtual void SetHasUserSelectedPriceIncreaseNotification2021Q1SettingsMenuBadge(bool hasSelected) = 0;
};

class PriceNotificationService : public Object, public IPriceNotificationService {
public:
    PriceNotificationService(
        Ref<IQuillonAccountService> quillonAccountService,
        Ref<ICustomStringService> customStringService,
        Ref<LocalStorageService> storage,
        Ref<Config::NotificationConfiguration> notificationConfiguration
    );

    Task<bool> IsPriceIncreaseNotification2021Q1ActiveAsync(
        Ref<Profile> currentProfile, CancellationToken cancellation
    ) override;
    Task<QString> GetPriceNotificationMessage(Ref<Profile> currentProfile, CancellationToken cancellation)
        override;

    bool HasUserSelectedPriceIncreaseNotification2021Q1NavBarBadge() const override {
        return storage_->HasSelectedPriceIncrease2021Q1NavBarBadge.Value();
    }
    void SetHasUserSelectedPriceIncreaseNotification2021Q1NavBarBadge(bool hasSelected) override {
        storage_->HasSelectedPriceIncrease2021Q1NavBarBadge.SetValue(hasSelected);
    }
    bool HasUserSelectedPriceIncreaseNotification2021Q1SettingsMenuBadge() const override {
        return storage_->HasSelectedPriceIncrease2021Q1SettingsMenuBadge.Value();
    }
    void SetHasUserSelectedPriceIncreaseNotification2021Q1SettingsMenuBadge(bool hasSelected) override {
        storage_->HasSelectedPriceIncrease2021Q1SettingsMenuBadge.SetValue(hasSelected);
    }

private:
    Task<QString> GetCountryAsync(Ref<Profile> currentProfile, CancellationToken cancellation);

    Ref<IQuillonAccountService> account_;
    Ref<ICustomStringService> strings_;
    Ref<LocalStorageService> storage_;
    Ref<Config::NotificationConfiguration> configuration_;
};

} // namespace Pryx::Logic
