/*
 * Plays a subscriber against the local test service and checks that the application's picture of
 * the subscription follows the account, the line and the window. Each test starts the application,
 * waits until home is filled, and then resolves the logic services from app_. Changes are made
 * from outside, through service_, line_ or the machine's life cycle, and the effect is read from a
 * service or from the texts on screen. The socket connects on its own time, so its state is waited
 * for rather than read once.
 */
#include "ApplicationTest.h"
#include "Pryx/Logic/Account/QuendaSocketService.h"
#include "Pryx/Logic/Account/QuillonIdentityService.h"
#include "Pryx/Logic/Commerce/QuendaSubscriptionService.h"
#include "Pryx/Logic/Navigation/NavigationService.h"
#include "Pryx/Logic/Shell/IStartupService.h"

using namespace Pryx::Logic;
using Subscribers = ApplicationTest;

TEST_F(Subscribers, TheNextAccountDoesNotInheritTheSubscription) {
    Start();
    ASSERT_TRUE(Shows("New this month")) << WhatIsSeen();
    auto& services = app_->Services();
    // The init-capture resolves the socket service once and keeps it for the whole wait.
    EXPECT_TRUE(Testing::Driver::WaitUntil([socket = services.Resolve<IQuendaSocketService>()] {
        return socket->CurrentConnectionState() == Kest::Sdk::Socket::SocketConnectionState::Connected;
    }));
    const auto subscriptions = services.Resolve<IQuendaSubscriptionService>();
    EXPECT_TRUE(RunToEnd(subscriptions->GetActiveBaseSubscriptionAsync({})));
    EXPECT_EQ(RunToEnd(subscriptions->GetEntitledOrPausedBaseSubscriptionsAsync({})).size(), 1);

    // Changed before the logout, so that everything asked of the service from then on meets the
    // new setting.
    service_->Options.SignsNewDevicesIn = false;
    RunToEnd(services.Resolve<IStartupService>()->TryLogoutAsync());
    RunToEnd(
        services.Resolve<IQuillonIdentityService>()->LoginAsync("sam@quillon.example", "quiet-meadow-9", {})
    );
    // Asked of the same object that answered for the first account, so an answer it kept across
    // the logout would fail here.
    EXPECT_FALSE(RunToEnd(subscriptions->IsSubscriberAsync({})));
    EXPECT_FALSE(RunToEnd(subscriptions->GetActiveBaseSubscriptionAsync({})));
}

TEST_F(Subscribers, HearOfEventsAgainOnceTheLineOrTheWindowIsBack) {
    Start();
    ASSERT_TRUE(Shows("New this month")) << WhatIsSeen();
    const auto socket = app_->Services().Resolve<IQuendaSocketService>();
    const auto isConnected = [&] {
        return socket->CurrentConnectionState() == Kest::Sdk::Socket::SocketConnectionState::Connected;
    };
    // Either interruption has to revive the socket by itself. The first takes the line away and
    // returns it, raising Changed after both changes; the second only hides and shows the window.
    const std::function<void()> interruptions[]{
        [this] {
            SetOnline(false);
            line_->Changed.Raise();
            SetOnline(true);
            line_->Changed.Raise();
        },
        [] {
            System::Machine::Current().LifeCycle->SetHidden(true);
            System::Machine::Current().LifeCycle->SetHidden(false);
        }
    };
    // The wait at the head of the second pass judges the first interruption, and the wait after
    // the loop judges the second.
    for (const auto& pass : interruptions) {
        EXPECT_TRUE(Testing::Driver::WaitUntil(isConnected));
        // Without the stop the socket could still be connected from before, and the next wait
        // would prove nothing.
        socket->Stop(); // as after minutes without a line
        pass();
    }
    EXPECT_TRUE(Testing::Driver::WaitUntil(isConnected));
}

TEST_F(Subscribers, ReadOfTheSubscriptionsThatTheyStillHave) {
    using LocalService::Standing;
    // The text depends on which of the two subscriptions is still good. With the second on hold
    // the page names one address, with the first on hold the other, and a paused one still counts
    // beside an active one.
    const struct {
        Standing First;
        Standing Second;
        QString Told;
    } cases[]{
        {Standing::Active, Standing::Paused, "Your subscriptions"},
        {Standing::Active, Standing::OnHold, "Manage your subscription at quillonplus.com."},
        {Standing::OnHold, Standing::Active, "Manage your subscription at lumraplus.com."},
    };
    Start();
    ASSERT_TRUE(Shows("New this month")) << WhatIsSeen();
    const auto navigation = app_->Services().Resolve<INavigationService>();
    for (const auto& each : cases) {
        service_->State.Accounts[0]->Standing = each.First;
        service_->State.Accounts[0]->SecondStanding = each.Second;
        navigation->NavigateToPage(NavigationPage::AccountPage);
        EXPECT_TRUE(Shows(each.Told)) << WhatIsSeen();
        // Leaving the page lets the next row open it anew, after its standings have been set.
        navigation->NavigateBack();
    }
}
