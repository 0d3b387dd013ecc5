/*
 * Changes the address of the account with a grant that a verified pass code has earned. Activation
 * takes the grant from the navigation parameter and reads the current address. A save checks the
 * new address, gets a grant if there is none, sends the request and, once it has gone through,
 * drops the grant, notifies and leaves the page. Loading has to run before a save, as both proof_
 * and email_ are set there and used without further checks. Failures travel up as exceptions to
 * TrySaveEmailAsync, which turns them into refused fields, a fresh start or a call to the error
 * service.
 */
#include "AccountChangeEmailPageViewModel.h"

#include "Kest/Sdk/Errors/ApiExceptions.h"
#include "Platform/Foundation/Persist.h"
#include "Pryx/Core/TextExtensions.h"
#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"
#include "Pryx/Logic/Strings/SdkErrorsStrings.h"
#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

// The base is initialised before needs_, so needs.Settings is read before needs is moved from.
AccountChangeEmailPageViewModel::AccountChangeEmailPageViewModel(Needs needs)
    : SettingsViewModelBase(needs.Settings),
      needs_(std::move(needs)) {
    SetNewEmail(FormField::Required(StringService()->invalid_email()));
    SetPassword(FormField::Required(StringService()->enter_your_password()));
}

QString AccountChangeEmailPageViewModel::PageLoadEventName() const {
    return AccountChangeEmailPageUrns::PageActivatedUrn;
}

Task<> AccountChangeEmailPageViewModel::OnActivateAsync(CancellationToken cancellation) {
    return LoadPageAsync(
        [=, this] { return LoadAsync(cancellation); }, {AccountChangeEmailPageUrns::UnexpectedErrorUrn}
    );
}

Task<> AccountChangeEmailPageViewModel::LoadAsync(CancellationToken cancellation) {
    // A later activation keeps the proof it has, so a grant that was used up or renewed since is
    // not replaced by the one in the parameter.
    if (!proof_)
        proof_ = Parameter().To<AccountChangeEmailNavigation>();
    // From here on proof_ is not null. An empty one has a blank grant, so the first save asks for
    // a pass code.
    if (!proof_)
        proof_ = New<AccountChangeEmailNavigation>();
    SetChangeState(AccountChangeEmailState::OneTimePassCode);
    // The account page prefers this address to the one it loads, so one left over from an earlier
    // change must go.
    Services().UpdatedEmail->Clear();
    email_ = co_await Services().Account->GetEmailAsync(cancellation);
    // CurrentEmail is the whole sentence. The bare address stays in email_, which the comparisons
    // and the pass code need.
    SetCurrentEmail(Replacer(StringService()->email_current()).Add("email", email_).Render());
    const QString narration = needs_.AccessibilityStrings->changeemail_pageload();
    SetLoadedNarrationString(Replacer(narration).Add("email_current", CurrentEmail()).Render());
}

Task<bool> AccountChangeEmailPageViewModel::OnBackRequestedAsync() {
    TrackingService()->TrackEvent(AccountChangeEmailPageUrns::BackClickedUrn, {});
    co_return true;
}

