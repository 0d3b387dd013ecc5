#pragma once
// The entries of the menu beside all pages, and those of a menu within a page.

#include "NavigationParameters.h"
#include "Platform/Ui/ViewModel.h"
#include "Pryx/Core/Collections.h"
#include "Pryx/Logic/Strings/Forward.h"

namespace Pryx::Logic {

class GlobalMenuItem : public Ui::ViewModel, public Core::IMergeable<GlobalMenuItem> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, Label, label)
    PROPERTY(QString, Icon, icon) // a name of the icons
    PROPERTY(QString, BadgeIcon, badgeIcon)
    PROPERTY(bool, DisplayBadgeWhenCollapsed, displayBadgeWhenCollapsed, false)
    PROPERTY(QString, AccessibilityLabel, accessibilityLabel)

public:
    NavigationPage Page = NavigationPage::HomePage;
    Value Parameter;
    std::function<void(GlobalMenuItem& item)> ItemSelectedCallback;

    bool Equals(const GlobalMenuItem& other) const override; // leads to the same place
    bool Update(const GlobalMenuItem& other) override;
};

class SubNavigationItem : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, Id, id)
    PROPERTY(QString, Label, label)
    PROPERTY(QString, Content, content)
};

// Search, home, list, films, series, originals, settings: in the language of now.
List<Ref<GlobalMenuItem>> MakeGlobalMenu(
    const IAppStringService& strings, const IAccessibilityStringService& accessibilityStrings
);

} // namespace Pryx::Logic
