#pragma once
// TestHarnessPageViewModel: the samples of the gallery, and commands that fire them through the application's
// own services. Messages, notifications and failures go by their names. Colours and styles are the view's.

#include "Pryx/Logic/Collections/NestedCollectionViewModelBase.h"
#include "Pryx/Logic/Navigation/GlobalMenu.h"
#include "Pryx/Logic/Navigation/ModalService.h"
#include "Pryx/Logic/Shell/IMessageService.h"
#include "Pryx/Logic/Shell/NotificationService.h"
#include "Pryx/Logic/Shell/ViewModelBase.h"
#include "TestHarnessItems.h"

namespace Pryx::Config {
struct CrantleConfiguration;
struct StaffSettings;
} // namespace Pryx::Config

namespace Pryx::Logic {

class ICustomStringService;

class TestHarnessPageViewModel : public Pryx::Logic::ViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QUrl, SampleImage, sampleImage)
    PROPERTY(QStringList, NotificationItems, notificationItems)
    PROPERTY(QStringList, NotificationIconItems, notificationIconItems)
    PROPERTY(QStringList, MessageItems, messageItems)
    PROPERTY(QStringList, ActivationErrorItems, activationErrorItems)
    PROPERTY(QStringList, ComboBoxControlItems, comboBoxControlItems)
    PROPERTY(QStringList, DateControlMonthItems, dateControlMonthItems)
    PROPERTY(QStringList, DateControlYearItems, dateControlYearItems)
    SNAPSHOT(List<Ref<DetailPromotionalItem>>, DetailPromotionalItems, detailPromotionalItems)
    SNAPSHOT(List<Ref<VideoBadgeOverlayItem>>, VideoBadgeOverlayItems, videoBadgeOverlayItems)
    SNAPSHOT(List<Ref<AnalyticsEventItem>>, AnalyticsEvents, analyticsEvents) // none is under test now
    LIST(
        Pryx::Logic::RichTextBlockImageControlItem,
        RichTextBlockImageControlItems,
        richTextBlockImageControlItems
    )
    LIST(Pryx::Logic::GlobalMenuItem, MenuItems, menuItems)
    OBJECT(Pryx::Logic::NestedCollectionViewModelBase, TabsSample, tabsSample) // absent without a catalogue
    COMMAND(ShowNotificationCommand, showNotificationCommand, &TestHarnessPageViewModel::ShowNotification)
    COMMAND(ShowMessageCommand, showMessageCommand, &TestHarnessPageViewModel::ShowMessage)
    COMMAND(
        ShowActivationErrorCommand, showActivationErrorCommand, &TestHarnessPageViewModel::ShowActivationError
    )
    COMMAND(
        ShowDetailWithPromotionCommand,
        showDetailWithPromotionCommand,
        &TestHarnessPageViewModel::ShowDetailWithPromotion
    )
    COMMAND(
        RaiseAnalyticsEventCommand, raiseAnalyticsEventCommand, &TestHarnessPageViewModel::RaiseAnalyticsEvent
    )

public:
    struct Needs {
        Ref<PageServices> Page;
        Ref<IDecorationsStringService> Decorations;
        Ref<IAccessibilityStringService> Accessibility;
        Ref<ICustomStringService> CustomStrings;
        Ref<DisplayFormatter> Formatter;
        Ref<INotificationService> Notifications;
        Ref<IModalService> Modals;
        Ref<IMessageService> Messages;
        Ref<Config::CrantleConfiguration> Images;
        Ref<Config::StaffSettings> Staff;
        Ref<CollectionServices> Collections;
    };

    explicit TestHarnessPageViewModel(Needs needs);

protected:
    Task<> OnActivateAsync(CancellationToken cancellation
    ) override; // fails with a parameter that is a failure
    void OnUninitialize() override;
    QString PageLoadEventName() const override { return pageLoadEventName_; }

private:
    void ShowNotification(const QString& name);
    void ShowMessage(const QString& name);
    void ShowActivationError(const QString& name);
    void ShowDetailWithPromotion(int scenarioId);
    void RaiseAnalyticsEvent(const QString& eventUrn);
    void Open(ModalView view, const Value& parameter);

    const Needs needs_;
    Dict<Caught> activationErrors_;
    QString pageLoadEventName_;
};

} // namespace Pryx::Logic
