#include "PriceNotificationService.h"

namespace Pryx::Logic {

static const char* const NoLocation = "No location found for this account.";

PriceNotificationService::PriceNotificationService(
    Ref<IQuillonAccountService> quillonAccountService,
    Ref<ICustomStringService> customStringService,
    Ref<LocalStorageService> storage,
    Ref<Config::NotificationConfiguration> notificationConfiguration
)
    : account_(std::move(quillonAccountService)),
      strings_(std::move(customStringService)),
      storage_(std::move(storage)),
      configuration_(std::move(notificationConfiguration)) {
    REQUIRE(account_, strings_, storage_, configuration_);
}

// Only the default profile is told, which is that of the user who pays. Empty for all others.
Task<QString> PriceNotificationService::GetCountryAsync(
    Ref<Profile> currentProfile, CancellationToken cancellation
) {
    if (!currentProfile || !currentProfile->IsDefault)
        co_return "";
    const QString country = co_await account_->GetPrioritizedLocationAsync(cancellation);
    if (country.isEmpty())
        Alert(NoLocation);
    co_return country;
}

Task<bool> PriceNotificationService::IsPriceIncreaseNotification2021Q1ActiveAsync(
    Ref<Profile> currentProfile, CancellationToken cancellation
) {
    const QString country = co_await Try(GetCountryAsync(currentProfile, cancellation), NoLocation, "");
    const auto isHere = [&country](const QString& each) {
        return each.compare(country, Qt::CaseInsensitive) == 0;
    };
    const auto& start = configuration_->PriceIncrease2021Q1NotificationStartDate;
    const auto& stop = configuration_->PriceIncrease2021Q1NotificationStopDate;
    co_return !country.isEmpty() &&
        std::ranges::any_of(configuration_->PriceIncrease2021Q1NotificationCountryCodes, isHere) && start &&
        stop && Clock::Now() > *start && Clock::Now() < *stop;
}

Task<QString> PriceNotificationService::GetPriceNotificationMessage(
    Ref<Profile> currentProfile, CancellationToken cancellation
) {
    const QString country = co_await GetCountryAsync(currentProfile, cancellation);
    co_return country.isEmpty() ? QString("") : strings_->GetPriceIncreaseMessage(country);
}

} // namespace Pryx::Logic
