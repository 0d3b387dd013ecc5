#pragma once
// GalleryPage: every control in every state on one page, for developers and designers. `./pictures` takes its
// pictures.

#include "Notification.h"
#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Common/ActivationErrorViewModel.h"
#include "Pryx/Logic/Common/GlobalMenu.h"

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
    PAGE(Pryx.UI.Shell, GalleryPage)
    VIEW_MODEL(Pryx::UI::GalleryViewModel)
};

} // namespace Pryx::UI
