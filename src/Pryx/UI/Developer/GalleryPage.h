#pragma once
// GalleryPage: every control in every state on one page, for developers and designers. `./pictures` takes its
// pictures.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Navigation/GlobalMenu.h"
#include "Pryx/Logic/Shell/ActivationErrorViewModel.h"
#include "Pryx/UI/Shell/Notification.h"

namespace Pryx::UI {

class GalleryViewModel : public Ui::PageViewModel {
    Q_OBJECT
    QML_ANONYMOUS
    LIST(Pryx::Logic::MessageViewModel, Messages, messages) // one of each layout
    LIST(Pryx::UI::Notification, Notifications, notifications)
    LIST(Pryx::Logic::GlobalMenuItem, MenuItems, menuItems)
    PROPERTY(QStringList, Icons, icons)

protected:
    void OnInitialize() override;
};

class GalleryPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Developer, GalleryPage)
    VIEW_MODEL(Pryx::UI::GalleryViewModel)
};

} // namespace Pryx::UI
