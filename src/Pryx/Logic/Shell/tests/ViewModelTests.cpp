/*
 * Drives a small page derived from ViewModelBase through its life and checks what the base class
 * makes of it: error messages and their buttons, progress, tracking reports and log entries. A
 * test puts an exception into Failure or a pending completion into Loading before it initializes
 * the page, and OnActivateAsync acts on them. What the page then does shows in its activation
 * state and in the calls and events gathered by FakeServices. Rows of tiles reach the page as
 * messages that carry its PageViewId, which changes when the page is resumed.
 */
#include "Platform/Testing/Testing.h"
#include "Pryx/Core/Logger.h"
#include "Pryx/Logic/Diagnostics/Exceptions.h"
#include "Pryx/Logic/Navigation/Parameters/AccountParameters.h"
#include "Pryx/Logic/Navigation/Parameters/SignInParameters.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/StringServices.h"
#include "Pryx/Logic/Tracking/TrackingKeys.h"
#include "Pryx/Media/Tandro/TandroExceptions.h"
#include "Pryx/Testing/FakeServices.h"

using namespace Testing;
using Pryx::Media::Tandro::GroupStateError;
using Pryx::Media::Tandro::GroupStateErrorCode;
using Pryx::Media::Tandro::GroupStateException;
using Ui::ActivationException;
using Ui::FatalActivationException;

namespace {
// Fails with what the test has put in; succeeds the next time.
class Page : public Pryx::Logic::ViewModelBase {
public:
    using ViewModelBase::CreateContainerTrackingVars;
    using ViewModelBase::StayDuringAsync;
    using ViewModelBase::TrackBackgroundPlaybackStarted;
    using ViewModelBase::TryLogoutAllDevicesAsync;
    using ViewModelBase::ViewModelBase;
    using ViewModelBase::WithProgressAsync;

    // Has to be set before the activation that is meant to fail; it is used up by that one.
    std::exception_ptr Failure;
    std::optional<Completion<>> Loading; // until then

    // Event names are compared by the part after the colon, so this one appears in the tests as
    // "Loaded".
    QString PageLoadEventName() const override { return "page:Loaded"; }
    QString ContainerViewEventName() const override { return "page:Seen"; }
    QString BackgroundPlaybackStartedEventName() const override { return "page:Playing"; }
    QString PageId() const override { return "settings"; }

protected:
    Task<> OnActivateAsync(CancellationToken) override {
        if (Loading)
            co_await Loading->Task();
        // Comes after the wait, since reports of seen rows are held back until the load has been
        // tracked.
        TrackPageLoad(Clock::Now(), 0s);
        // Emptied before it is thrown, so a retry on the same page succeeds unless the test puts
        // in another failure.
        if (Failure)
            std::rethrow_exception(std::exchange(Failure, nullptr));
        co_return;
    }
};

template <class F>
std::exception_ptr Thrown(F failure) {
    return std::make_exception_ptr(std::move(failure));
}

Caught GroupFailure(GroupStateErrorCode code) {
    const auto error = New<GroupStateError>();
    error->Code = code;
    return Caught(Thrown(GroupStateException(error)));
}

struct LogLines : Object, Pryx::Core::ILogSink {
    std::vector<Pryx::Core::LogEntry> Entries;

    int MaxLogEntries() const override { return -1; }
    void SetMaxLogEntries(int) override {}
    void ProcessLogEntry(const Pryx::Core::LogEntry& entry) override { Entries.push_back(entry); }
    void ProcessReportProperty(const Pryx::Core::ReportProperty&) override {}
    void Clear() override {}
};

// Makes a row of exactly the given number of tiles, whatever the constructor has put in. Positions
// are not set here, because the page is expected to number the tiles when it reports them.
Ref<VirtualTileContainer> Row(int tiles) {
    const auto row = New<VirtualTileContainer>("row", "Row", 4, TileContainerType::Collection);
    row->Elements.Clear();
    for (int i = 0; i < tiles; ++i)
        row->Elements.Add(New<TileElement>(TileElementType::PlayButton, QString("tile%1").arg(i)));
    return row;
}
} // namespace

