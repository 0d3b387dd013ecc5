#include "DeveloperTools.h"

#include "Pryx/Core/Logger.h"
#include "Pryx/Core/UI/ViewModelBase.h"
#include "Pryx/Logic/Diagnostics/Diagnostics.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/SdkErrorsStrings.h"

namespace Pryx::Logic {

DeveloperTools::DeveloperTools(Needs needs) : needs_(std::move(needs)) {
    if (needs_.Sso && needs_.SsoConfiguration->IsAuthenticationRequired)
        SetSsoEmail(needs_.Sso->GetStoredUserName());
    SetShowSkin(needs_.Settings->ShowSkin);
    SetShowFontFamily(needs_.Settings->ShowFontFamily);
}

Task<bool> DeveloperTools::CheckForDebugModeAsync(QUrl link, CancellationToken cancellation) {
    const std::optional<QString> key = Core::FindDebugKey(link);
    if (!key)
        co_return false;
    if (co_await needs_.DebugMode->TryEnableDebugModeAsync(*key, cancellation))
        TryOpenDebugPanel();
    else
        needs_.Modals->CloseAllViews(ModalContainer::DebugContainer); // a prompt may stand above the panel
    co_return true;
}

// ---- The panel

void DeveloperTools::ToggleDebugPanel() {
    if (IsPanelAllowed() && !needs_.Modals->CloseCurrentView(ModalContainer::DebugContainer))
        TryOpenDebugPanel();
}

void DeveloperTools::ToggleDebugAlignmentImage() {
    if (needs_.DebugMode->IsEnabled())
        SetIsDebugAlignmentImageVisible(!IsDebugAlignmentImageVisible());
}

void DeveloperTools::TryOpenDebugPanel() {
    if (!IsPanelAllowed())
        return;
    const auto open = needs_.Modals->GetAllViews(ModalContainer::DebugContainer);
    if (open.empty())
        Detach(
            needs_.Modals->OpenViewAsync(ModalContainer::DebugContainer, ModalView::DebugPage),
            "Unable to open the debug panel"
        );
    else if (const auto panel = open[0].As<Core::UI::ViewModelBase>()) // dialogs stand above it
        Detach(panel->UpdateAsync(panel->Parameter()), "Unable to update the debug panel");
}

// ---- Failures

Task<> DeveloperTools::HandleAsync(Caught failure) {
    const bool isForDevelopers = IsPanelAllowed() && needs_.ErrorHandling->IsDebugPanelEnabled;
    if (!isForDevelopers && !needs_.ErrorHandling->IsGlobalErrorHandlerEnabled)
        co_return;
    Core::Logger::Current()->Log(failure.Text(), LogCategories::UnhandledException, Core::LogLevel::Error);
    if (std::exchange(isTelling_, true)) // one dialog at a time
        co_return;
    const auto told = co_await Settle(isForDevelopers ? AskWhetherToGoOnAsync() : TellUserAsync(failure));
    isTelling_ = false;
    if (told.Failure)
        told.Failure.Throw();
}

Task<> DeveloperTools::TellUserAsync(Caught failure) {
    const auto nothing = New<Ui::Command>([] {});
    if (needs_.ErrorHandling->IsUserPromptEnabled)
        co_await needs_.Dialogs->ShowContentDialogAsync(
            "", needs_.SdkErrors->unexpectederrorexception(), {needs_.Strings->btn_ok(), nothing}
        );
    if (needs_.ErrorHandling->IsExitAppOnUnhandledErrorEnabled || failure.IsFatal())
        co_await needs_.Exit->ExitAppAsync();
}

Task<> DeveloperTools::AskWhetherToGoOnAsync() {
    const auto goesOn = std::make_shared<bool>(true); // also when the dialog is closed in another way
    co_await needs_.Dialogs->ShowContentDialogAsync(
        needs_.Strings->MainPage_UnhandledExceptionDialogTitle(),
        needs_.Strings->MainPage_UnhandledExceptionDialogMessage(),
        {needs_.Strings->MainPage_ExitCommandLabel(), New<Ui::Command>([goesOn] { *goesOn = false; })},
        DialogButton{needs_.Strings->btn_continue(), New<Ui::Command>([] {})}
    );
    if (*goesOn)
        TryOpenDebugPanel();
    else
        co_await needs_.Exit->ExitAppAsync();
}

} // namespace Pryx::Logic

#include "moc_DeveloperTools.cpp"
