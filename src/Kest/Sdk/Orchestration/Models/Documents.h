#pragma once
// Legal texts, marketing consents and newsletters.

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk::Orchestration::Models {

struct LegalDocumentHref : RecordOf<LegalDocumentHref> {
    QString Href;
    QString Label;
    int Start = 0;

    RECORD(FIELD(Href, "href"), FIELD(Label, "label"), FIELD(Start, "start"))
};

struct LegalDocument : RecordOf<LegalDocument> {
    QString DocumentText;
    List<Ref<LegalDocumentHref>> Links;

    RECORD(FIELD(DocumentText, "documentText"), FIELD(Links, "links"))
};

struct DocumentLink : RecordOf<DocumentLink> {
    QString DocumentCode;
    QString Href;
    QString Label;
    Ref<LegalDocument> LegalDoc;
    int Start = 0; // where it begins in the text

    RECORD(
        FIELD(DocumentCode, "documentCode"),
        FIELD(Href, "href"),
        FIELD(Label, "label"),
        FIELD(LegalDoc, "legalDoc"),
        FIELD(Start, "start")
    )
};

struct DocumentContent : RecordOf<DocumentContent> {
    List<Ref<DocumentLink>> Links;
    QString Text;

    RECORD(FIELD(Links, "links"), FIELD(Text, "text"))
};

struct CorventLegalDocument : RecordOf<CorventLegalDocument> {
    Ref<DocumentContent> Content;
    QString DisclosureCode;
    bool RequiresActiveConsent = false;
    bool RequiresActiveReview = false;

    RECORD(
        FIELD(Content, "content"),
        FIELD(DisclosureCode, "disclosureCode"),
        FIELD(RequiresActiveConsent, "requiresActiveConsent"),
        FIELD(RequiresActiveReview, "requiresActiveReview")
    )
};

struct MarketingLink : RecordOf<MarketingLink> {
    QString DocumentCode;
    QString Href;
    int Start = 0;
    QString Text;

    RECORD(
        FIELD(DocumentCode, "documentCode"), FIELD(Href, "href"), FIELD(Start, "start"), FIELD(Text, "text")
    )
};

struct CorventMarketingEntity : RecordOf<CorventMarketingEntity> {
    bool Checked = false;
    QString Code;
    bool DisplayCheckbox = false;
    List<Ref<MarketingLink>> Links;
    QString Text;
    QString TextId;

    RECORD(
        FIELD(Checked, "checked"),
        FIELD(Code, "code"),
        FIELD(DisplayCheckbox, "displayCheckbox"),
        FIELD(Links, "links"),
        FIELD(Text, "text"),
        FIELD(TextId, "textId")
    )
};

struct NewsLetterList : RecordOf<NewsLetterList> {
    std::optional<bool> Checked;
    List<Ref<MarketingLink>> Links;
    QString Name;
    QString Text;
    QString TextId;

    RECORD(
        FIELD(Checked, "checked", OmitNull),
        FIELD(Links, "links"),
        FIELD(Name, "name"),
        FIELD(Text, "text"),
        FIELD(TextId, "textId")
    )
};

struct NewsLetter : RecordOf<NewsLetter> {
    bool Checked = false;
    List<Ref<MarketingLink>> Links;
    List<Ref<NewsLetterList>> Lists;
    QString Name;
    QString Text;
    QString TextId;

    RECORD(
        FIELD(Checked, "checked"),
        FIELD(Links, "links"),
        FIELD(Lists, "lists"),
        FIELD(Name, "name"),
        FIELD(Text, "text"),
        FIELD(TextId, "textId")
    )
};

struct NewsLetterGroup : RecordOf<NewsLetterGroup> {
    QString Name;
    List<Ref<NewsLetter>> NewsLetters;

    RECORD(FIELD(Name, "name"), FIELD(NewsLetters, "newsLetters"))
};

struct CorventNewsLetter : RecordOf<CorventNewsLetter> {
    List<Ref<NewsLetterGroup>> Group;

    RECORD(FIELD(Group, "group"))
};

struct Documents : RecordOf<Documents> {
    List<Ref<CorventLegalDocument>> Legal;
    List<Ref<CorventMarketingEntity>> Marketing;
    List<Ref<CorventNewsLetter>> Newsletters;

    RECORD(FIELD(Legal, "legal"), FIELD(Marketing, "marketing"), FIELD(Newsletters, "newsletters"))
};

} // namespace Kest::Sdk::Orchestration::Models
