import QtQuick
import Pryx.UI.Common

// A plan in a list of plans: its name and its price.
Row {
    id: plan
    required property var item   // a SubscriptionItemViewModel

    spacing: Theme.gap
    Accessible.role: Accessible.ListItem
    Accessible.name: item?.accessibilityName ?? ""

    Label { text: plan.item?.subscriptionName ?? ""; font.weight: Font.DemiBold; Accessible.ignored: true }
    Label { text: plan.item?.price ?? ""; color: Theme.textSoft }
}
