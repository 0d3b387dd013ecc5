#pragma once
// What the user is asked to agree to: legal documents, marketing, a step of security.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

struct PpuLegalAssertion : RecordOf<PpuLegalAssertion> {
    QString DisclosureCode;
    QString DocumentCode;
    QString Title;

    RECORD(
        FIELD(DisclosureCode, "disclosureCode"), FIELD(DocumentCode, "documentCode"), FIELD(Title, "title")
    )
};

struct PpuMarketingAssertion : RecordOf<PpuMarketingAssertion> {
    QString Code;
    bool IsChecked = false;
    QString Text;
    QString TextId;

    RECORD(FIELD(Code, "code"), FIELD(IsChecked, "isChecked"), FIELD(Text, "text"), FIELD(TextId, "textId"))
};

struct PpuAssertions : RecordOf<PpuAssertions> {
    List<Ref<PpuLegalAssertion>> LegalAssertions = List<Ref<PpuLegalAssertion>>::Empty();
    List<Ref<PpuMarketingAssertion>> MarketingAssertions = List<Ref<PpuMarketingAssertion>>::Empty();
    bool ShouldShowPpuSecurity = false;

    RECORD(
        FIELD(LegalAssertions, "legalAssertions", SkipNull),
        FIELD(MarketingAssertions, "marketingAssertions", SkipNull),
        FIELD(ShouldShowPpuSecurity, "shouldShowPpuSecurity")
    )
};

} // namespace Pryx::Logic
