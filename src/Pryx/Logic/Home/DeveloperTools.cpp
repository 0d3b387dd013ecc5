#include "DeveloperTools.h"

#include "Pryx/Core/Logger.h"
#include "Pryx/Logic/Diagnostics/Diagnostics.h"

namespace Pryx::Logic {

DeveloperTools::DeveloperTools(
    Ref<Core::IDebugModeService> debugModeService,
    Ref<IModalService> modalService,
    Ref<IDialogService> dialogService,
    Ref<IAppExitService> appExitService,
    Ref<IAppStringService> stringService,
    Ref<ISdkErrorsStringService> sdkErrorsStringService,
    Ref<Config::ApplicationSettings> applicationSettings,
    Ref<Config::ErrorHandlingConfiguration> errorHandlingConfiguration,
    Ref<Config::SsoConfiguration> ssoConfiguration,
    Ref<ISsoService> ssoService
)
    : debugMode_(std::move(debugModeService)),
      modals_(std::move(modalService)),
      dialogs_(std::move(dialogService)),
      exit_(std::move(appExitService)),
      strings_(std::move(stringService)),
      sdkErrors_(std::move(sdkErrorsStringService)),
      settings_(std::move(applicationSettings)),
      errorHandling_(std::move(errorHandlingConfiguration)) {
    REQUIRE(debugMode_, modals_, dialogs_, exit_, strings_, sdkErrors_, settings_, errorHandling_);
    if (ssoService && ssoConfiguration->IsAuthenticationRequired)
        SetSsoEmail(ssoService->GetStoredUserName());
    SetShowSkin(settings_->ShowSkin);
    SetShowFontFamily(settings_->ShowFontFamily);
}

Task<bool> DeveloperTools::CheckForDebugModeAsync(QUrl link, CancellationToken cancellation) {
    const std::optional<QString> key = Core::FindDebugKey(link);
    if (!key)
        co_return false;
    if (co_await debugMode_->TryEnableDebugModeAsync(*key, cancellation))
        TryOpenDebugPanel();
    else
        modals_->CloseCurrentView(ModalContainer::DebugContainer);
    co_return true;
}

// ---- The panel

void DeveloperTools::ToggleDebugPanel() {
    if (IsPanelAllowed() && !modals_->CloseCurrentView(ModalContainer::DebugContainer))
        TryOpenDebugPanel();
}

void DeveloperTools::ToggleDebugAlignmentImage() {
    if (debugMode_->IsEnabled())
        SetIsDebugAlignmentImageVisible(!IsDebugAlignmentImageVisible());
}

void DeveloperTools::TryOpenDebugPanel() {
    if (IsPanelAllowed() && !modals_->HasView(ModalContainer::DebugContainer))
        Detach(
            modals_->OpenViewAsync(ModalContainer::DebugContainer, ModalView::DebugPage),
            "Unable to open the debug panel"
        );
}

// ---- Failures

Task<> DeveloperTools::HandleAsync(Caught failure) {
    const bool isForDevelopers = IsPanelAllowed() && errorHandling_->IsDebugPanelEnabled;
    if (!isForDevelopers && !errorHandling_->IsGlobalErrorHandlerEnabled)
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
    if (errorHandling_->IsUserPromptEnabled)
        co_await dialogs_->ShowContentDialogAsync(
            "", sdkErrors_->unexpectederrorexception(), {strings_->btn_ok(), nothing}
        );
    if (errorHandling_->IsExitAppOnUnhandledErrorEnabled || Judge(failure.Pointer()) == Triage::Fatal)
        co_await exit_->ExitAppAsync();
}

Task<> DeveloperTools::AskWhetherToGoOnAsync() {
    const auto goesOn = std::make_shared<bool>(true); // also when the dialog is closed in another way
    co_await dialogs_->ShowContentDialogAsync(
        strings_->MainPage_UnhandledExceptionDialogTitle(),
        strings_->MainPage_UnhandledExceptionDialogMessage(),
        {strings_->MainPage_ExitCommandLabel(), New<Ui::Command>([goesOn] { *goesOn = false; })},
        DialogButton{strings_->btn_continue(), New<Ui::Command>([] {})}
    );
    if (*goesOn)
        TryOpenDebugPanel();
    else
        co_await exit_->ExitAppAsync();
}

} // namespace Pryx::Logic

#include "moc_DeveloperTools.cpp"
