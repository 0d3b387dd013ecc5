#pragma once
// SubscriptionDescriber: says which subscription the account has and where it is managed.

#include "Pryx/Config/AccountConfiguration.h"
#include "Pryx/Logic/Commerce/QuendaSubscriptionService.h"
#include "Pryx/Logic/Strings/Forward.h"

namespace Pryx::Logic {

struct SubscriptionTexts {
    QString Title; // null without one
    QString Message;
};

class SubscriptionDescriber : public Object {
public:
    struct Needs {
        Ref<IQuendaSubscriptionService> Subscriptions;
        Ref<IAppStringService> Strings;
        Ref<ISubscriptionsStringService> PartnerStrings;
        Ref<Config::SubscriptionProviderConfiguration> Keys;
        Ref<Config::AccountConfiguration> Account;
    };

    explicit SubscriptionDescriber(Needs needs) : needs_(std::move(needs)) {}

    // None without a subscription whose provider is known.
    Task<std::optional<SubscriptionTexts>> DescribeAsync(CancellationToken cancellation);

private:
    Task<std::optional<SubscriptionTexts>> DescribeStackedAsync(CancellationToken cancellation);
    Task<std::optional<SubscriptionTexts>> DescribeActiveAsync(CancellationToken cancellation);
    SubscriptionTexts TextsOf(const QString& provider, const QString& partner, bool isBundle) const;

    const Needs needs_;
};

} // namespace Pryx::Logic
