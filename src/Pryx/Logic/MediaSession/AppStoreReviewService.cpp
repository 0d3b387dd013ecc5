/*
 * Counts videos watched far enough and, once enough have been counted, asks the user in two
 * dialogs whether they like the application and whether they will rate it. Count, number of
 * requests, delay date and reviewed flag live in local storage, so IsCounting, HasRequestsLeft and
 * IsDue read them afresh at each call. A "no" or a store page that does not open leads to
 * ScheduleNextRequest, which starts a new pause and a new count. An opened store page ends the
 * asking for good.
 */
#include "AppStoreReviewService.h"

#include "Platform/System/Desktop.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Shell/DialogService.h"
#include "Pryx/Logic/Storage/LocalStorageService.h"
#include "Pryx/Logic/Strings/AppStrings.h"

#include <QScopeGuard>

namespace Pryx::Logic {

void AppStoreReviewService::OnVideoCompleted() {
    auto& count = needs_.Storage->CompletedVideosCount;
    // Videos seen during the pause or after a review add nothing, so the count starts from the end
    // of the pause.
    if (IsCounting())
        count.SetValue(count.Value() + 1);
}

void AppStoreReviewService::OnVideoLeft(TimeSpan position, TimeSpan duration) {
    if (WatchedEnoughVideoToCountForReviewRequests(position, duration))
        OnVideoCompleted();
}

bool AppStoreReviewService::WatchedEnoughVideoToCountForReviewRequests(TimeSpan position, TimeSpan duration)
    const {
    // The range checks come first, so a zero duration never reaches the division. With a threshold
    // of 90, leaving at 2700 of 3000 seconds gives 90 and counts, while 2640 seconds gives 88 and
    // does not.
    return position > 0s && position <= duration &&
        ToSeconds(position) * 100 / ToSeconds(duration) >=
        needs_.Configuration->VideoCompletionThresholdPercent;
}

void AppStoreReviewService::TryReviewApp() {
    Detach(AskForReviewAsync(), "Unable to ask for a review");
}

bool AppStoreReviewService::IsCounting() const {
    return needs_.Configuration->EnableReviewRequests && !needs_.Storage->HasBeenReviewed.Value() &&
        needs_.Storage->DelayReviewsUntil.Value() <= Clock::Now();
}

bool AppStoreReviewService::HasRequestsLeft() const {
    return needs_.Storage->NumberOfRequestsMade.Value() < needs_.Configuration->MaxNumberOfRequests;
}

bool AppStoreReviewService::IsDue() const {
    return IsCounting() && HasRequestsLeft() &&
        needs_.Storage->CompletedVideosCount.Value() >= needs_.Configuration->NumberOfVideosBeforeRequest &&
        !needs_.Profiles->IsInKidsMode();
}

Task<> AppStoreReviewService::AskForReviewAsync() {
    // The flag is set before the first wait, so a second call while a dialog is open ends here.
    if (isAsking_ || !IsDue())
        co_return;
    isAsking_ = true;
    // Clears the flag on every way out, an exception included. Otherwise one failed dialog would
    // block later requests.
    const QScopeGuard asked([this] { isAsking_ = false; });
    LocalStorageService& storage = *needs_.Storage;
    const IAppStringService& strings = *needs_.Strings;

    // Counted before the dialog appears, so a dismissed or failed dialog uses up a request too.
    storage.NumberOfRequestsMade.SetValue(storage.NumberOfRequestsMade.Value() + 1);
    if (!co_await AskAsync(strings.store_soft_prompt(), strings.btn_yes(), strings.btn_no())) {
        // Stored before the help dialog is shown, so the pause holds even if that dialog fails.
        ScheduleNextRequest();
        co_await AskAsync(strings.xbox_store_support_request(), strings.btn_ok());
        co_return;
    }
    const bool wantsToRate =
        co_await AskAsync(strings.store_app_rating(), strings.btn_review(), strings.btn_review_declined());
    // The store is a page in the browser, which does not tell what the user has done there.
    if (!wantsToRate || !needs_.Launcher->Open(needs_.ApplicationSettings->StoreUrl))
        co_return ScheduleNextRequest();
    storage.HasBeenReviewed.SetValue(true);
    storage.DelayReviewsUntil.SetValue(*DateTime::Parse(u"9999-12-31T23:59:59.9999999Z"));
}

// Dismissing the dialog means no.
Task<bool> AppStoreReviewService::AskAsync(QString question, QString yes, QString no) {
    // Shared with the button's command, which may outlive this coroutine's frame.
    const auto agrees = std::make_shared<bool>(false);
    const DialogButton agree{yes, New<Ui::Command>([agrees] { *agrees = true; })};
    const DialogButton decline{no, New<Ui::Command>([] {})};
    // A null text for "no", the default, leaves out the second button.
    co_await needs_.Dialogs->ShowContentDialogAsync(
        "", question, agree, no.isNull() ? std::nullopt : std::optional(decline)
    );
    co_return *agrees;
}

void AppStoreReviewService::ScheduleNextRequest() {
    // After the last request nothing is rescheduled: with a maximum of 3, the third refusal leaves
    // date and count as they are, and HasRequestsLeft keeps IsDue false.
    if (!HasRequestsLeft())
        return;
    const TimeSpan pause = needs_.Configuration->TimeToWaitBeforeAskingAgain;
    needs_.Storage->DelayReviewsUntil.SetValue(Clock::Now() + pause);
    needs_.Storage->CompletedVideosCount.SetValue(0);
}

} // namespace Pryx::Logic
