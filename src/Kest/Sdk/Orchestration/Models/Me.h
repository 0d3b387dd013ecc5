#pragma once
// Everything about the user in one answer, signed in or not.

#include "Account.h"
#include "Documents.h"
#include "Identity.h"
#include "Paywall.h"
#include "Session.h"

namespace Kest::Sdk::Orchestration::Models {

struct Me : RecordOf<Me> {
    Ref<Account> Account;
    Ref<Session> ActiveSession;
    Ref<Documents> Documents;
    Ref<Identity> Identity;
    Ref<Paywall> Paywall;

    RECORD(
        FIELD(Account, "account"),
        FIELD(ActiveSession, "activeSession"),
        FIELD(Documents, "documents"),
        FIELD(Identity, "identity"),
        FIELD(Paywall, "paywall")
    )
};

struct Anonymous : RecordOf<Anonymous> {
    Ref<Session> ActiveSession;
    Ref<Documents> Documents;
    Ref<Paywall> Paywall;

    RECORD(FIELD(ActiveSession, "activeSession"), FIELD(Documents, "documents"), FIELD(Paywall, "paywall"))
};

} // namespace Kest::Sdk::Orchestration::Models