// Each failure says what it is and leads somewhere: heading, text, buttons, and what the first button does.
TEST(ViewModelTest, EveryActivationFailureHasAWayOn) {
    struct Case {
        std::exception_ptr Failure;
        QString Texts; // title|message|first button|second button
        QString Leads;
    };
    // An empty part means an empty text: "|Broken.|Try again|" has no title and no second button.
    // The words "offline" and "ended" stand for texts that come from the string service and are
    // filled in by the loop.
    const Case cases[]{
        {Thrown(ActivationException("Broken.")), "|Broken.|Try again|", "retries"},
        {Thrown(FatalActivationException("Broken.")), "|Broken.||", ""},
        {Thrown(NoInternetConnectionActivationException()), "offline|Try again|", "retries"},
        {Thrown(NoInternetConnectionActivationException("", true)), "offline|OK|", "Replace by HomePage"},
        {Thrown(NotEntitledActivationException("No.")),
         "|No.|OK|",
         "Replace by NotEntitledPage, Clear history"},
        {Thrown(MediaActivationException("No film.")), "|No film.|OK|", "Replace by HomePage"},
        {Thrown(ContentNotFoundActivationException("Gone.")), "|Gone.|OK|", "Replace by HomePage"},
        {Thrown(AccountGrantInvalidActivationException("Old.")), "|Old.|Log out|", "Log out and begin anew"},
        {Thrown(ActiveProfileNotFoundActivationException("Who?")),
         "|Who?|OK|",
         "Navigate ProfileSelectionPage, Clear history"},
        {Thrown(StreamConcurrencyActivationException("Too many.", "Busy")),
         "Busy|Too many.|OK|",
         "Replace by HomePage"},
        {Thrown(ClientUpgradeRequiredActivationException("Too old.", "Update")),
         "Update|Too old.|Update|Cancel",
         "Store, Exit"},
        {Thrown(PconRestrictedActivationException("Not for you", "Rated.", "Go home")),
         "Not for you|Rated.|Go home|",
         "Navigate HomePage, Clear history"},
        {Thrown(GroupStateActivationException("Lost.", GroupFailure(GroupStateErrorCode::ProfileNotInGroup))),
         "|Lost.|OK|",
         "Replace by HomePage"},
        {Thrown(GroupStateActivationException("Lost.", GroupFailure(GroupStateErrorCode::GroupDoesNotExist))),
         "ended",
         "Replace by HomePage"},
    };
    const IAppStringService& strings = *StringServices::Current().App;
    for (const Case& each : cases) {
        // New services for each case, so Calls holds only what this failure and its button have
        // caused.
        const FakeServices services;
        const auto page = New<Page>(services.Page);
        page->Failure = each.Failure;
        RunToEnd(page->InitializeAsync());
        ASSERT_EQ(page->ActivationState(), Ui::Activation::Failed);
        const auto error = page->ActivationErrorViewModel();
        ASSERT_TRUE(error) << each.Texts.toStdString();
        QString expected = each.Texts;
        // Brings in two parts at once, heading and text, so "offline|OK|" grows to the four parts
        // that the joined texts have.
        expected.replace("offline", strings.no_internet_connection() + '|' + strings.network_error_message());
        if (expected == "ended")
            expected = strings.tandro_group_ended_header() + '|' + strings.tandro_group_ended_body() + '|' +
                strings.tandro_ok_cta() + '|';
        const QStringList texts{
            error->Title(), error->Message(), error->PrimaryButtonContent(), error->SecondaryButtonContent()
        };
        EXPECT_EQ(texts.join('|'), expected);
        // Only a failure that expects no way on may lack a command for its first button.
        if (!error->PrimaryButtonCommand()) {
            EXPECT_EQ(each.Leads, "");
            continue;
        }
        error->PrimaryButtonCommand()->Execute();
        // A retry makes no call on the services. It shows in the state instead: the failure was
        // used up, so the second activation succeeds.
        EXPECT_EQ(
            page->ActivationState() == Ui::Activation::Activated ? "retries" : services.Calls(), each.Leads
        ) << expected.toStdString();
    }
}

TEST(ViewModelTest, AnUnknownFailureNeverShowsTheTextOfTheLastOne) {
    const AlertLog alerts;
    const FakeServices services;
    const auto page = New<Page>(services.Page);
    page->Failure = Thrown(ActivationException("The old one."));
    RunToEnd(page->InitializeAsync());
    // Put in after the first failure has used itself up, so the retry fails in a different way.
    page->Failure = Thrown(InvalidOperation());
    page->RetryCommand()->Execute();
    EXPECT_EQ(page->ActivationState(), Ui::Activation::Failed);
    // The message of the first failure must be gone, although nothing takes its place; the unknown
    // failure shows as one alert instead.
    EXPECT_FALSE(page->ActivationErrorViewModel());
    EXPECT_EQ(alerts.Lines.size(), 1);
}

TEST(ViewModelTest, AnEndedSessionLogsOutWithoutAMessage) {
    const FakeServices services;
    const auto page = New<Page>(services.Page);
    page->Failure = Thrown(ExpiredAuthenticationActivationException());
    RunToEnd(page->InitializeAsync());
    EXPECT_FALSE(page->ActivationErrorViewModel());
    // Happens during the activation itself, without any button being pressed.
    EXPECT_EQ(services.Calls(), "Log out and begin anew");
}

