#pragma once
// SettingsViewModelBase: what the settings and the pages of the account have in common.

#include "Pryx/Logic/Account/AccountService.h"
#include "Pryx/Logic/Navigation/ModalResults.h"
#include "Pryx/Logic/Navigation/ModalService.h"
#include "Pryx/Logic/Navigation/Parameters/SignInParameters.h"
#include "Pryx/Logic/Shell/NotificationService.h"
#include "Pryx/Logic/Shell/ViewModelBase.h"

namespace Pryx::Logic {

namespace AccountVerification {
Q_NAMESPACE
QML_ELEMENT
enum State { AccountVerified, AccountUnverified };
Q_ENUM_NS(State)
} // namespace AccountVerification

// The address that was saved just now. The service may still answer with the old one, so the account page
// shows this one once.
class UpdatedEmail : public Object {
public:
    void Set(const QString& email) { email_ = email; }
    QString Take() { return std::exchange(email_, {}); }
    void Clear() { email_ = {}; }

private:
    QString email_;
};

struct SettingsNeeds {
    Ref<PageServices> Page;
    Ref<IModalService> Modals;
    Ref<INotificationService> Notifications;
    Ref<IQuillonAccountService> Account;
    Ref<Logic::UpdatedEmail> UpdatedEmail;
};

struct SettingsServices : Object, SettingsNeeds {
    using Needs = SettingsNeeds;
    explicit SettingsServices(Needs needs) : SettingsNeeds(std::move(needs)) {}
};

class SettingsViewModelBase : public Pryx::Logic::ViewModelBase {
    Q_OBJECT
    QML_ANONYMOUS

public:
    explicit SettingsViewModelBase(const Ref<SettingsServices>& services)
        : ViewModelBase(services->Page),
          services_(services) {}

protected:
    const SettingsNeeds& Services() const { return *services_; }

    // The entries of the page, where it has any: reported as seen after each load, and with each click.
    Ref<VirtualTileContainer> CallToAction;
    void TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables) override;
    void TrackEntry(const QString& eventName, TileElementType entry) const;

    // The user proves with a code that the address is theirs. A new password follows where the reason is
    // about one, or where the service demands it.
    Task<Ref<IOneTimePassCodeResult>> AskForPassCodeAsync(QString email, OneTimePasscodeRequestReason reason);
    Task<> LogoutAllDevicesIfChosenAsync(QString email, Ref<IOneTimePassCodeResult> proof);

    Task<> StartAnewAsync(Caught failure); // tells of a lost authentication, and logs out

private:
    const Ref<SettingsServices> services_;
};

} // namespace Pryx::Logic
