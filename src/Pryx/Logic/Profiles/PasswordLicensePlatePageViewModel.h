/*
 * Declares the modal that asks the account holder for consent. Its opener passes the state and the
 * reasons in the navigation parameter and reads Result after it has closed. The password commands
 * and the code view work side by side on the same object. The code loop takes the page's token and
 * the socket connection is kept as a member, so that both views can tell whether the loop is
 * running.
 */
#pragma once
// PasswordLicensePlatePageViewModel: the account holder allows a protected change, by the password or on
// another device. The grant that this brings is kept for the change.

#include "Kest/Sdk/SdkSession.h"
#include "ProfilePageViewModelBase.h"
#include "Pryx/Logic/Account/QuendaSocketService.h"
#include "Pryx/Logic/Forms/FormField.h"

namespace Pryx::Logic {

class PasswordLicensePlatePageViewModel : public Pryx::Logic::ProfilePageViewModelBase,
                                          public IModalResult<PasswordLicensePlatePageResult> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, OnDevicePasswordTitle, onDevicePasswordTitle)
    PROPERTY(QString, OnDevicePasswordCopy, onDevicePasswordCopy)
    PROPERTY(QString, ConfirmPasswordText, confirmPasswordText)
    PROPERTY(QString, ForgotPasswordAccessibilityText, forgotPasswordAccessibilityText)
    OBJECT(Pryx::Logic::FormField, Password, password)
    PROPERTY(bool, IsLicensePlateFallbackEnabled, isLicensePlateFallbackEnabled, false)
    PROPERTY(bool, IsInLicensePlateSubView, isInLicensePlateSubView, false)
    PROPERTY(QString, LicensePlateCodeFirstFour, licensePlateCodeFirstFour)
    PROPERTY(QString, LicensePlateCodeLastFour, licensePlateCodeLastFour)
    COMMAND(
        ConfirmPasswordCommand,
        confirmPasswordCommand,
        &PasswordLicensePlatePageViewModel::ConfirmPasswordAsync
    )
    COMMAND(
        ForgotPasswordCommand, forgotPasswordCommand, &PasswordLicensePlatePageViewModel::ForgotPasswordAsync
    )
    COMMAND(
        ShowOnDevicePasswordViewCommand,
        showOnDevicePasswordViewCommand,
        &PasswordLicensePlatePageViewModel::ShowOnDevicePasswordView
    )
    COMMAND(
        ShowLicensePlateSubViewCommand,
        showLicensePlateSubViewCommand,
        &PasswordLicensePlatePageViewModel::ShowLicensePlateSubView
    )

public:
    PasswordLicensePlatePageViewModel(
        const Ref<ProfilePageServices>& services,
        Ref<Kest::Sdk::SdkSession> session,
        Ref<IQuendaSocketService> socket
    );

    // None unless a password brought a grant. A confirmation from another device stores its grant
    // but leaves this value alone.
    PasswordLicensePlatePageResult Result() const override { return result_; }
    // Emitted after a refused password, so that the view can put the cursor back into the field.
    Q_SIGNAL void moveFocusToPassword();

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override {
        return LoadPageAsync([=, this] { return LoadAsync(cancellation); });
    }
    void TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables) override;
    // Adds which of the two views is open, and swaps the page view id while it is the code view.
    Values CreateTrackingVariables(Values variables) const override;

private:
    Task<> LoadAsync(CancellationToken cancellation);
    Task<> SetTextsAsync(PasswordLicensePlateState state, CancellationToken cancellation);
    Task<> ConfirmPasswordAsync();
    // Takes the password by value: a coroutine keeps its own copy, which outlives the caller's
    // string across each suspension.
    Task<> AuthenticateAsync(QString password);
    Task<> ForgotPasswordAsync();

    void ShowOnDevicePasswordView();
    void ShowLicensePlateSubView();
    Task<> ShowCodesAsync(CancellationToken cancellation);
    // Returns how long the code it has just shown stays valid; the loop waits that long before
    // asking for another.
    Task<TimeSpan> RequestCodeAsync(CancellationToken cancellation);
    void ShowCode(const QString& code);
    void OnOffDeviceTokenRefreshed(const Caught& error, const QString& grant);

    const Ref<Kest::Sdk::SdkSession> session_;
    const Ref<IQuendaSocketService> socket_;
    PasswordLicensePlatePageResult result_ = PasswordLicensePlatePageResult::None;
    // Filled at the end of LoadAsync. Both signing in and the forgotten password dialog need it.
    QString email_;
    // What the grant has to cover; not empty once LoadAsync has set it, owing to the fallback.
    List<AuthenticateReason> reasons_;
    std::optional<Connection> confirmations_; // heard while codes are shown
    // Goes from false to true once and is never reset, so returning to the code view adds no
    // second page load.
    bool wasLicensePlatePageTracked_ = false;
    const QUuid licensePlateViewId_ = QUuid::createUuid(); // reports take it for a page of its own
    // These three are built before the constructor's body runs, which relies on it when it sets
    // their positions.
    const Ref<VirtualTileContainer> down_ =
        MakeContainer(TileContainerType::NavigationButton, {TileElementType::ArrowDownButton});
    const Ref<VirtualTileContainer> up_ =
        MakeContainer(TileContainerType::NavigationButton, {TileElementType::ArrowUpButton});
    const Ref<VirtualTileContainer> plate_ =
        MakeContainer(TileContainerType::LicensePlate, {TileElementType::LicensePlateText});
};

} // namespace Pryx::Logic
