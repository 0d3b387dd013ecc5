#pragma once
// Marketing consents, and proof of age.

#include "Token.h"

namespace Kest::Sdk::Orchestration::Models {

ENUM(MarketingPreferencesProduct, QuillonPlus, TolvexPlus, LumraPlus, MarvaneFamily)
ENUM(RequestAgeVerificationGender, Male, Female)
ENUM(RequestAgeVerificationMobileCarrier, SKT, KT, LGUPlus, MVNOSKT, MVNOKT, MVNOLGUPlus)
ENUM(RequestAgeVerificationNationality, Korean, Foreigner)

// A birthday has no time zone. Midnight of another offset would be sent as the day before.
inline DateTime Birthday(std::chrono::year_month_day day) {
    return DateTime::FromUnix(std::chrono::sys_days(day).time_since_epoch());
}

struct CreateMarketingPreferencesInput : RecordOf<CreateMarketingPreferencesInput> {
    QString Email;
    List<QString> LegalAssertions;
    bool Subscribed = false;
    List<MarketingPreferencesProduct> MarketingPreferences;
    List<QString> PreferredLanguages;
    Ref<MetadataInput> Metadata;

    RECORD(
        FIELD(Email, "email"),
        FIELD(LegalAssertions, "legalAssertions"),
        FIELD(Subscribed, "subscribed"),
        FIELD(MarketingPreferences, "marketingPreferences"),
        FIELD(PreferredLanguages, "preferredLanguages"),
        FIELD(Metadata, "metadata")
    )
};

struct QuillonPlusMarketingPreferencesInput : RecordOf<QuillonPlusMarketingPreferencesInput> {
    bool Subscribed = false;

    RECORD(FIELD(Subscribed, "subscribed"))
};

struct TolvexPlusMarketingPreferencesInput : RecordOf<TolvexPlusMarketingPreferencesInput> {
    bool Subscribed = false;

    RECORD(FIELD(Subscribed, "subscribed"))
};

struct UpdateMarketingPreferencesFieldInput : RecordOf<UpdateMarketingPreferencesFieldInput> {
    Ref<QuillonPlusMarketingPreferencesInput> QuillonPlus;
    Ref<TolvexPlusMarketingPreferencesInput> TolvexPlus;

    RECORD(FIELD(QuillonPlus, "quillonPlus"), FIELD(TolvexPlus, "tolvexPlus"))
};

struct UpdateMarketingPreferencesInput : RecordOf<UpdateMarketingPreferencesInput> {
    QString Email;
    QString Password;
    Ref<UpdateMarketingPreferencesFieldInput> MarketingPreferences;

    RECORD(
        FIELD(Email, "email"),
        FIELD(Password, "password", Secret),
        FIELD(MarketingPreferences, "marketingPreferences")
    )
};

struct UpdateMarketingPreferencesWithActionGrantInput
    : RecordOf<UpdateMarketingPreferencesWithActionGrantInput> {
    Ref<UpdateMarketingPreferencesFieldInput> MarketingPreferences;
    QString ActionGrant;

    RECORD(FIELD(MarketingPreferences, "marketingPreferences"), FIELD(ActionGrant, "actionGrant", Secret))
};

struct RequestAgeVerificationInput : RecordOf<RequestAgeVerificationInput> {
    QString FullName;
    DateTime DateOfBirth; // from Birthday
    RequestAgeVerificationMobileCarrier MobileCarrier{};
    QString MobilePhoneNumber;
    RequestAgeVerificationGender Gender{};
    RequestAgeVerificationNationality Nationality{};
    bool AgreedToCarrierTermsOfUse = false;
    bool AgreedToCollectionPersonalInfo = false;
    bool AgreedToProcessingIdentificationInfo = false;
    bool AgreedToServiceTermsOfUse = false;

    RECORD(
        FIELD(FullName, "fullName"),
        FIELD(DateOfBirth, "dateOfBirth", DayOnly),
        FIELD(MobileCarrier, "mobileCarrier"),
        FIELD(MobilePhoneNumber, "mobilePhoneNumber"),
        FIELD(Gender, "gender"),
        FIELD(Nationality, "nationality"),
        FIELD(AgreedToCarrierTermsOfUse, "agreedToCarrierTermsOfUse"),
        FIELD(AgreedToCollectionPersonalInfo, "agreedToCollectionPersonalInfo"),
        FIELD(AgreedToProcessingIdentificationInfo, "agreedToProcessingIdentificationInfo"),
        FIELD(AgreedToServiceTermsOfUse, "agreedToServiceTermsOfUse")
    )
};

struct RedeemAgeVerificationInput : RecordOf<RedeemAgeVerificationInput> {
    QString Passcode;

    RECORD(FIELD(Passcode, "passcode", Secret))
};

} // namespace Kest::Sdk::Orchestration::Models
