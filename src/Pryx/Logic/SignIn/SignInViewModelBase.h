#pragma once
// SignInViewModelBase: what the pages and modals on the way in share.

#include "Platform/System/Desktop.h"
#include "Pryx/Config/AccountConfiguration.h"
#include "Pryx/Logic/Account/QuillonIdentityService.h"
#include "Pryx/Logic/Forms/FormField.h"
#include "Pryx/Logic/Navigation/ModalService.h"
#include "Pryx/Logic/Navigation/Parameters/SignInParameters.h"
#include "Pryx/Logic/Shell/IMessageService.h"
#include "Pryx/Logic/Shell/ViewModelBase.h"

namespace Pryx::Logic {

struct SignInNeeds {
    Ref<PageServices> Page;
    Ref<IQuillonIdentityService> Identity;
    Ref<IModalService> Modals;
    Ref<IMessageService> Messages;
    Ref<IAccessibilityStringService> AccessibilityStrings;
    Ref<System::ILauncher> Launcher;
    Ref<Config::WelcomeConfiguration> Welcome;
    Ref<Config::QuillonAccountImageConfiguration> AccountImage;
};

struct SignInServices : Object, SignInNeeds {
    using Needs = SignInNeeds;
    explicit SignInServices(Needs needs) : SignInNeeds(std::move(needs)) {}
};

class SignInViewModelBase : public Pryx::Logic::ViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    Q_PROPERTY(bool showAccountLogo READ ShowAccountLogo CONSTANT FINAL)

public:
    explicit SignInViewModelBase(const Ref<SignInServices>& services)
        : ViewModelBase(services->Page),
          services_(services) {}

    bool ShowAccountLogo() const { return services_->AccountImage->IsEnabled; }

protected:
    const SignInServices& Services() const { return *services_; }

    static bool IsDesktop();
    QString OpenInBrowser(const QString& address) const; // returns what to tell the user
    void GoToLicensePlate(bool isSignUp, bool removeFromBackStack = false) const;

    // The last row of an action: any other failure is reported, and the error service tells the user of it.
    Reaction Unexpected(const QString& eventName);
    static bool HasGraphQlError(const Caught& failure, const QString& code); // inside an unexpected failure

private:
    const Ref<SignInServices> services_;
};

} // namespace Pryx::Logic
