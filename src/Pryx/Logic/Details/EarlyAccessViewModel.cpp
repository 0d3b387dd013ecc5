/*
 * Works out where the user stands with a film on early sale and fills the page's texts, badge and
 * button colors to match. EvaluateAsync is the way in: it picks the offer among the title's
 * labels, has the state and the price looked up, waits for these and the region, and only then
 * sets the properties. The region and the last entitled result stay in the object: the texts are
 * chosen by region, and an earlier entitlement outlives a check that got no answer.
 */
#include "EarlyAccessViewModel.h"

#include "Pryx/Logic/Diagnostics/Failures.h"
#include "Pryx/Logic/Diagnostics/MediaExceptions.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/DatePattern.h"
#include "Pryx/Logic/Strings/PictureAddress.h"
#include "Pryx/Logic/Strings/Replacer.h"

namespace Pryx::Logic {

using namespace Kest::Sdk::Paywall;

// Gives the first match in the order of the labels, not of the types, or null if there is none. A
// label with a blank type is passed over, so it can't match a configured key that is blank too.
Ref<PromotionalLabel> FindLabel(const PromotionalLabels& labels, const List<QString>& types) {
    const auto found = std::ranges::find_if(labels, [&](const Ref<PromotionalLabel>& label) {
        return !IsBlank(label->Type) && Contains(types, label->Type, Qt::CaseInsensitive);
    });
    return found == labels.end() ? nullptr : *found;
}

// Takes a null label, so the result of FindLabel can be passed straight in. Without a label or a
// sunset the text is empty.
QString FormatSunset(const Ref<PromotionalLabel>& label, const DisplayFormatter& formatter) {
    return label && label->Sunset ? formatter.FormatDate(ToLocalTime(*label->Sunset)) : "";
}

Ref<PromotionalLabel> EarlyAccessViewModel::FindOffer(const PromotionalLabels& labels) const {
    const auto& promotion = needs_.Promotion;
    // Switched off, no film has an offer, and HasEarlyAccessPromo is false for each.
    if (!promotion->IsEarlyAccessEnabled)
        return nullptr;
    return FindLabel(labels, {promotion->EarlyAccessComingSoonTypeKey, promotion->EarlyAccessTypeKey});
}

// Call this only if HasEarlyAccessPromo holds for the same labels: the offer is used below without
// a null check.
Task<EarlyAccessState> EarlyAccessViewModel::EvaluateAsync(
    Ref<KavoVideo> video, PromotionalLabels labels, Task<QString> region, CancellationToken cancellation
) {
    const QString id = video->EncodedFamilyId();
    const Ref<PromotionalLabel> offer = FindOffer(labels);
    const auto finding = FindStateAsync(video, offer->Type, cancellation);
    // A failed price must not cost the user the page: it becomes an empty text, which selects the
    // neutral headline. The state has no such fallback here.
    const auto pricing =
        Try(GetPriceAsync(id, cancellation), "Failed to get price for " + video->Title(), {});
    co_await WhenAll({finding, pricing, region});
    // Comes before the first change to wasEntitled_, region_ and the shown texts, so a cancelled
    // run leaves them as they were.
    ThrowIfCancelled(cancellation);
    EarlyAccessState state = co_await finding;
    // Entitled followed by Unverified stays Entitled, however often that repeats. Any other state,
    // such as Refused, clears the flag, and a later Unverified is then shown as such.
    if (state == EarlyAccessState::Unverified && wasEntitled_)
        state = EarlyAccessState::Entitled;
    wasEntitled_ = state == EarlyAccessState::Entitled;
    const QString price = co_await pricing;
    // Has to be set before the texts and the badge, which are looked up by region_.
    region_ = co_await region;

    const QString date = FormatSunset(offer, *needs_.Formatter);
    const QString generalDate =
        FormatSunset(FindLabel(labels, {needs_.Promotion->ComingSoonTypeKey}), *needs_.Formatter);
    const auto fill = [&](const QString& text) {
        return Replacer(text)
            .Add("title", video->Title())
            .Add("price", price)
            .Add("pa_price", price)
            .Add("date", date)
            .Add("pa_date", date)
            .Add("pa_avail_date", date)
            .Add("ga_date", generalDate)
            .Render();
    };
    const auto& texts = needs_.CustomStrings;
    SetHeadline(fill(ChooseHeadline(state, !IsBlank(price), id)));
    SetPromo(fill(texts->GetEarlyAccessPromoLabel(region_, id)));
    SetDisclaimer(fill(texts->GetEarlyAccessDisclaimerLabel(region_, id)));
    SetPurchaseLabel(texts->GetEarlyAccessCtaLabel(region_, id));
    // A failure in building the badge is contained here, so the purchase colors are still set and
    // the state is returned.
    Guarded("Failed to construct Early Access badge image", [&] { ShowBadge(id); })();
    ShowPurchaseColors(id);
    co_return state;
}

// ---- What the service says

Task<EarlyAccessState> EarlyAccessViewModel::FindStateAsync(
    Ref<KavoVideo> video, QString type, CancellationToken cancellation
) const {
    using enum EarlyAccessState;
    // Before the sale starts there is nothing to verify, so neither rights nor paywall are asked
    // for.
    if (type.compare(needs_.Promotion->EarlyAccessComingSoonTypeKey, Qt::CaseInsensitive) == 0)
        co_return ComingSoon;
    const EarlyAccessState verified = co_await IsEntitledAsync(video->MediaId(), cancellation);
    // Purchase means only "not bought" at this point; the steps below narrow it to GapPeriod or
    // NoAccess.
    if (verified != Purchase)
        co_return verified;
    if (needs_.Promotion->IsEarlyAccessGapPeriodEnabled) {
        const QString id = video->EncodedFamilyId();
        // If the paywall can't be read, the film counts as not sold and the result is GapPeriod.
        const bool isSold = co_await Try(
            IsPurchasableAsync(id, cancellation), "Failed to get paywall response for " + id, false
        );
        if (!isSold)
            co_return GapPeriod;
    }
    co_return needs_.Profiles->IsInKidsMode() ? NoAccess : Purchase;
}

// Without a subscription, the service refuses also what was bought.
Task<EarlyAccessState> EarlyAccessViewModel::IsEntitledAsync(QString mediaId, CancellationToken cancellation)
    const {
    using enum EarlyAccessState;
    // The failure is kept as a value to be sorted by type below. Cancellation is checked first, so
    // that it isn't taken for an answer about rights.
    const auto verified = co_await Settle(needs_.Entitlements->VerifyMediaRightsAsync(mediaId, cancellation));
    ThrowIfCancelled(cancellation);
    if (!verified.Failure)
        co_return Entitled;
    if (verified.Failed<Media::NotEntitledException>()) {
        const auto session = co_await Try(
            needs_.Profiles->GetSessionAsync(cancellation), "Unable to ask for the subscription", nullptr
        );
        // No session gives Unverified, a subscriber can buy, and anyone else is Refused, since
        // buying would not help without a subscription.
        co_return !session ? Unverified : session->IsSubscriber ? Purchase : Refused;
    }
    Alert("Failed to verify media rights", verified.Failure);
    if (verified.Failed<Media::KidsModeEnabledException>())
        co_return Purchase; // by a grown-up
    // An entitlement failure found within the error counts as the service's answer. Anything else
    // leaves the question open, which lets EvaluateAsync hold on to an earlier Entitled.
    const bool isAnswered =
        FindFailure<Kest::Sdk::Entitlement::EntitlementFailureException>(verified.Failure);
    co_return isAnswered ? Refused : Unverified;
}

Task<bool> EarlyAccessViewModel::IsPurchasableAsync(QString familyId, CancellationToken cancellation) const {
    const PaywallContextParameters context{familyId, PurchaseContextKnownValues::EarlyAccess};
    const auto paywall = co_await needs_.Paywall->GetPaywallAsync(context, cancellation);
    // Only these two reasons rule out a sale; the list of products is not looked at.
    co_return paywall->Reason != PaywallReason::Other && paywall->Reason != PaywallReason::Blockout;
}

Task<QString> EarlyAccessViewModel::GetPriceAsync(QString familyId, CancellationToken cancellation) {
    using namespace Kest::Sdk::Commerce;
    const PaywallContextParameters context{familyId, PurchaseContextKnownValues::EarlyAccess};
    const auto paywall = co_await needs_.Paywall->GetPaywallAsync(context, cancellation);
    if (paywall->Products.empty()) // it is not on sale
        co_return QString();
    const Ref<Product> product = paywall->Products[0];
    const auto request = New<PriceOrderRequest>();
    if (needs_.Welcome->IncludeOfferIdInPriceOrderRequest)
        request->OfferId = product->OfferId;
    request->ProductIdentifiers = {product->Sku};
    if (product->Campaign)
        request->OrderCampaign = New<OrderCampaign>(*product->Campaign);
    // Kept before the order is priced, so ProductSku() has its value even if the pricing then
    // fails.
    productSku_ = product->Sku;

    const auto order = co_await needs_.Commerce->PriceOrderAsync(request, cancellation);
    // Ends up in the Try of EvaluateAsync, as an empty price.
    if (order->OrderItems.empty())
        throw InvalidOperation("The order has no items.");
    const Ref<OrderItem> item = order->OrderItems[0];
    co_return needs_.Formatter->TryFormatCurrency(item->Price->SubtotalAmount, item->Sku->CurrencyCode);
}

// ---- What the page says

QString EarlyAccessViewModel::ChooseHeadline(EarlyAccessState state, bool hasPrice, const QString& id) const {
    const auto& texts = needs_.CustomStrings;
    if (state == EarlyAccessState::Entitled)
        return texts->GetEarlyAccessConfirmationLabel(region_, id);
    if (state == EarlyAccessState::Unverified)
        return needs_.Strings->ea_unverified_movie();
    if (state == EarlyAccessState::ComingSoon)
        return hasPrice ? texts->GetEarlyAccessComingSoonHeadlineLabel(region_, id)
                        : texts->GetEarlyAccessComingSoonHeadlineNeutralLabel(region_, id);
    // Purchase, NoAccess, GapPeriod and Refused share these headlines; only the price makes a
    // difference.
    return hasPrice ? texts->GetEarlyAccessHeadlineLabel(region_, id)
                    : texts->GetEarlyAccessHeadlineNeutralLabel(region_, id);
}

// The formats are named after the layout around the badge, not after its shape.
void EarlyAccessViewModel::ShowBadge(const QString& id) {
    const auto& crantle = needs_.Crantle;
    const auto& texts = needs_.CustomStrings;
    const bool isForKids = needs_.Profiles->IsInKidsMode();
    SetBadgeUrl(PictureAddress(
        isForKids ? crantle->CrantleEarlyAccessVerticalUrlFormat
                  : crantle->CrantleEarlyAccessHorizontalUrlFormat,
        crantle->CrantleBaseUrl,
        isForKids ? texts->GetEarlyAccessBadgeImageHorizontal(region_, id)
                  : texts->GetEarlyAccessBadgeImageVertical(region_, id)
    ));
}

void EarlyAccessViewModel::ShowPurchaseColors(const QString& id) {
    const auto& texts = needs_.CustomStrings;
    const QStringList colors{
        texts->GetEarlyAccessPurchaseColorStart(id),
        texts->GetEarlyAccessPurchaseColorMiddle(id),
        texts->GetEarlyAccessPurchaseColorEnd(id),
    };
    // The colors are dropped only if all three are blank. With "", "red", "" the joined text is
    // "red", and the list keeps its three places, blanks included.
    SetPurchaseColors(IsBlank(colors.join("")) ? QStringList() : colors);
}

} // namespace Pryx::Logic

#include "moc_EarlyAccessViewModel.cpp"
