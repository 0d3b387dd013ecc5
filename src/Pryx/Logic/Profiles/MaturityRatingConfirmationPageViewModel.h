/*
 * Declares the reminder of the current maturity rating. Accepting it takes two steps: GotItCommand
 * starts the fade by setting IsExiting, and the view's ViewExitCompleteCommand then closes the
 * modal. BackCommand does not simply go back but leads to the page that changes the rating.
 */
#pragma once
// MaturityRatingConfirmationPageViewModel: tells which rating the active profile has now.

#include "ProfilePageViewModelBase.h"

namespace Pryx::Logic {

class MaturityRatingConfirmationPageViewModel : public Pryx::Logic::ProfilePageViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, YourMaturityRatingText, yourMaturityRatingText)
    PROPERTY(bool, HideBackButton, hideBackButton, false)
    PROPERTY(bool, IsExiting, isExiting, false) // the view fades out, and then says so
    COMMAND(GotItCommand, gotItCommand, &MaturityRatingConfirmationPageViewModel::Leave)
    COMMAND(
        ViewExitCompleteCommand,
        viewExitCompleteCommand,
        &MaturityRatingConfirmationPageViewModel::DismissModal
    )
    COMMAND(BackCommand, backCommand, &MaturityRatingConfirmationPageViewModel::ChangeRating)

public:
    explicit MaturityRatingConfirmationPageViewModel(const Ref<ProfilePageServices>& services);

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override {
        return LoadPageAsync([=, this] { return LoadAsync(cancellation); }, {.MarksCancelledLoad = true});
    }

private:
    Task<> LoadAsync(CancellationToken cancellation);
    // Does not close anything itself. The modal stays open until the view runs
    // ViewExitCompleteCommand, which reaches DismissModal.
    void Leave() { SetIsExiting(true); }
    void DismissModal();
    void ChangeRating();
};

} // namespace Pryx::Logic
