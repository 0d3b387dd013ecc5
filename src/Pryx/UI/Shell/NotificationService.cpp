#include "NotificationService.h"

#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/DrevikStrings.h"
#include "Pryx/Logic/Strings/PconStrings.h"

namespace Pryx::UI {

using namespace Logic;

namespace {
struct Texts {
    const IAppStringService& App;
    const IDrevikStringService& Drevik;
    const IPconStringService& Pcon;
    const QString& Message;
};

template <auto Key>
QString App(const Texts& texts) {
    return (texts.App.*Key)();
}

QString Message(const Texts& texts) {
    return texts.Message;
}

struct Row {
    NotificationType Type;
    NotificationIcon Icon;
    QString (*Text)(const Texts& texts);
    TimeSpan Config::NotificationConfiguration::* Duration; // null: until it is closed
    NotificationContainer Container = NotificationContainer::MainContainer;
};

using enum NotificationType;
using enum NotificationIcon;
using Times = Config::NotificationConfiguration;
constexpr auto AtBottom = NotificationContainer::BottomCenterContainer;

constexpr Row Rows[] = {
    {RestartSubscription,
     Success,
     App<&AppKeys::purchase_success>,
     &Times::RestartSubscriptionNotificationDuration},
    {Offline, Error, App<&AppKeys::offline_flash_message>, nullptr},
    {AccountVerified,
     Success,
     App<&AppKeys::account_verified_flash_message>,
     &Times::AccountVerifiedNotificationDuration},
    {CtvActivationFailed,
     Error,
     App<&AppKeys::ctv_activation_error>,
     &Times::CtvActivationFailedNotificationDuration},
    {CtvActivationSucceeded,
     Success,
     App<&AppKeys::ctv_activation_success>,
     &Times::CtvActivationSucceededNotificationDuration},
    {EmailChanged, Success, App<&AppKeys::account_notify_email>, &Times::EmailChangedNotificationDuration},
    {PasswordChanged,
     Success,
     App<&AppKeys::account_notify_password_updated>,
     &Times::PasswordChangedNotificationDuration},
    {MediaFormatPreferRemastered,
     Success,
     App<&AppKeys::media_settings_message_series_prefer_remastered_true>,
     &Times::MediaFormatPreferRemasteredNotificationDuration},
    {MediaFormatPreferOriginal,
     Success,
     App<&AppKeys::media_settings_message_series_prefer_remastered_false>,
     &Times::MediaFormatPreferOriginalNotificationDuration},
    {LeftTandro, Error, App<&AppKeys::tandro_you_have_left_the_group_msg>, &Times::TandroNotificationDuration
    },
    {TandroYouAreNowHost,
     Error,
     App<&AppKeys::tandro_you_are_host_flash_message>,
     &Times::TandroHostNotificationDuration},
    {TandroPlayerReactions,
     Happy,
     App<&AppKeys::tandro_player_reactions_toast>,
     &Times::TandroReactionsNotificationDuration,
     AtBottom},
    {TandroPlayerControls,
     None,
     App<&AppKeys::tandro_player_controls_tooltip>,
     &Times::TandroControlsNotificationDuration,
     AtBottom},
    {ProfilePinCreated,
     Lock,
     [](const Texts& texts) { return texts.Drevik.secure_profile_pin_toast(); },
     &Times::ProfilePinCreatedNotificationDuration},
    {R21AgeVerified,
     Success,
     [](const Texts& texts) { return texts.Pcon.r21_modal_success(); },
     &Times::ProfileR21VerifiedNotificationDuration},
    {PurchaseSuccess, Success, Message, &Times::OstrelPurchaseSuccessNotificationDuration},
};
} // namespace

QString IconNameOf(NotificationIcon icon) {
    // Notes of the kind Error also say that a group has been left: their icon is no warning triangle.
    constexpr const char* Names[] = {"", "mail", "info", "check", "smile", "lock"};
    return Names[int(icon)];
}

NotificationService::NotificationService(
    Ref<IAppStringService> stringService,
    Ref<IDrevikStringService> drevikStringService,
    Ref<IPconStringService> pconStringService,
    Ref<Config::NotificationConfiguration> notificationConfiguration
)
    : strings_(std::move(stringService)),
      drevikStrings_(std::move(drevikStringService)),
      pconStrings_(std::move(pconStringService)),
      configuration_(std::move(notificationConfiguration)) {
    REQUIRE(strings_, drevikStrings_, pconStrings_, configuration_);
}

Ref<INotification> NotificationService::OpenNotification(NotificationType type, QString message) {
    const Row* row = std::ranges::find(Rows, type, &Row::Type);
    if (row == std::end(Rows))
        throw ArgumentFailure("type", "There is no such notification.");
    const auto notification = New<Notification>();
    notification->SetText(row->Text({*strings_, *drevikStrings_, *pconStrings_, message}));
    notification->SetIcon(IconNameOf(row->Icon));
    notification->AutoDismissInterval = row->Duration ? configuration_.Get()->*row->Duration : Forever;

    const Ref<Notifications> shown = row->Container == AtBottom ? this->BottomCenter : Main;
    notification->Closed.Connect(this, [shown = shown.Get(), closed = notification.Get()] {
        shown->RemoveAt(shown->IndexOf(closed));
    });
    notification->SetIsOpen(true);
    shown->Append({notification});
    return notification;
}

} // namespace Pryx::UI
