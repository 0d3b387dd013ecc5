#pragma once
// DebugPageViewModel: the log and the switches for developers and testers. Its texts are English and stand in
// the code: one of the switches replaces all texts of the dictionaries by their keys.

#include "ApiVersionChoices.h"
#include "LogSinkDebugPanel.h"
#include "Pryx/Logic/Navigation/ModalService.h"
#include "Pryx/Logic/Shell/DialogService.h"
#include "Pryx/Logic/Shell/ViewModelBase.h"

namespace Pryx::Config {
class IConfigurationService;
struct AnalyticsConfiguration;
struct ApplicationSettings;
} // namespace Pryx::Config

namespace Pryx::Core {
class IDebugModeService;
}

namespace Pryx::Logic {

class IPlenarService;
struct PlenarFile;

class DebugPageViewModel : public Pryx::Logic::ViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    OBJECT(Pryx::Logic::LogSinkDebugPanel, Log, log)
    LIST(
        Pryx::Logic::DebugChoice, StartChoices, startChoices
    )                                                  // read at the start: a change asks for a restart
    LIST(Pryx::Logic::DebugChoice, Switches, switches) // stored at once
    OBJECT(Pryx::Logic::ApiVersionChoices, ApiVersions, apiVersions)
    OBJECT(Pryx::Logic::FormField, ActiveDate, activeDate)
    PROPERTY(bool, IsBriscaValidationEnabled, isBriscaValidationEnabled, false) // until the process ends
    PROPERTY(bool, IsNavigateToLogInButtonVisible, isNavigateToLogInButtonVisible, false)
    COMMAND(CloseDebugPanelCommand, closeDebugPanelCommand, &DebugPageViewModel::CloseDebugPanel)
    COMMAND(ClearDebugPanelCommand, clearDebugPanelCommand, &DebugPageViewModel::ClearDebugPanel)
    COMMAND(ApplyActiveDateCommand, applyActiveDateCommand, &DebugPageViewModel::ApplyActiveDateAsync)
    COMMAND(
        ClearSearchOverridesCommand, clearSearchOverridesCommand, &DebugPageViewModel::ClearSearchOverrides
    )
    COMMAND(NavigateToLogInCommand, navigateToLogInCommand, &DebugPageViewModel::NavigateToLogIn)
    COMMAND(
        ResetTravelingMessageCommand, resetTravelingMessageCommand, &DebugPageViewModel::ResetTravelingMessage
    )

public:
    struct Needs {
        Ref<PageServices> Page;
        Ref<Core::IDebugModeService> DebugMode;
        Ref<Core::UsageReports> Usage;
        Ref<IModalService> Modals;
        Ref<IAppExitService> Exit;
        Ref<IDialogService> Dialogs;
        Ref<Config::IConfigurationService> Configurations;
        Ref<LocalStorageService> Storage;
        Ref<IPlenarService> Plenar;
        Ref<Config::AnalyticsConfiguration> Analytics;
        Ref<Config::ApplicationSettings> Settings;
    };

    explicit DebugPageViewModel(Needs needs);
    ~DebugPageViewModel() override;

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override;
    Task<> OnUpdateAsync() override;
    void OnUninitialize() override { AttachLog(false); }
    void OnPropertyChanged(const QString& name) override;

private:
    struct StartSetting;

    void AttachLog(bool isWanted);
    void AddStartChoices();
    void AddSwitches();
    Task<> ConfirmAsync(StartSetting setting, Ref<DebugChoice> choice, DebugChoice::Change change);

    Task<> InitializePlenarFilesAsync(CancellationToken cancellation);
    void ShowPlenarFiles(const List<Ref<PlenarFile>>& files);
    Ref<PlenarFile> PlenarFileNamed(const QString& choice) const;

    void CloseDebugPanel();
    void ClearDebugPanel();
    Task<> ApplyActiveDateAsync();
    void ClearSearchOverrides();
    void NavigateToLogIn();
    void ResetTravelingMessage();

    const Needs needs_;
    Ref<DebugChoice> plenarChoice_;
    List<Ref<PlenarFile>> plenarFiles_; // one for each of its choices
};

} // namespace Pryx::Logic