Task<> AccountChangeEmailPageViewModel::TrySaveEmailAsync() {
    using namespace Kest::Sdk::Identity::Kest;
    using namespace Kest::Sdk::Account;
    if (!NewEmail()->Validate())
        co_return;
    // Trimmed once here, so that the comparison, the request and UpdatedEmail all get the same
    // text.
    const QString address = NewEmail()->Text().trimmed();
    // Builds a handler that tracks the failure and marks the new address as refused. A null text
    // means the error service words the message; any other text takes its place.
    const auto refuse = [this](const char* eventName, const QString& text = {}) {
        return [=, this](const Caught& failure) {
            TrackFailure(eventName, failure);
            NewEmail()->Refuse(text.isNull() ? ErrorService()->GetExceptionMessage(failure) : text);
        };
    };
    // Refuses both fields: the password with the message of the failure itself, the address with
    // the message of a rejected grant, for which an exception is made but not thrown.
    const auto refuseGrant = [=, this](const Caught& failure) {
        proof_->ActionGrant = {}; // the next attempt asks for a new pass code
        const Caught expired = std::make_exception_ptr(ActionGrantRejectedException());
        const QString text = ErrorService()->GetExceptionMessage(expired);
        Password()->Refuse(ErrorService()->GetExceptionMessage(failure));
        refuse(AccountChangeEmailPageUrns::InvalidCredentialsErrorUrn, text)(failure);
    };
    const auto startAnew = [this](const Caught& failure) {
        TrackFailure(AccountChangeEmailPageUrns::UnexpectedErrorUrn, failure);
        return StartAnewAsync(failure);
    };
    const auto tell = [this](const Caught& failure) {
        if (failure.As<ActionGrantRejectedException>())
            proof_->ActionGrant = {}; // the next attempt asks for a new pass code
        TrackFailure(AccountChangeEmailPageUrns::UnexpectedErrorUrn, failure);
        return ErrorService()->HandleExceptionAsync(failure);
    };
    const ISdkErrorsStringService& texts = *needs_.ErrorStrings;
    const bool isOwn = Core::AreEqualIgnoringCase(address, email_); // as far as is known here
    // The last entry accepts every failure, so it belongs behind the specific ones. A rejected
    // grant ends there too, which is why tell looks for it.
    co_await TryActionAsync(
        SaveAsync(address),
        On<InvalidCredentialsException>(refuseGrant),
        On<InvalidEmailException, UpdateIdentityConflictException>(
            refuse(AccountChangeEmailPageUrns::InvalidEmailErrorUrn)
        ),
        On<AttributeValidationException>(
            refuse(AccountChangeEmailPageUrns::InvalidEmailErrorUrn, texts.invalidemailexception())
        ),
        // This is what the graph calls an address that is taken.
        On<IdentityAlreadyExistsException>(refuse(
            AccountChangeEmailPageUrns::InvalidEmailErrorUrn,
            isOwn ? StringService()->email_new_is_current() : texts.updateidentityconflictexception()
        )),
        On<AuthenticationRequiredException>(startAnew),
        When([](const Caught&) { return true; }, tell)
    );
}

Task<> AccountChangeEmailPageViewModel::SaveAsync(QString address) {
    const CancellationToken cancellation = PageToken();
    // Without a grant the save ends quietly: nothing is thrown, so no handler runs and the page
    // stays.
    if (co_await EnsureActionGrantAsync())
        co_await StayDuringAsync(ChangeAsync(address, cancellation));
}

Task<> AccountChangeEmailPageViewModel::ChangeAsync(QString address, CancellationToken cancellation) {
    // Read once, so that the request and the branch below agree even if the user flips the option
    // meanwhile.
    const bool logsOut = LogoutAllDevices();
    const auto updated =
        co_await Settle(needs_.Identity->UpdateEmailAsync(proof_->ActionGrant, address, logsOut, cancellation)
        );
    // A failure is forgiven only if the account turns out to have the new address. If that cannot
    // be read either, the answer is false and the first failure is thrown.
    if (updated.Failure && !co_await Try(HasAlreadyAsync(address), "Unable to read the address anew", false))
        updated.Failure.Throw();
    proof_->ActionGrant = {};
    // The change stands even if the page is gone, but then it neither notifies nor navigates.
    if (cancellation.stop_requested())
        co_return;
    Services().Notifications->OpenNotification(NotificationType::EmailChanged);
    if (logsOut && !updated.Failure) // else an earlier attempt has changed it, which logged nobody out
        co_return co_await TryFinishLogoutAllDevicesAsync(LogoutAllDevicesReason::EmailChanged);
    // Set before leaving, because the account page takes it while it loads.
    Services().UpdatedEmail->Set(address);
    NavigateAway();
}

// The answer to this attempt or to the last may have been lost.
Task<bool> AccountChangeEmailPageViewModel::HasAlreadyAsync(QString address) {
    const CancellationToken page = PageToken();
    const auto read = [account = Services().Account, page] { return account->GetEmailAsync(page); };
    // If the address equals the one loaded at the start, finding it on the account proves nothing,
    // so the answer is no without a read.
    co_return !Core::AreEqualIgnoringCase(address, email_) &&
        Core::AreEqualIgnoringCase(address, co_await Persist(5s, read, page));
}

// A grant is never stored, so a page that was restored after a restart has none.
Task<bool> AccountChangeEmailPageViewModel::EnsureActionGrantAsync() {
    // A refused address leaves the grant in place, so the corrected one can be saved without
    // another pass code.
    if (!IsBlank(proof_->ActionGrant))
        co_return true;
    const auto proof = co_await AskForPassCodeAsync(email_, OneTimePasscodeRequestReason::ChangeEmail);
    if (proof->Result() == OneTimePassCodeResult::PassCodeVerified) {
        proof_->ActionGrant = proof->ActionGrant();
        co_return true;
    }
    co_await LogoutAllDevicesIfChosenAsync(email_, proof);
    co_return false;
}

} // namespace Pryx::Logic

#include "moc_AccountChangeEmailPageViewModel.cpp"
