#pragma once
// Inputs that an operation takes as variables of their own instead of one called "input".

#include "Models/Paywall.h"

namespace Kest::Sdk::Orchestration::Requests {

struct NoInput : RecordOf<NoInput> {};

struct LanguageVariables : RecordOf<LanguageVariables> {
    QString Language;

    RECORD(FIELD(Language, "language"))
};

struct CheckVariables : RecordOf<CheckVariables> {
    QString Email;

    RECORD(FIELD(Email, "email"))
};

// Which paywall comes with the answer. Both may be left out.
struct MeVariables : RecordOf<MeVariables> {
    std::optional<Models::PurchaseContext> PurchaseContext;
    QString PurchaseContextId;

    RECORD(
        FIELD(PurchaseContext, "purchaseContext", OmitNull),
        FIELD(PurchaseContextId, "purchaseContextId", OmitNull)
    )
};

struct GlobalizationRequestVariables : RecordOf<GlobalizationRequestVariables> {
    List<QString> PreferredLanguages;
    QString Version;

    RECORD(FIELD(PreferredLanguages, "preferredLanguages"), FIELD(Version, "version", OmitNull))
};

struct OrderStatusVariables : RecordOf<OrderStatusVariables> {
    QString OrderGuid;

    RECORD(FIELD(OrderGuid, "orderGuid"))
};

struct RetrieveProfilePinVariables : RecordOf<RetrieveProfilePinVariables> {
    QString ProfileId;
    QString Email;
    QString Password;

    RECORD(FIELD(ProfileId, "profileId"), FIELD(Email, "email"), FIELD(Password, "password", Secret))
};

struct RetrieveProfilePinWithActionGrantVariables : RecordOf<RetrieveProfilePinWithActionGrantVariables> {
    QString ActionGrant;
    QString ProfileId;

    RECORD(FIELD(ActionGrant, "actionGrant", Secret), FIELD(ProfileId, "profileId"))
};

} // namespace Kest::Sdk::Orchestration::Requests
