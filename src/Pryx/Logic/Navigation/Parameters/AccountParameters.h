/*
 * Defines three records that differ in how their members are kept: a plain field, a secret and a
 * list that stays local.
 */
#pragma once
// What the pages of the account are opened with.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Core::Authentication::Corvent {
// A forward declaration is enough here, as the list below only holds references to it.
struct LegalSiteDisclosure;
}

namespace Pryx::Logic {

struct AccountChangeEmailNavigation : RecordOf<AccountChangeEmailNavigation> {
    QString ActionGrant;

    RECORD(FIELD(ActionGrant, "actionGrant", Secret))
};

ENUM(LogoutAllDevicesReason, Undefined, PasswordChanged, EmailChanged)

struct LogoutAllDevicesNavigation : RecordOf<LogoutAllDevicesNavigation> {
    LogoutAllDevicesReason Reason = LogoutAllDevicesReason::Undefined;

    RECORD(FIELD(Reason, "reason"))
};

struct LegalCenterNavigation : RecordOf<LegalCenterNavigation> {
    List<Ref<Core::Authentication::Corvent::LegalSiteDisclosure>> Disclosures;

    RECORD(LOCAL(Disclosures))
};

} // namespace Pryx::Logic
