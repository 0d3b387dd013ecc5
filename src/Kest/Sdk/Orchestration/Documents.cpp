#include "Request.h"

#include <QRegularExpression>
#include <QSet>

namespace Kest::Sdk::Orchestration {

namespace {
enum class Size { Any, Short, Whole }; // of accounts and profiles

struct Fragment {
    const char* Name;
    const char* Text;
    Size Size = Size::Any;
};

// In the order in which documents hold them. Uneven indentation is on purpose: it is part of what is sent.
constexpr Fragment Fragments[] = {
    {"languagePreferences", R"(
fragment languagePreferences on LanguagePreferences {
    appLanguage playbackLanguage preferAudioDescription preferSDH
    subtitleAppearance { backgroundColor backgroundOpacity description font size textColor }
    subtitleLanguage subtitlesEnabled
}
)"},
    {"playbackSettings", R"(
fragment playbackSettings on PlaybackSettings {
    autoplay backgroundVideo prefer133 preferImaxEnhancedVersion previewAudioOnHome
    previewVideoOnHome
}
)"},
    {"avatar", R"(
fragment avatar on Avatar {
    encodedId groupingId id
    images { aspectRatio locales masterHeight masterId masterWidth purpose sourceEntity type url }
    partnerCharacterId partnerContextId
    texts { content field language sourceEntity targetEntity type }
    type
}
)"},
    {"maturityRating", R"(
fragment maturityRating on MaturityRating {
    ratingSystem ratingSystemValues contentMaturityRating maxRatingSystemValue
    isMaxContentMaturityRating
}
)"},
    {"parentalControls", R"(
fragment parentalControls on ParentalControls {
    isPinProtected kidProofExitEnabled
    liveAndUnratedContent { enabled }
}
)"},
    {"paymentCard", R"(
fragment paymentCard on PaymentCard {
    alternateName
    billingAddress { ...billingAddress }
    brand cardType country expiryMonth expiryYear firstSix identityId isCorporate isDefault isShared
    issuer lastFour
    metadata { ...metadata }
    ownerFullName partner paymentMethodId schemeTransactionIdentifier type usage walletId
}
)"},
    {"payPalExpress", R"(
fragment payPalExpress on PayPalExpress {
    billingAddress { ...billingAddress }
    identityId isDefault isShared
    metadata { ...metadata }
    partner
    payerInfo { ...payerInfo }
    paymentMethodId type usage walletId
}
)"},
    {"iDealPayment", R"(
fragment iDealPayment on IDealPayment {
    bankName
    billingAddress { ...countryOnlyBillingAddress }
    isDefault isShared
    metadata { ...metadata }
    orderCode partner paymentMethodId shopperBankCode type usage walletId
}
)"},
    {"quillonRewards", R"(
fragment quillonRewards on QuillonRewards {
    country issuer maskedCard
    metadata { ...metadata }
    partner paymentMethodId type walletId
}
)"},
    {"klarnaPayment", R"(
fragment klarnaPayment on KlarnaPayment {
    billingAddress { ...countryOnlyBillingAddress }
    customerToken fingerprint isDefault isShared orderCode partner paymentCountry paymentMethodId
    type usage walletId
}
)"},
    {"mercadoPagoPayment", R"(
fragment mercadoPagoPayment on MercadoPagoPayment {
    billingAddress { ...billingAddress }
  identityId
  isDefault
  isShared
  mercadoPagoPayerInfo {
      ...mercadoPagoPayerInfo
  }
  metadata {
      ...metadata
  }
  orderCode
  partner
  paymentMethodId
  type
  usage
  walletId
}
)"},
    {"billingAddress", R"(
fragment billingAddress on BillingAddress {
    line1 line2 city country postalCode state
}
)"},
    {"metadata", R"(
fragment metadata on Metadata {
    isTest
}
)"},
    {"payerInfo", R"(
fragment payerInfo on PayerInfo {
    payer payerCountry payerId
    payerName { firstName lastName middleName suffix }
}
)"},
    {"countryOnlyBillingAddress", R"(
fragment countryOnlyBillingAddress on CountryOnlyBillingAddress {
    country
}
)"},
    {"mercadoPagoPayerInfo", R"(
fragment mercadoPagoPayerInfo on MercadoPagoPayerInfo {
    payer payerCountry payerId
    payerName { firstName lastName middleName suffix }
}
)"},
    {"subscriber", R"(
fragment subscriber on Subscriber {
    doubleBilled doubleBilledProviders overlappingSubscription subscriberStatus subscriptionAtRisk
    subscriptions { ...subscriberSubscription }
}
)"},
    {"subscriberSubscription", R"(
fragment subscriberSubscription on SubscriberSubscription {
  cancellation {
      type
    }
    groupId id isEntitled partner paymentProvider
    product {
      ...subscriptionProduct
    }
    source {
      sourceProvider
      sourceRef
      sourceType
      subType
    }
    stacking {
      overlappingSubscriptionProviders
      previouslyStacked
      previouslyStackedByProvider
      status
    }
    state
    term {
      ...subscriptionTerm
    }
}
)"},
    {"subscriptionProduct", R"(
fragment subscriptionProduct on SubscriptionProduct {
    bundle categoryCodes earlyAccess
    entitlements { desc id name partner }
    id name offerId promotionId
    redeemed { campaignCode redemptionCode voucherCode }
    sku subscriptionPeriod
    trial { duration }
}
)"},
    {"subscriptionTerm", R"(
fragment subscriptionTerm on SubscriptionTerm {
    churnedDate expiryDate isFreeTrial nextRenewalDate pausedDate purchaseDate startDate
}
)"},
    {"paymentMethod", R"(
fragment paymentMethod on PaymentMethod {
     __typename ...paymentCard __typename ...payPalExpress __typename ...iDealPayment __typename
    ...quillonRewards __typename ...klarnaPayment __typename ...mercadoPagoPayment
}
)"},
    {"consentPreferences", R"(
fragment consentPreferences on ConsentPreferences {
    dataElements { name value }
    id identifier
    purposes {
        consentDate firstTransactionDate id lastTransactionCollectionPointId
        lastTransactionCollectionPointVersion lastTransactionDate name status totalTransactionCount
        version
    }
}
)"},
    {"locations", R"(
fragment locations on Locations {
    manual { country }
    purchase { country source }
    registration { geoIp { country } }
}
)"},
    {"subscriptions", R"(
fragment subscriptions on ProductSubscription {
    bundle expirationDate expiryType externalIdentity
    freeTrial { endDate status }
    id isActive lastSyncDate nextRenewalDate
    offer { campaignCode sessionId voucherCode zipCode }
    products {
        categoryCodes
        error { code description }
        id name
        orderDetails {
            billingFrequency guid hasScheduledInvoice
            latestTransactedInvoice { ...invoice }
            productId
            scheduledInvoice { ...invoice }
            seasonalRenew
        }
        partner
        productEntitlements { desc id name partner }
        sku status
    }
    purchaseDate
    rule { description id }
    source { provider ref subType type }
    startDate
    status { subType type }
    type
}
)"},
    {"invoice", R"(
fragment invoice on Invoice {
    actualExecutionDate currency discountAmount expectedExecutionDate invoiceStatus
    invoiceStatusMessage originalExpectedExecutionDate
    paymentMethod { ...paymentMethod }
    subTotalAmount taxAmount totalAmount unitPrice
}
)"},
    {"flows", R"(
fragment flows on AccountFlows {
    lumra { isOnboarded }
}
)"},
    {"account",
     R"(
fragment account on Account {
    activeProfile { ...profile }
    id
    identities { identityId providerId }
    profiles { ...profile }
}
)",
     Size::Short},
    {"account",
     R"(
fragment account on Account {
    activeProfile { ...profile }
    attributes {
        blocks { expiry reason }
        consentPreferences { ...consentPreferences }
        pryxIdentityCreatedAt email emailVerified lastSecurityFlaggedAt
        locations { ...locations }
        securityFlagged tags userVerified firstProfileLumraOnboarded pinEntryExpiresAt taxId
    }
    id
    identities { identityId providerId }
    profiles { ...profile }
    subscriptions { ...subscriptions }
    defaultPaymentMethod { ...paymentMethod }
    taxId
    flows { ...flows }
    parentalControls { isProfileCreationProtected }
}
)",
     Size::Whole},
    {"profile",
     R"(
fragment profile on Profile {
    id name
}
)",
     Size::Short},
    {"profile",
     R"(
fragment profile on Profile {
    id name
    attributes {
        avatar { id userSelected }
        isDefault kidsModeEnabled
        languagePreferences { ...languagePreferences }
        playbackSettings { ...playbackSettings }
        tandro { enabled }
        parentalControls { ...parentalControls }
    }
    avatar { ...avatar }
    maturityRating { ...maturityRating }
    flows { lumra { eligibleForOnboarding isOnboarded } }
    isAge21Verified
}
)",
     Size::Whole},
    {"session", R"(
fragment session on Session {
    device { id platform }
    entitlements inSupportedLocation isSubscriber
    location { type countryCode dma asn regionName connectionType zipCode }
    sessionId
    experiments { featureId variantId version }
    account { id }
    profile { id parentalControls { liveAndUnratedContent { enabled } } }
    preferredMaturityRating { impliedMaturityRating ratingSystem }
    homeLocation { countryCode }
    portabilityLocation { countryCode }
    identity { id }
    partnerName
}
)"},
    {"identity", R"(
fragment identity on Identity {
    id email
    attributes {
        blocks { expiry reason }
        createdAt dateOfBirth emailVerified lastSecurityFlaggedAt legalAssertions
        marketingPreferences {
            quillonPlus {
                communicationSettings {
                    email {
                        allowsOtherInformation allowsSpecialOffers allowsUpdates doubleOptInRequired
                        doubleOptedIn
                    }
                }
            }
            tolvexPlus {
                communicationSettings {
                    email {
                        allowsOtherInformation allowsSpecialOffers allowsUpdates doubleOptInRequired
                        doubleOptedIn
                    }
                }
            }
        }
        securityFlagged korid trustedDeviceId
    }
    subscriber { ...subscriber }
    defaultPaymentMethod { ...paymentMethod }
    flows { marketingPreferences { isOnboarded eligibleForOnboarding } }
}
)"},
    {"paywall", R"(
fragment paywall on Paywall {
    skus {
        campaign { campaignCode voucherCode }
        entitlements groups
        introPrice { length price unit }
        name offerId
        orderPrice { # loaded lazily
            orderSubTotal orderTaxAmount orderTotalAmount orderDiscountAmount
            orderItems {
                sku { billingType currency currencyCode categories }
                price { discountAmount subtotalAmount taxAmount totalAmount }
                subscriptionPeriod subscriptionTimeUnit
            }
            paymentRequired adjustmentTimeLength adjustmentTimeUnit
        }
        paywallEvent productType sku subscriptionId
        subscription { sourceType sourceProvider subscriptionPeriod }
    }
    paywallHash context
    assertions { documentCode requiresActiveConsent requiresActiveReview }
    currentSubscription { partnerPurchaseSupport sourceProvider sourceType subscriptionId }
}
)"},
    {"documents", R"(
fragment documents on Documents {
    legal {
        disclosureCode requiresActiveConsent requiresActiveReview
        content {
            text
            links {
                documentCode start href label
                legalDoc {
                     documentText
                    links { start href label }
                }
            }
        }
    }
    marketing { code displayCheckbox checked textId text links { documentCode start href text } }
    newsletters {
        group {
            name
            newsLetters {
                name checked text textId
                links { documentCode start href text }
                lists { name checked text textId links { documentCode start href text } }
            }
        }
    }
}
)"},
};

