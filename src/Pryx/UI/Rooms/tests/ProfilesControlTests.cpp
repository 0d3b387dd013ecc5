#include "Platform/Ui/Announcer.h"
#include "Platform/UiTesting/QmlTest.h"
#include "Pryx/UI/Rooms/TandroProfilesControl.h"

using Members = Testing::QmlTest;

TEST_F(Members, AreReadAsOneSentenceAndAnnouncedWhenTheyComeAndGo) {
    const auto make = [](const QString& name) {
        const auto profile = New<Pryx::Media::Tandro::GroupProfile>();
        profile->Name = name;
        return New<Pryx::Logic::TandroProfileItemViewModel>(profile, QUrl());
    };
    const auto me = make("Robin"), noor = make("Noor"), pip = make("Pip"), nameless = make(" ");
    Imports = "import Pryx.UI.Rooms\n";
    Show("TandroProfilesControl { objectName: 'group'; width: 1000; height: 600 }");
    auto* group = qobject_cast<Pryx::UI::TandroProfilesControl*>(Find("group"));
    group->SetProfile1(nameless.Get());
    QStringList heard;
    const Connection listening =
        Ui::Announcer::Instance().Announced.Connect([&](Ui::Announcement& e) { heard += e.Text; });

    me->SetIsHost(true);
    group->SetCurrentProfile(me.Get());
    group->SetProfile4(noor.Get());
    group->SetProfile4(pip.Get());
    pip->SetDisplayName("Pippa");
    EXPECT_EQ(group->AutomationName(), "In your group: Robin, Pippa");
    group->SetProfile4(nullptr);
    EXPECT_EQ(heard.join(", "), "Noor joined, Pippa left");
}
