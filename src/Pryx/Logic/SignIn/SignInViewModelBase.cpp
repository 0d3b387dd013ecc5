#include "SignInViewModelBase.h"

#include "Kest/Sdk/Errors/ApiExceptions.h"
#include "Kest/Sdk/Errors/GraphQlError.h"
#include "Pryx/Core/EnvironmentHelper.h"
#include "Pryx/Core/TextExtensions.h"

namespace Pryx::Logic {

bool SignInViewModelBase::IsDesktop() {
    return Core::EnvironmentHelper::DeviceType() == Core::DeviceType::Desktop;
}

QString SignInViewModelBase::OpenInBrowser(const QString& address) const {
    if (!services_->Launcher->Open(QUrl(address)))
        Alert("Unable to open the web site");
    return ContinueInBrowser(QUrl(address));
}

void SignInViewModelBase::GoToLicensePlate(bool isSignUp, bool removeFromBackStack) const {
    const auto parameter = New<LicensePlateNavigation>();
    parameter->IsSignUp = isSignUp;
    NavigationService()->NavigateToPage(NavigationPage::LicensePlatePage, parameter, removeFromBackStack);
}

Reaction SignInViewModelBase::Unexpected(const QString& eventName) {
    return When(
        [](const Caught&) { return true; },
        [this, eventName](const Caught& failure) {
            TrackFailure(eventName, failure);
            return ErrorService()->HandleExceptionAsync(failure);
        }
    );
}

bool SignInViewModelBase::HasGraphQlError(const Caught& failure, const QString& code) {
    const auto* refused = failure.As<Kest::Sdk::UnexpectedErrorException>()
        ? failure->Inner.As<Kest::Sdk::Services::GraphQlServiceException>()
        : nullptr;
    return refused && std::ranges::any_of(refused->GraphQlErrors, [&](const auto& error) {
               return error && Core::AreEqualIgnoringCase(error->Code, code);
           });
}

} // namespace Pryx::Logic

#include "moc_SignInViewModelBase.cpp"
