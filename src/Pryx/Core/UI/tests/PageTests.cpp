#include "ScriptedPage.h"

using namespace Pryx::Core::UI;
using namespace Testing;

using LifeOfAPage = ScriptedStage;

TEST_F(LifeOfAPage, BeginsWithAViewModelThatHasItsServices) {
    auto* frame = static_cast<Ui::Frame*>(Show("Frame {}"));
    frame->Navigate<ScriptedPage>("7");
    EXPECT_EQ(TakeLog(), QStringList("activate 7"));
    EXPECT_TRUE(frame->Content()->IsReady());
}

TEST_F(LifeOfAPage, RefreshesOnlyWhileItIsActivated) {
    const auto page = New<ScriptedViewModel>(script_);
    Completion<> answer;
    script_->Refresh = [&] { return answer.Task(); };
    RunToEnd(page->InitializeAsync("7"));
    Clock::Advance(1min);
    Clock::Advance(5min); // the next one waits for the end of this one
    EXPECT_EQ(TakeLog(), QStringList({"activate 7", "refresh"}));

    const AlertLog alerts;
    std::exchange(answer, {}).Fail(TimeoutFailure());
    EXPECT_EQ(alerts.Lines.size(), 1);
    Clock::Advance(1min);
    EXPECT_EQ(TakeLog(), QStringList("refresh"));

    RunToEnd(page->UninitializeAsync()); // while it refreshes
    answer.Set();
    Clock::Advance(1h);
    EXPECT_EQ(TakeLog(), QStringList({"deactivate", "end"}));
}

TEST_F(LifeOfAPage, RefreshesWhenAllowed) {
    const auto page = New<ScriptedViewModel>(script_);
    page->SetIsRefreshEnabled(false);
    RunToEnd(page->InitializeAsync());
    TakeLog();
    Clock::Advance(1h);
    EXPECT_EQ(TakeLog(), QStringList());
    page->SetIsRefreshEnabled(true);
    Clock::Advance(1min);
    EXPECT_EQ(TakeLog(), QStringList("refresh"));
}

TEST_F(LifeOfAPage, SuspendsAsItsKindDemands) {
    for (const bool deactivates : {true, false}) {
        const auto page = New<ScriptedViewModel>(script_, deactivates);
        RunToEnd(page->InitializeAsync("7"));
        TakeLog();
        RunToEnd(page->SuspendAsync());
        RunToEnd(page->ResumeAsync());
        const QStringList expected = deactivates
            ? QStringList{"deactivate", "suspend", "activate 7", "resume"}
            : QStringList{"suspend", "resume"};
        EXPECT_EQ(TakeLog(), expected);
    }
}

TEST_F(LifeOfAPage, CommandsFollowItsState) {
    const auto page = New<ScriptedViewModel>(script_);
    const auto enabled = [&] {
        QString letters;
        letters += page->RefreshCommand()->CanExecute() ? 'r' : '-';
        letters += page->RetryCommand()->CanExecute() ? 'R' : '-';
        return letters += page->CancelCommand()->CanExecute() ? 'C' : '-';
    };
    EXPECT_EQ(enabled(), "---");
    script_->Load = [](CancellationToken) -> Task<> {
        throw Ui::ActivationException("No connection.");
        co_return;
    };
    RunToEnd(page->InitializeAsync("7"));
    EXPECT_EQ(enabled(), "-RC");
    script_->Load = {};
    page->RetryCommand()->Execute();
    EXPECT_EQ(page->ActivationState(), Ui::Activation::Activated);
    EXPECT_EQ(enabled(), "r--");
    RunToEnd(page->UpdateAsync("8"));
    EXPECT_EQ(TakeLog(), QStringList({"activate 7", "activate 7", "update 8"}));
}
