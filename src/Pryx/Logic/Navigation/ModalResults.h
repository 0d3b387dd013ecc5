#pragma once
// What modals answer whose callers belong to another feature:
//     const auto pin = co_await modals->OpenAsync<IModalResult<ProfilePinPageResult>>(ModalView::ProfilePinPage, …);

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

template <class Answer>
class IModalResult {
public:
    virtual ~IModalResult() = default;
    virtual Answer Result() const = 0; // the first value when it was closed without an answer
};

ENUM(AgeVerificationPageResult, None, Underage, VerifiedAge)
ENUM(CreateProfilePinPageResult, None, PinCreated)
ENUM(PasswordLicensePlatePageResult, None, PasswordConfirmed)
ENUM(ProfilePinPageResult, None, PinCodeVerified)
ENUM(OneTimePassCodeResult, None, PassCodeVerified, PasswordUpdated, LogoutAllDevices)

class IOneTimePassCodeResult : public IModalResult<OneTimePassCodeResult> {
public:
    virtual QString ActionGrant() const = 0;
    virtual QString Password() const = 0; // the new one, where one was set
};

} // namespace Pryx::Logic