// The room of a co-viewing group that has ended must not come back when leaving its page.
TEST(ViewModelTest, AnEndedGroupLeadsPastItsRoom) {
    const FakeServices services;
    // The history, with the room below the video page. Going back by one page would land in the
    // room.
    services.Navigation->Pages = {
        NavigationPage::SearchPage, NavigationPage::TandroRoomPage, NavigationPage::VideoPage
    };
    const auto page = New<Page>(services.Page);
    page->Failure = Thrown(GroupStateActivationException("Lost."));
    RunToEnd(page->InitializeAsync());
    page->ActivationErrorViewModel()->PrimaryButtonCommand()->Execute();
    // The video page and the room are both gone, and the page before them is what remains.
    EXPECT_EQ(services.Navigation->Pages, std::vector{NavigationPage::SearchPage});
}

TEST(ViewModelTest, LoggingOutEverywhereTellsWhatWentWrong) {
    const FakeServices services;
    const auto page = New<Page>(services.Page);
    RunToEnd(page->TryLogoutAllDevicesAsync("a@b.c", "secret", LogoutAllDevicesReason::EmailChanged));
    EXPECT_EQ(services.Calls(), "Log out everywhere, Replace by LogoutAllDevicesPage, Clear history");
    EXPECT_EQ(
        services.Navigation->LastParameter.To<LogoutAllDevicesNavigation>()->Reason,
        LogoutAllDevicesReason::EmailChanged
    );
    // The first call has succeeded, so the log shows the page it leads to. With a failure the user
    // is told and no page is opened.
    services.Application->Failure = Thrown(InvalidOperation());
    RunToEnd(page->TryLogoutAllDevicesAsync("a@b.c", "secret", {}));
    EXPECT_EQ(services.Calls(), "Log out everywhere, Tell about InvalidOperation");
    services.Application->Failure = Thrown(Cancelled());
    // A cancellation is not told to the user but passed on to the caller.
    EXPECT_TRUE(Throws<Cancelled>(page->TryLogoutAllDevicesAsync("a@b.c", "secret", {})));
}

TEST(ViewModelTest, OfSeveralWorksTheLastEndsTheDotsAndFreesTheWayBack) {
    const FakeServices services;
    const auto page = New<Page>(services.Page);
    const Completion<int> outer, inner;
    // Each work is wrapped twice, once for the dots and once for the way back, and its result
    // passes through both.
    const auto work = page->WithProgressAsync(page->StayDuringAsync(outer.Task()));
    const auto other = page->WithProgressAsync(page->StayDuringAsync(inner.Task()));
    inner.Cancel();
    EXPECT_TRUE(Throws<Cancelled>(other));
    // One of two works has ended, by cancellation, and the outer one still runs. The dots must
    // stay and the way back stay closed until the count of running works is down to none.
    EXPECT_TRUE(page->IsProgressIndicationEnabled() && !page->CanNavigateBack());
    outer.Set(7);
    EXPECT_EQ(RunToEnd(work), 7);
    EXPECT_TRUE(!page->IsProgressIndicationEnabled() && page->CanNavigateBack());
}

// ---- Reports

TEST(ViewModelTest, WhatIsSeenBeforeThePageHasLoadedIsReportedAfterIt) {
    const FakeServices services;
    const auto page = New<Page>(services.Page);
    const auto first = Row(3);
    const auto other = Row(2);
    const auto see = [&](const Ref<VirtualTileContainer>& row) {
        services.Messenger->Send(ContainerViewMessage(page->PageViewId(), row));
    };
    // Must be set before the page is initialized; otherwise the activation would run through and
    // there would be no time before loading to test.
    page->Loading.emplace();
    const Task<> opened = page->InitializeAsync();
    see(first);
    see(other);
    page->TrackBackgroundPlaybackStarted(New<BackgroundVideoMetadata>());
    // The same row for the second time. It must not add a third "Seen" to the list below.
    see(first);
    services.Messenger->Send(ContainerViewMessage(QUuid::createUuid(), Row(1))); // of another page
    // Nothing may be reported yet, as the page is still waiting in its activation.
    EXPECT_EQ(services.Tracking->Names(), QStringList());
    page->Loading->Set();
    RunToEnd(opened);
    // The load comes first, then what was held back: one report for each of the two rows and the
    // playback.
    EXPECT_EQ(services.Tracking->Names(), QStringList({"Loaded", "Seen", "Seen", "Playing"}));
    const Values& seen = services.Tracking->Events[1].Variables;
    // The first row has three tiles, so its last visible index is 2.
    EXPECT_EQ(seen.At(TrackingKeys::LastVisibleIndex).As<int>(), 2);
    EXPECT_EQ(seen.At(TrackingKeys::PageId).ToText(), "settings");
    // Row gave the tiles no position, so this number was set on the way to the report.
    EXPECT_EQ(first->Elements[2]->PositionIndex, 2);
    EXPECT_TRUE(page->CreateContainerTrackingVars(first).Find(TrackingKeys::Container));
}

