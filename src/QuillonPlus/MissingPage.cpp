/*
 * Ends the activation of a page with a fatal error that names what the user chose, then gives the
 * error's button a way on. OnActivateAsync throws, SetActivationErrorViewModelFor relabels the
 * button for that kind of failure only, and GoOnAsync runs when it is pressed.
 */
#include "MissingPage.h"

#include "Pryx/Logic/Navigation/GlobalMenu.h"
#include "Pryx/Logic/Navigation/Parameters/BrowsingParameters.h"

#include <QRegularExpression>

namespace QuillonPlus {

using namespace Pryx::Logic;

namespace {
// "AppSettingsPage": "The app settings page"
QString Describe(NavigationPage page) {
    QString name = NameOf(page);
    // The second pattern matches only the gap between a small letter and a capital, so no letter
    // is lost, and capitals in a row stay one word.
    name.remove(QRegularExpression("Page$")).replace(QRegularExpression("(?<=[a-z])(?=[A-Z])"), " ");
    return "The " + name.toLower() + " page";
}
} // namespace

Task<> MissingPageViewModel::OnActivateAsync(CancellationToken cancellation) {
    co_await ViewModelBase::OnActivateAsync(cancellation);
    const NavigationPage page = NavigationService()->GetCurrentPage().value_or(NavigationPage::MainPage);
    throw Ui::FatalActivationException(WhatWasChosen(page) + " is still being built.");
}

// As the menu calls it, where the page is in there.
QString MissingPageViewModel::WhatWasChosen(NavigationPage page) const {
    // Only page and parameter are set, as the label is what the menu's own entry supplies. A page
    // without an equal entry gets its name from Describe.
    const auto chosen = New<GlobalMenuItem>();
    chosen->Page = page;
    chosen->Parameter = Parameter();
    for (const auto& entry : MakeGlobalMenu(*StringService(), *StringServices::Current().Accessibility))
        if (entry->Equals(*chosen))
            return entry->Label();
    return Describe(page);
}

void MissingPageViewModel::SetActivationErrorViewModelFor(const Caught& failure) {
    ViewModelBase::SetActivationErrorViewModelFor(failure);
    const auto error = ActivationErrorViewModel();
    if (!error || !failure.As<Ui::FatalActivationException>())
        return;
    // GoOnAsync asks CanNavigateBack again when pressed, so both must test the same condition for
    // the label to hold true.
    error->SetPrimaryButtonContent(NavigationService()->CanNavigateBack() ? "Back" : "Begin again");
    error->SetPrimaryButtonCommand(New<Ui::Command>(this, &MissingPageViewModel::GoOnAsync));
}

Task<> MissingPageViewModel::GoOnAsync() {
    if (NavigationService()->CanNavigateBack()) {
        NavigationService()->NavigateBack();
        co_return;
    }
    co_await Try(session_->ReauthorizeAsync(), "Unable to ask again who the user is"); // it may have changed
    // No link is passed here, unlike in MainPageViewModel, so this start does not repeat the
    // page's parameter.
    co_await StartupService()->HandleAppInitializationAsync({}, PageToken());
}

} // namespace QuillonPlus

#include "moc_MissingPage.cpp"
