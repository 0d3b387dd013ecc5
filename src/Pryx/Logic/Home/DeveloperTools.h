#pragma once
// DeveloperTools: what developers and testers see over all pages: a panel, a picture to check the layout
// against, who has signed on; and what becomes of a failure that nobody has dealt with.

#include "Pryx/Config/ApplicationSettings.h"
#include "Pryx/Config/FeatureConfiguration.h"
#include "Pryx/Core/DebugModeService.h"
#include "Pryx/Logic/Experiments/ISsoService.h"
#include "Pryx/Logic/Navigation/ModalService.h"
#include "Pryx/Logic/Shell/DialogService.h"
#include "Pryx/Logic/Shell/IAppExitService.h"
#include "Pryx/Logic/Strings/Forward.h"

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
    struct Needs {
        Ref<Core::IDebugModeService> DebugMode;
        Ref<IModalService> Modals;
        Ref<IDialogService> Dialogs;
        Ref<IAppExitService> Exit;
        Ref<IAppStringService> Strings;
        Ref<ISdkErrorsStringService> SdkErrors;
        Ref<Config::ApplicationSettings> Settings;
        Ref<Config::ErrorHandlingConfiguration> ErrorHandling;
        Ref<Config::SsoConfiguration> SsoConfiguration;
        Ref<ISsoService> Sso;
    };

    explicit DeveloperTools(Needs needs);

    // True when the link was meant for these tools: "x-callback-url:/debug?key=…"
    Task<bool> CheckForDebugModeAsync(QUrl link, CancellationToken cancellation);

    // Tells developers, or the user, about a failure that nobody has foreseen.
    Task<> HandleAsync(Caught failure);

private:
    bool IsPanelAllowed() const {
        return needs_.DebugMode->IsEnabled() && needs_.Settings->IsDebugPanelEnabled;
    }
    void ToggleDebugPanel();
    void ToggleDebugAlignmentImage();
    void TryOpenDebugPanel();
    Task<> AskWhetherToGoOnAsync();
    Task<> TellUserAsync(Caught failure);

    const Needs needs_;
    bool isTelling_ = false;
};

} // namespace Pryx::Logic
