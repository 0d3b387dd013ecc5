#pragma once
// DeveloperTools: what developers and testers see over all pages: a panel, a picture to check the layout
// against, who has signed on; and what becomes of a failure that nobody has dealt with.

#include "Pryx/Config/ApplicationSettings.h"
#include "Pryx/Config/FeatureConfiguration.h"
#include "Pryx/Core/DebugModeService.h"
#include "Pryx/Logic/Experiments/StaffSignOn.h"
#include "Pryx/Logic/Navigation/ModalService.h"
#include "Pryx/Logic/Shell/ApplicationServices.h"
#include "Pryx/Logic/Shell/DialogService.h"
#include "Pryx/Logic/Strings/StringServices.h"

namespace Pryx::Logic {

class DeveloperTools : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(bool, IsDebugAlignmentImageVisible, isDebugAlignmentImageVisible, false)
    PROPERTY(QString, SsoEmail, ssoEmail) // empty where everybody is let in
    PROPERTY(bool, ShowSkin, showSkin, false)
    PROPERTY(bool, ShowFontFamily, showFontFamily, false)
    COMMAND(ToggleDebugPanelCommand, toggleDebugPanelCommand, &DeveloperTools::ToggleDebugPanel)
    COMMAND(
        ToggleDebugAlignmentImageCommand,
        toggleDebugAlignmentImageCommand,
        &DeveloperTools::ToggleDebugAlignmentImage
    )

public:
    DeveloperTools(
        Ref<Core::IDebugModeService> debugModeService,
        Ref<IModalService> modalService,
        Ref<IDialogService> dialogService,
        Ref<IAppExitService> appExitService,
        Ref<IAppStringService> stringService,
        Ref<ISdkErrorsStringService> sdkErrorsStringService,
        Ref<Config::ApplicationSettings> applicationSettings,
        Ref<Config::ErrorHandlingConfiguration> errorHandlingConfiguration,
        Ref<Config::SsoConfiguration> ssoConfiguration,
        Ref<ISsoService> ssoService // may be absent
    );

    // True when the link was meant for these tools: "x-callback-url:/debug?key=…"
    Task<bool> CheckForDebugModeAsync(QUrl link, CancellationToken cancellation);

    // Tells developers, or the user, about a failure that nobody has foreseen.
    Task<> HandleAsync(Caught failure);

private:
    bool IsPanelAllowed() const { return debugMode_->IsEnabled() && settings_->IsDebugPanelEnabled; }
    void ToggleDebugPanel();
    void ToggleDebugAlignmentImage();
    void TryOpenDebugPanel();
    Task<> AskWhetherToGoOnAsync();
    Task<> TellUserAsync(Caught failure);

    Ref<Core::IDebugModeService> debugMode_;
    Ref<IModalService> modals_;
    Ref<IDialogService> dialogs_;
    Ref<IAppExitService> exit_;
    Ref<IAppStringService> strings_;
    Ref<ISdkErrorsStringService> sdkErrors_;
    Ref<Config::ApplicationSettings> settings_;
    Ref<Config::ErrorHandlingConfiguration> errorHandling_;
    bool isTelling_ = false;
};

} // namespace Pryx::Logic
