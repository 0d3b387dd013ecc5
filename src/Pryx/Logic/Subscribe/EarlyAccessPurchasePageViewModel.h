#pragma once
// EarlyAccessPurchasePageViewModel: says how to buy a title on another device, and waits. The purchase
// changes the session; then the page goes back to the title.

#include "Platform/System/Desktop.h"
#include "Pryx/Config/CrantleConfiguration.h"
#include "Pryx/Logic/Commerce/EntitlementService.h"
#include "Pryx/Logic/Navigation/Parameters/BrowsingParameters.h"
#include "Pryx/Logic/Shell/NotificationService.h"
#include "Pryx/Logic/Shell/ViewModelBase.h"
#include "Pryx/Logic/Strings/CustomStringService.h"

namespace Kest::Sdk {
class SdkSession;
}

namespace Pryx::Logic {

class EarlyAccessPurchasePageViewModel : public Pryx::Logic::ViewModelBase {
    Q_OBJECT
    QML_ANONYMOUS
    PROPERTY(QUrl, BackgroundImageUri, backgroundImageUri)
    PROPERTY(QUrl, EarlyAccessBadgeUri, earlyAccessBadgeUri)
    PROPERTY(QString, Title, title)
    PROPERTY(QString, Copy, copy)
    PROPERTY(QString, EarlyAccessUrl, earlyAccessUrl)
    PROPERTY(QString, Complete, complete)
    COMMAND(OpenShopCommand, openShopCommand, &EarlyAccessPurchasePageViewModel::OpenShop)
    PROPERTY(QString, PageAccessibilityText, pageAccessibilityText)

public:
    struct Needs {
        Ref<PageServices> Page;
        Ref<Kest::Sdk::SdkSession> Session;
        Ref<IEntitlementService> Entitlements;
        Ref<INotificationService> Notifications;
        Ref<ICustomStringService> CustomStrings;
        Ref<IAccessibilityStringService> AccessibilityStrings;
        Ref<Config::CrantleConfiguration> Crantle;
        Ref<System::ILauncher> Launcher;
    };
    explicit EarlyAccessPurchasePageViewModel(Needs needs);

    QString PageId() const override { return offer_ ? offer_->EncodedFamilyId : QString(); }
    QString PageKey() const override { return PageId(); }

protected:
    void OnInitialize() override;
    void OnUninitialize() override;
    Task<> OnActivateAsync(CancellationToken cancellation) override;
    Task<> OnRefreshAsync() override;
    // The socket that tells of a payment may be closed or blocked.
    std::optional<TimeSpan> CalculateRefreshInterval() override {
        return Clock::Elapsed() - pressedAt_ < 10min ? 15s : 5min;
    }

    QString PageLoadEventName() const override;
    QString ContainerViewEventName() const override;
    void TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables = {}) override;

private:
    Task<> ShowOfferAsync();
    void ShowCopy(const QString& copy);
    void OpenShop();
    void CheckPurchase();
    Task<> CheckPurchaseAsync();
    Task<> LeaveIfBoughtAsync();
    Task<bool> IsSubscriberAsync() const; // also when nobody knows
    void Leave();

    Needs needs_;
    Connection sessionChanges_;
    Ref<EarlyAccessPurchaseNavigation> offer_;
    const Ref<VirtualTileContainer> container_ =
        MakeContainer(TileContainerType::OffDevicePurchase, {TileElementType::UrlText});
    TimeSpan pressedAt_ = Clock::Elapsed(); // a button, or the page was opened
    bool hasLeft_ = false;
};

} // namespace Pryx::Logic
