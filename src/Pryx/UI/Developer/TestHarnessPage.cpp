#include "TestHarnessPage.h"

#include "Pryx/UI/Common/IconPicture.h"
#include "Pryx/UI/Shell/NotificationService.h"

namespace Pryx::UI {

TestHarnessPage::TestHarnessPage(QQuickItem* parent) : PageBase(parent) {
    SetIcons(IconNames());
}

void TestHarnessPage::OnPropertyChanged(const QString& name) {
    PageBase::OnPropertyChanged(name);
    if (name == IsNotificationOpenProperty && IsNotificationOpen())
        OpenNotification();
    if (!sample_)
        return;
    sample_->SetText(NotificationText());
    const int icon = InfoOf<Logic::NotificationIcon>().Parse(NotificationIcon()).value_or(0);
    sample_->SetIcon(IconNameOf(Logic::NotificationIcon(icon)));
    sample_->SetIsOpen(IsNotificationOpen());
}

void TestHarnessPage::OpenNotification() {
    sample_ = New<Notification>();
    sample_->AutoDismissInterval = Forever;
    closed_ = sample_->Closed.Connect([this] { SetIsNotificationOpen(false); });
    Notifications()->Reset({sample_});
}

} // namespace Pryx::UI

#include "moc_TestHarnessPage.cpp"
