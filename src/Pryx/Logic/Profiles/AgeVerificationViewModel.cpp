#include "AgeVerificationViewModel.h"

#include "Pryx/Logic/Strings/PconStrings.h"

namespace Pryx::Logic {

constexpr int AgeRequirement = 21;

static QString SanitizeDateFormat(const QString& format) {
    QStringList parts = format.toUpper().split(u'/');
    parts.sort();
    return parts == QStringList{"DD", "MM", "YYYY"} ? format : "dd/MM/yyyy";
}

static int AgeToday(const QDate& birth) {
    const QDate today = Today();
    const bool comesLater = std::pair(today.month(), today.day()) < std::pair(birth.month(), birth.day());
    return today.year() - birth.year() - (comesLater ? 1 : 0);
}

AgeVerificationViewModel::AgeVerificationViewModel(const Ref<ProfilePageServices>& services)
    : ProfilePageViewModelBase(services) {
    const auto& pcon = *services->PconStrings;
    SetBirthdate(New<DateField>());
    Birthdate()->SetFormat(
        SanitizeDateFormat(pcon.r21_birthday_format()),
        {pcon.r21_dob_dd(), pcon.r21_dob_mm(), pcon.r21_dob_yy()}
    );
    Birthdate()->SetValidationText(pcon.r21_dob_error_invalidbirthdate());
}

Task<> AgeVerificationViewModel::LoadAsync(CancellationToken cancellation) {
    if (!Parameter().To<AgeVerificationNavigation>())
        throw Ui::ActivationException(
            "AgeVerificationViewModel: Unkown navigation parameter. Expected AgeVerificationNavigation"
        );
    co_await ShowActiveProfileAsync(cancellation);
}

Task<> AgeVerificationViewModel::VerifyAgeAsync() {
    if (!Birthdate()->Validate())
        co_return;
    if (AgeToday(*Birthdate()->Date()) < AgeRequirement) {
        result_ = AgeVerificationPageResult::Underage;
        Close();
        co_return;
    }
    const Proof proof{
        PasswordLicensePlateState::R21,
        {AuthenticateReason::EnableProfileAge21Verified, AuthenticateReason::UpdateProfilePin}
    };
    const auto change = ChangeProtectedAsync(proof, [this] { return MarkProfileAsync(); });
    const auto marked = co_await Settle(WithProgressAsync(StayDuringAsync(change)));
    if (marked.Failed<Cancelled>() || (!marked.Failure && !co_await marked.Work))
        co_return;
    if (marked.Failure)
        co_await ErrorService()->HandleExceptionAsync(marked.Failure);
    Close();
}

Task<> AgeVerificationViewModel::MarkProfileAsync() {
    if (!co_await Services().Profiles->EnableProfileAge21VerifiedAsync(PageToken()))
        throw InvalidOperation("The service has not accepted the age.");
    result_ = AgeVerificationPageResult::VerifiedAge;
}

} // namespace Pryx::Logic

#include "moc_AgeVerificationViewModel.cpp"
