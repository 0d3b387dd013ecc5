#include "Pryx/Testing/ShellTest.h"

using namespace Testing;
using Pryx::UI::Notification;

namespace {
class Notifications : public ShellTest {
protected:
    void SetUp() override {
        ShellTest::SetUp();
        Show(R"(
            Item {
                Pressable {
                    property int clicks: 0
                    objectName: "Below"
                    anchors.fill: parent
                    onClicked: ++clicks
                }
                Pressable { objectName: "Beside"; width: 9; height: 9 }
                NotificationLayer { anchors.fill: parent }
            }
        )");
    }

    Ref<INotification> Open(NotificationType type, const QString& message = {}) {
        const auto notification = services_.Notifications->OpenNotification(type, message);
        notification->Opened.Connect(services_.Log.Get(), [this, type] {
            events_ += NameOf(type) + " opened";
        });
        notification->Closed.Connect(services_.Log.Get(), [this, type] {
            events_ += NameOf(type) + " closed";
        });
        return notification;
    }
    bool HasHappened(const QString& event) const {
        return Driver::WaitUntil([&] { return events_.contains(event); });
    }

    QStringList events_;
};

const QQuickItem* FindNote(const QQuickItem* item) {
    if (item->property("presence").isValid())
        return item;
    for (const QQuickItem* child : item->childItems())
        if (const QQuickItem* note = FindNote(child))
            return note;
    return nullptr;
}

double VisibilityOfNotes(const QQuickItem* item) {
    double visibility = item->property("presence").toDouble() * item->opacity();
    for (const QQuickItem* child : item->childItems())
        visibility += VisibilityOfNotes(child);
    return visibility;
}
} // namespace

TEST_F(Notifications, TwoAtOnceStandSideBySideAndEndByThemselves) {
    const auto offline = Open(NotificationType::Offline);
    const auto email = Open(NotificationType::EmailChanged);
    email.As<Notification>()->AutoDismissInterval = 50ms;
    EXPECT_EQ(services_.Notifications->Main->Count(), 2);
    EXPECT_TRUE(HasHappened("EmailChanged closed"));
    EXPECT_EQ(events_, QStringList({"Offline opened", "EmailChanged opened", "EmailChanged closed"}));
    EXPECT_EQ(services_.Notifications->Main->Count(), 1);
    EXPECT_TRUE(offline->IsOpen());
    EXPECT_EQ(VisibilityOfNotes(Window().contentItem()), 1);
    services_.Notifications->CloseNotification(offline);
    EXPECT_TRUE(HasHappened("Offline closed"));
    EXPECT_EQ(services_.Notifications->Main->Count(), 0);
}

TEST_F(Notifications, AClickClosesOneAndNothingBeneath) {
    Open(NotificationType::Offline);
    EXPECT_TRUE(HasHappened("Offline opened"));
    Ui::FocusManager::Instance().TryFocus(Find("Beside"));
    user_.Click(FindNote(Window().contentItem()));
    EXPECT_TRUE(HasHappened("Offline closed"));
    EXPECT_EQ(Find("Below")->property("clicks"), 0);
    EXPECT_EQ(Ui::FocusManager::Instance().GetFocusedElement(), Find("Beside"));
}

// The note must neither open after it has closed nor start its time.
TEST_F(Notifications, ClosedWhileItOpensNothingFollows) {
    const auto notification = Open(NotificationType::EmailChanged);
    notification.As<Notification>()->AutoDismissInterval = 10ms;
    Driver::Wait(60ms); // the opening takes longer
    services_.Notifications->CloseNotification(notification);
    EXPECT_TRUE(HasHappened("EmailChanged closed"));
    Driver::Wait(500ms);
    EXPECT_EQ(events_, QStringList("EmailChanged closed"));
}

TEST_F(Notifications, WithTheirViewAllOfThemEnd) {
    const auto notification = Open(NotificationType::Offline);
    QmlTest::TearDown();
    EXPECT_EQ(events_, QStringList("Offline closed"));
    EXPECT_FALSE(notification->IsOpen());
    const auto unseen = Open(NotificationType::EmailChanged); // no view at all
    services_.Notifications->CloseNotification(unseen);
    EXPECT_EQ(services_.Notifications->Main->Count(), 0);
}

TEST_F(Notifications, EachKindHasATextAndItsPlace) {
    for (const EnumInfo::Entry& kind : InfoOf<NotificationType>().Entries()) {
        const auto type = NotificationType(kind.Value);
        const auto notification = Open(type, "Enjoy the film").As<Notification>();
        EXPECT_FALSE(notification->Text().isEmpty()) << kind.Name.toStdString();
        EXPECT_EQ(notification->Text() == "Enjoy the film", type == NotificationType::PurchaseSuccess);
        EXPECT_EQ(notification->AutoDismissInterval == Forever, type == NotificationType::Offline);
    }
    EXPECT_EQ(services_.Notifications->BottomCenter->Count(), 2);
}
