#pragma once
// SubscriptionItemViewModel: a plan in a list of plans.

#include "Platform/Ui/ViewModel.h"

namespace Pryx::Logic {

class SubscriptionItemViewModel : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, Id, id) // by which focus finds it again
    PROPERTY(QString, SubscriptionName, subscriptionName)
    PROPERTY(QString, SubscriptionDuration, subscriptionDuration)
    PROPERTY(QString, Price, price)
    PROPERTY(QString, Sku, sku)
    PROPERTY(QString, CampaignCode, campaignCode)
    PROPERTY(QString, VoucherCode, voucherCode)
    Q_PROPERTY(QString accessibilityName READ AccessibilityName NOTIFY subscriptionNameChanged FINAL)

public:
    QString AccessibilityName() const { return SubscriptionName().isNull() ? "" : SubscriptionName(); }
};

} // namespace Pryx::Logic