TEST(ViewModelTest, AResumedPageIsANewOneWhoseRowsAreSeenAgain) {
    const FakeServices services;
    const auto page = New<Page>(services.Page);
    RunToEnd(page->InitializeAsync());
    // Kept because resuming gives the page a new id, and rows are matched by it.
    const QUuid before = page->PageViewId();
    const auto row = Row(2);
    services.Messenger->Send(ContainerViewMessage(before, row));
    // Sent twice under the same id, but counted as one view.
    services.Messenger->Send(ContainerViewMessage(before, row));
    RunToEnd(page->SuspendAsync());
    RunToEnd(page->ResumeAsync());
    EXPECT_NE(page->PageViewId(), before);
    // The row is unchanged, yet it is reported again because it now belongs to a new page view.
    services.Messenger->Send(ContainerViewMessage(page->PageViewId(), row));
    EXPECT_EQ(services.Tracking->Names(), QStringList({"Loaded", "Seen", "Loaded", "Seen"}));
    RunToEnd(page->UninitializeAsync());
    services.Messenger->Send(ContainerViewMessage(page->PageViewId(), Row(1)));
    // After the page has been uninitialized, even a message with its current id adds nothing to
    // the four events.
    EXPECT_EQ(services.Tracking->Names().size(), 4);
}

TEST(ViewModelTest, TheSameTilesAreOneViewInWhateverOrder) {
    const QUuid page = QUuid::createUuid();
    const auto row = Row(3);
    // Takes its id from the tiles as they are now. Later changes to the row leave it alone, which
    // is why it can be compared with messages made afterwards.
    const ContainerViewMessage all(page, row);
    std::swap(row->Elements[0], row->Elements[2]);
    EXPECT_EQ(ContainerViewMessage(page, row).Id(), all.Id());
    row->Elements.RemoveAt(0);
    EXPECT_NE(ContainerViewMessage(page, row).Id(), all.Id());
    const ContainerViewMessage empty(page, Row(0));
    // With no tiles there is no first or last index, and -1 says so; 0 would point to a tile.
    EXPECT_EQ(empty.FirstVisibleIndex, -1);
    EXPECT_EQ(empty.LastVisibleIndex, -1);
}

TEST(ViewModelTest, TheLogLeavesOutTheQueryOfALink) {
    const auto sink = New<LogLines>();
    const auto logger = Pryx::Core::Logger::Current();
    logger->AddSink(sink);
    const FakeServices services;
    RunToEnd(New<Page>(services.Page)->InitializeAsync(QUrl("x-callback-url:/debug?key=hunter2")));
    // The logger is shared, so the sink is taken out before any check. A failed ASSERT leaves the
    // test at once and would otherwise leave the sink behind.
    logger->RemoveSink(sink);
    // Without this an empty log would pass, as the loop below would have nothing to compare.
    ASSERT_FALSE(sink->Entries.empty());
    // Holds for each entry, not just the first: everything from the question mark on is cut off.
    for (const auto& entry : sink->Entries)
        EXPECT_EQ(entry.ExtraData.ToDict()->At("parameter").ToText(), "x-callback-url:/debug");
}

// The log is shown on the developer page and sent with reports.
TEST(ViewModelTest, TheLogTellsEachStepOfAPageButNoSecret) {
    const auto sink = New<LogLines>();
    const auto logger = Pryx::Core::Logger::Current();
    // Added before the page exists, so that no step is lost.
    logger->AddSink(sink);
    const FakeServices services;
    const auto page = New<Page>(services.Page);
    const auto parameter = New<PpuAssertionNavigation>();
    parameter->CurrentPassword = "hunter2";
    RunToEnd(page->InitializeAsync(parameter));
    RunToEnd(page->UpdateAsync(parameter));
    page->RefreshCommand()->Execute();
    RunToEnd(page->SuspendAsync());
    RunToEnd(page->ResumeAsync());
    RunToEnd(page->UninitializeAsync());
    logger->RemoveSink(sink);
    QStringList steps;
    for (const auto& entry : sink->Entries) {
        // The step is the last word of the message; what stands before it is not compared.
        steps += entry.Message.section(' ', -1);
        EXPECT_FALSE(entry.ExtraData.ToText().contains("hunter2"));
        // The mask shows that the parameter was logged and its secret hidden, not that the
        // parameter was simply left out.
        EXPECT_TRUE(entry.ExtraData.ToText().contains("***"));
    }
    // The order is part of the check. Refreshing and resuming log their own word and no second
    // "activated", and uninitializing first logs "deactivated".
    EXPECT_EQ(
        steps,
        QStringList(
            {"initialized",
             "activated",
             "updated",
             "refreshed",
             "suspended",
             "resumed",
             "deactivated",
             "uninitialized"}
        )
    );
}
