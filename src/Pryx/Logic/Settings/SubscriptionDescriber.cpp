/*
 * Turns the account's base subscription into a title and a message. A setting chooses between two
 * lookups, one over all entitled or paused subscriptions and one over the single active one. Both
 * reduce what they find to a provider, a partner and a bundle flag, from which TextsOf builds the
 * string keys. Without a known provider the answer is nullopt.
 */
#include "SubscriptionDescriber.h"

#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/SubscriptionsStrings.h"

namespace Pryx::Logic {

Task<std::optional<SubscriptionTexts>> SubscriptionDescriber::DescribeAsync(CancellationToken cancellation) {
    return needs_.Account->IsHorizontalStackingEnabled ? DescribeStackedAsync(cancellation)
                                                       : DescribeActiveAsync(cancellation);
}

Task<std::optional<SubscriptionTexts>> SubscriptionDescriber::DescribeStackedAsync(
    CancellationToken cancellation
) {
    const auto all = co_await needs_.Subscriptions->GetEntitledOrPausedBaseSubscriptionsAsync(cancellation);
    // Several subscriptions share one general text, so their sources are not examined and may be
    // missing.
    if (all.size() > 1)
        co_return SubscriptionTexts{
            needs_.Strings->account_subscription_title_multiple(),
            needs_.Strings->account_subscription_message_multiple()
        };
    // The emptiness check must stand first, since the others read the first element.
    if (all.empty() || !all[0]->Source || all[0]->Source->SourceProvider.isNull())
        co_return std::nullopt;
    // A missing product or an unset flag counts as no bundle.
    const bool isBundle = all[0]->Product && all[0]->Product->Bundle.value_or(false);
    co_return TextsOf(all[0]->Source->SourceProvider.toLower(), all[0]->Partner.toLower(), isBundle);
}

Task<std::optional<SubscriptionTexts>> SubscriptionDescriber::DescribeActiveAsync(
    CancellationToken cancellation
) {
    const auto active = co_await needs_.Subscriptions->GetActiveBaseSubscriptionAsync(cancellation);
    if (!active || !active->Source || active->Source->Provider.isNull())
        co_return std::nullopt;
    // Without products the partner is a null string, which simply removes {1} from a key format.
    const QString partner = active->Products.empty() ? QString() : active->Products[0]->Partner;
    const bool isBundle = active->Bundle() == Kest::Sdk::Subscription::BundleStatus::Bundle;
    // Lower case is needed for both the provider list and the keys: "KESTTECH" is looked up as
    // "kesttech".
    co_return TextsOf(active->Source->Provider.toLower(), partner.toLower(), isBundle);
}

SubscriptionTexts SubscriptionDescriber::TextsOf(
    const QString& provider, const QString& partner, bool isBundle
) const {
    const Config::SubscriptionProviderConfiguration& keys = *needs_.Keys;
    // The format is taken by value because replace changes the string in place, and the shared
    // configuration must stay as it is. Provider "kesttech" and partner "lumra" fill {0} and {1},
    // giving a bundle title key that ends in "title_kesttech_lumra_bundle".
    const auto look = [&](const IStringService& dictionary, QString format) {
        return dictionary.GetResource(format.replace("{0}", provider).replace("{1}", partner));
    };
    SubscriptionTexts texts;
    // Membership decides both the dictionary and the set of key formats; the two must go together.
    if (Contains(keys.SubscriptionProvidersForPartnerKeys, provider)) {
        const IStringService& strings = *needs_.PartnerStrings;
        texts.Title =
            look(strings, isBundle ? keys.PartnerBundledTitleKeyFormat : keys.PartnerTitleKeyFormat);
        texts.Message =
            look(strings, isBundle ? keys.PartnerBundledMessageKeyFormat : keys.PartnerMessageKeyFormat);
    } else {
        const IStringService& strings = *needs_.Strings;
        texts.Title = look(strings, isBundle ? keys.BundledTitleKeyFormat : keys.TitleKeyFormat);
        texts.Message = look(strings, isBundle ? keys.BundledMessageKeyFormat : keys.MessageKeyFormat);
    }
    // A blank title becomes null, which is how callers recognize that there is none; the message
    // is kept as found.
    if (IsBlank(texts.Title))
        texts.Title = {};
    return texts;
}

} // namespace Pryx::Logic
