#pragma once
// The legal texts and marketing consents of one country and language, and what the user answers to them.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Core::Authentication::Corvent {

struct ComplianceSiteAgeBand : RecordOf<ComplianceSiteAgeBand> {
    QString MinimumAge;
    QString MaximumAge;
    QString Country;

    RECORD(FIELD(MinimumAge, "minAge"), FIELD(MaximumAge, "maxAge"), FIELD(Country, "country"))
};

struct ComplianceSiteAgeBands : RecordOf<ComplianceSiteAgeBands> {
    Ref<ComplianceSiteAgeBand> Child;
    Ref<ComplianceSiteAgeBand> Teen;
    Ref<ComplianceSiteAgeBand> Adult;

    RECORD(FIELD(Child, "CHILD"), FIELD(Teen, "TEEN"), FIELD(Adult, "ADULT"))
};

struct ComplianceSite : RecordOf<ComplianceSite> {
    QString DefaultAgeBand;
    QString DefaultCountryCode;
    Ref<ComplianceSiteAgeBands> AgeBands;

    RECORD(
        FIELD(DefaultAgeBand, "defaultAgeBand"),
        FIELD(DefaultCountryCode, "defaultCountryCode"),
        FIELD(AgeBands, "ageBands")
    )
};

struct LegalSiteDisclosureLink : RecordOf<LegalSiteDisclosureLink> {
    QString Href;
    QString Label;
    QString DocumentCode;
    int LabelStartIndex = 0; // in the text of the disclosure

    RECORD(
        FIELD(Href, "href"),
        FIELD(Label, "label"),
        FIELD(DocumentCode, "documentCode"),
        FIELD(LabelStartIndex, "start")
    )
};

struct LegalSiteDisclosureContent : RecordOf<LegalSiteDisclosureContent> {
    QString Text;
    List<Ref<LegalSiteDisclosureLink>> Links;

    RECORD(FIELD(Text, "text"), FIELD(Links, "links"))
};

struct LegalSiteDisclosure : RecordOf<LegalSiteDisclosure> {
    QString DisclosureCode;
    bool RequiresActiveReview = false;
    bool RequiresActiveConsent = false;
    Ref<LegalSiteDisclosureContent> Content;

    RECORD(
        FIELD(DisclosureCode, "disclosureCode"),
        FIELD(RequiresActiveReview, "requiresActiveReview"),
        FIELD(RequiresActiveConsent, "requiresActiveConsent"),
        FIELD(Content, "content")
    )
};

struct LegalSite : RecordOf<LegalSite> {
    List<Ref<LegalSiteDisclosure>> Disclosures;

    RECORD(FIELD(Disclosures, "disclosures"))
};

struct LegalSiteAgeBand : RecordOf<LegalSiteAgeBand> {
    Ref<LegalSite> Child;
    Ref<LegalSite> Teen;
    Ref<LegalSite> Adult;

    RECORD(FIELD(Child, "CHILD"), FIELD(Teen, "TEEN"), FIELD(Adult, "ADULT"))
};

struct MarketingEntityConfig : RecordOf<MarketingEntityConfig> {
    QString Code;
    bool DisplayCheckbox = false;
    bool IsChecked = false;
    QString Text;
    QString TextId;

    RECORD(
        FIELD(Code, "code"),
        FIELD(DisplayCheckbox, "displayCheckbox"),
        FIELD(IsChecked, "checked"),
        FIELD(Text, "text"),
        FIELD(TextId, "textId")
    )
};

struct MarketingSite : RecordOf<MarketingSite> {
    List<Ref<MarketingEntityConfig>> Entities;

    RECORD(FIELD(Entities, "entities"))
};

struct MarketingSiteAgeBand : RecordOf<MarketingSiteAgeBand> {
    Ref<MarketingSite> Child;
    Ref<MarketingSite> Teen;
    Ref<MarketingSite> Adult;

    RECORD(FIELD(Child, "CHILD"), FIELD(Teen, "TEEN"), FIELD(Adult, "ADULT"))
};

struct SiteConfigData : RecordOf<SiteConfigData> {
    Ref<ComplianceSite> Compliance;
    Ref<LegalSiteAgeBand> Legal;
    Ref<MarketingSiteAgeBand> Marketing;

    RECORD(FIELD(Compliance, "compliance"), FIELD(Legal, "legal"), FIELD(Marketing, "marketing"))

    // Accounts belong to adults. Absent where the service has left something out.
    List<Ref<LegalSiteDisclosure>> AdultDisclosures() const;
    List<Ref<MarketingEntityConfig>> AdultMarketingEntities() const;
    QString AdultCountry() const;
};

struct DocumentLink : RecordOf<DocumentLink> {
    QString Href;
    QString Label;
    int Start = 0;
    QString DocumentCode;

    RECORD(
        FIELD(Href, "href"), FIELD(Label, "label"), FIELD(Start, "start"), FIELD(DocumentCode, "documentCode")
    )
};

struct DocumentCodeResult : RecordOf<DocumentCodeResult> {
    QString Text;
    List<Ref<DocumentLink>> Links;

    RECORD(FIELD(Text, "text"), FIELD(Links, "links"))
};

// ---- The user's answers

struct MarketingStatus : RecordOf<MarketingStatus> {
    QString Code;
    bool Subscribed = false;
    QString TextId; // the service spells its name differently here

    RECORD(FIELD(Code, "code"), FIELD(Subscribed, "subscribed"), FIELD(TextId, "textID"))
};

struct ShortFormProfileBody : RecordOf<ShortFormProfileBody> {
    QString Region;
    QString CountryCodeDetected;
    QString Email;

    RECORD(FIELD(Region, "region"), FIELD(CountryCodeDetected, "countryCodeDetected"), FIELD(Email, "email"))
};

struct GlobalMarketingShortFormBody : RecordOf<GlobalMarketingShortFormBody> {
    QString Campaign;
    QString MarketingSource;
    List<QString> LegalAssertions; // codes of disclosures
    Ref<ShortFormProfileBody> Profile;
    List<Ref<MarketingStatus>> Marketing;

    RECORD(
        FIELD(Campaign, "campaign"),
        FIELD(MarketingSource, "marketingSource"),
        FIELD(LegalAssertions, "legalAssertions"),
        FIELD(Profile, "profile"),
        FIELD(Marketing, "marketing")
    )
};

struct BroadcastIdData : RecordOf<BroadcastIdData> {
    int BroadcastId = 0;

    RECORD(FIELD(BroadcastId, "broadcastId"))
};

struct Broadcasts : RecordOf<Broadcasts> {
    List<Ref<BroadcastIdData>> BroadcastIds;

    RECORD(FIELD(BroadcastIds, "broadcasts"))
};

} // namespace Pryx::Core::Authentication::Corvent