// In one line: breaks become spaces, and indentation in steps of four goes. The break after a comment stays.
QString Minified(const char* text) {
    QString minified;
    const QStringList lines = QString::fromUtf8(text).remove(u'\r').split(u'\n');
    for (qsizetype i = 0; i < lines.size(); ++i) {
        if (i > 0)
            minified += lines[i - 1].contains(u'#') ? u'\n' : u' ';
        minified += lines[i].section(u'#', 0, 0);
    }
    return minified.remove("    ");
}

QSet<QString> SpreadsOf(const char* text) {
    static const QRegularExpression spread(R"(\.\.\.(\w+))");
    QSet<QString> names;
    for (const auto& found : spread.globalMatch(QString::fromUtf8(text)))
        names += found.captured(1);
    return names;
}
} // namespace

QString DocumentOf(const RequestRow& request) {
    const Size unused = request.WholeProfiles ? Size::Short : Size::Whole;
    QSet<const Fragment*> needed;
    std::vector<const char*> unread{request.Text};
    while (!unread.empty()) {
        const QSet<QString> names = SpreadsOf(unread.back());
        unread.pop_back();
        for (const Fragment& fragment : Fragments)
            if (fragment.Size != unused && names.contains(fragment.Name) && !needed.contains(&fragment)) {
                needed += &fragment;
                unread.push_back(fragment.Text);
            }
    }
    std::vector<const Fragment*> ordered;
    for (const Fragment& fragment : Fragments)
        if (needed.contains(&fragment))
            ordered.push_back(&fragment);
    const QByteArrayList last = QByteArray(request.LastFragments).split(' ');
    std::ranges::stable_sort(ordered, {}, [&](const Fragment* fragment) {
        return last.indexOf(fragment->Name);
    });
    QString document = Minified(request.Text);
    for (const Fragment* fragment : ordered)
        document += Minified(fragment->Text);
    return document;
}

} // namespace Kest::Sdk::Orchestration
