#include "DebugPageViewModel.h"

#include "Pryx/Config/AnalyticsConfiguration.h"
#include "Pryx/Config/ConfigurationService.h"
#include "Pryx/Config/Constants.h"
#include "Pryx/Core/DebugModeService.h"
#include "Pryx/Logic/Diagnostics/Diagnostics.h"
#include "Pryx/Logic/Experiments/PlenarService.h"
#include "Pryx/Logic/Navigation/Parameters/SignInParameters.h"
#include "Pryx/Logic/Storage/LocalStorageService.h"

namespace Pryx::Logic {

using namespace Config::Constants;

namespace {
constexpr int MostLogEntries = 500;
const QStringList SwitchOptions{EnableOptionDebugPanel, DisableOptionDebugPanel, ConfigOptionDebugPanel};
const QStringList StringDisplayOptions{
    NormalStringDisplayText, KeysStringDisplayText, MissingStringDisplayText
};
const QStringList SdkConfigEnvironments{
    ProductionSdkOptionDebugPanel, DevelopmentSdkOptionDebugPanel, StagingSdkOptionDebugPanel
};

QString selectedLogEntryCategory; // outlives the page

QString Describe(const PlenarFile& file) {
    if (file.Id.isEmpty())
        return {};
    const QStringList tickets(file.Info->Jira.begin(), file.Info->Jira.end());
    return QString("Name: %1\nTitle: %2\nJiras: %3\n\n%4\n\n")
        .arg(
            file.Name,
            file.Info->Title,
            tickets.isEmpty() ? "None" : tickets.join(", "),
            file.Info->Description
        );
}
} // namespace

struct DebugPageViewModel::StartSetting {
    QString Name;
    QString InSentence;
    QStringList Choices;
    QString Current;
    std::function<void(const QString& choice)> Store;
    bool LogsOut = false;     // the account is not known over there
    bool OffersFiles = false; // Store gets the id of the chosen one
};

DebugPageViewModel::DebugPageViewModel(Needs needs) : ViewModelBase(needs.Page), needs_(std::move(needs)) {
    SetLog(New<LogSinkDebugPanel>(needs_.Usage));
    Log()->SetMaxLogEntries(MostLogEntries);
    Log()->PropertyChanged.Connect(this, [this](Ui::PropertyChange& change) {
        if (change.Name == LogSinkDebugPanel::SelectedLogEntryCategoryProperty)
            selectedLogEntryCategory = Log()->SelectedLogEntryCategory();
    });
    AddStartChoices();
    AddSwitches();
    SetApiVersions(New<ApiVersionChoices>(needs_.Storage));
    SetActiveDate(New<FormField>());
    if (const std::optional<DateTime> date = needs_.Storage->ActiveDate())
        ActiveDate()->SetText(date->ToText());
    SetIsBriscaValidationEnabled(needs_.Analytics->Brisca->IsEventValidationEnabled);
    const auto page = NavigationService()->GetCurrentPage();
    SetIsNavigateToLogInButtonVisible(
        page == NavigationPage::WelcomePage || page == NavigationPage::LicensePlatePage
    );
}

DebugPageViewModel::~DebugPageViewModel() {
    AttachLog(false);
}

// The page is needed most when a service does not answer, so it waits for none.
Task<> DebugPageViewModel::OnActivateAsync(CancellationToken cancellation) {
    AttachLog(true);
    Detach(InitializePlenarFilesAsync(cancellation), "Unable to list the override files");
    co_return;
}

Task<> DebugPageViewModel::OnUpdateAsync() {
    AttachLog(needs_.DebugMode->IsEnabled() && needs_.Settings->IsDebugPanelEnabled);
    co_return;
}

void DebugPageViewModel::OnPropertyChanged(const QString& name) {
    ViewModelBase::OnPropertyChanged(name);
    if (name == IsBriscaValidationEnabledProperty)
        needs_.Analytics->Brisca->IsEventValidationEnabled = IsBriscaValidationEnabled();
}

void DebugPageViewModel::AttachLog(bool isWanted) {
    if (isWanted == needs_.DebugMode->IsConnected(Log()))
        return;
    if (!isWanted)
        return needs_.DebugMode->Disconnect(Log());
    const QString category = selectedLogEntryCategory;
    Log()->ClearLogEntries(); // all that was logged comes again
    needs_.DebugMode->Connect(Log());
    Log()->SelectCategoryIfThere(category);
}

// ---- Choices

void DebugPageViewModel::AddStartChoices() {
    LocalStorageService& storage = *needs_.Storage;
    const auto& environments = needs_.Configurations->AvailableEnvironments();
    const StartSetting settings[]{
        {.Name = "Environment",
         .InSentence = "environment",
         .Choices = QStringList(environments.begin(), environments.end()),
         .Current = needs_.Configurations->Environment(),
         .Store =
             [this, &storage](const QString& choice) {
                 needs_.Configurations->SetEnvironment(choice);
                 storage.SelectedPlenarFileId.SetValue({});
             },
         .LogsOut = true},
        {.Name = "SDK Config Environment",
         .InSentence = "SDK config environment",
         .Choices = SdkConfigEnvironments,
         .Current = storage.SelectedSdkConfigEnvironment.Value(),
         .Store = [&storage](const QString& choice
                  ) { storage.SelectedSdkConfigEnvironment.SetValue(choice); },
         .LogsOut = true},
        {.Name = "Plenar File",
         .InSentence = "Plenar file",
         .Store = [&storage](const QString& id) { storage.SelectedPlenarFileId.SetValue(id); },
         .OffersFiles = true},
        {.Name = "String Display",
         .InSentence = "string display value",
         .Choices = StringDisplayOptions,
         .Current = StringDisplayOptions.value(storage.StringDisplay()),
         .Store = [&storage](const QString& choice
                  ) { storage.SetStringDisplay(int(StringDisplayOptions.indexOf(choice))); }},
        {.Name = "Supported Location",
         .InSentence = "supported location",
         .Choices = SwitchOptions,
         .Current = storage.SelectedSupportedLocationOption.Value(),
         .Store = [&storage](const QString& choice
                  ) { storage.SelectedSupportedLocationOption.SetValue(choice); }},
    };
    for (const StartSetting& setting : settings) {
        const auto choice = New<DebugChoice>(setting.Name, setting.Choices, setting.Current);
        choice->Chosen.Connect(this, [this, setting, choice = choice.Get()](DebugChoice::Change& change) {
            Detach(ConfirmAsync(setting, Ref(choice), change), "Unable to change a setting");
        });
        StartChoices()->Append({choice});
        if (setting.OffersFiles)
            plenarChoice_ = choice;
    }
    // Until the list is there, and if it never comes, the stored file can still be given up.
    const auto stored = New<PlenarFile>();
    stored->Id = stored->Name = storage.SelectedPlenarFileId.Value();
    ShowPlenarFiles(stored->Id.isEmpty() ? List<Ref<PlenarFile>>() : List<Ref<PlenarFile>>{stored});
}

void DebugPageViewModel::AddSwitches() {
    const std::pair<const char*, LocalDataItemWithDefault<QString>*> switches[]{
        {"Co-viewing", &needs_.Storage->SelectedTandroOption},
        {"IMAX", &needs_.Storage->SelectedImaxOption},
    };
    for (const auto& [name, stored] : switches) {
        const auto choice = New<DebugChoice>(name, SwitchOptions, stored->Value());
        choice->Chosen.Connect(this, [stored](DebugChoice::Change& change) { stored->SetValue(change.New); });
        Switches()->Append({choice});
    }
}

Task<> DebugPageViewModel::ConfirmAsync(
    StartSetting setting, Ref<DebugChoice> choice, DebugChoice::Change change
) {
    const bool isFile = setting.OffersFiles;
    const auto logged = [&](const QString& text) { return isFile ? PlenarFileNamed(text)->Name : text; };
    const QString logLine = QString("Changing '$%1' value from '%2' to '%3'")
                                .arg(setting.Name, logged(change.Old), logged(change.New));
    // Found now: while the dialog is open, the list may come anew.
    const QString wanted = isFile ? PlenarFileNamed(change.New)->Id : change.New;
    const QString content = (isFile ? Describe(*PlenarFileNamed(change.New)) : QString()) +
        QString("You must restart the application for the new %1 to take effect.").arg(setting.InSentence);
    const QString title = setting.Name + " Changed";

    const auto exits = std::make_shared<bool>(false);
    const auto prompt = needs_.Dialogs->ShowContentDialogAsync(
        title,
        content,
        {"EXIT", New<Ui::Command>([exits] { *exits = true; })},
        DialogButton{"CANCEL", New<Ui::Command>([] {})}
    );
    if ((co_await Settle(prompt)).Failure)
        Core::Logger::Current()->Log("Unable to show '" + title + "' dialog", Core::LogLevel::Warning);
    if (!*exits)
        co_return choice->Show(change.Old);

    Core::Logger::Current()->Log(logLine, LogCategories::Application);
    setting.Store(wanted);
    if (setting.LogsOut)
        co_await TryHandleLogoutResetAppAsync();
    co_await needs_.Exit->RestartOrExitAppAsync("");
}

// ---- Override files

Task<> DebugPageViewModel::InitializePlenarFilesAsync(CancellationToken cancellation) {
    const auto fetched = needs_.Plenar->GetConfigurationAsync(cancellation);
    const auto configuration = co_await Try(fetched, "Unable to fetch the list of override files", {});
    if (!configuration)
        co_return plenarChoice_->Refuse("The list of files could not be fetched.");
    const Config::AppIdentity identity = needs_.Settings->Identity;
    const QString partner = identity == Config::AppIdentity::QuillonPlus ? QuillonPartner
        : identity == Config::AppIdentity::LumraPlus                     ? LumraPartner
                                                                         : Text();
    const auto offered =
        needs_.Plenar->GetEnvironment(*configuration, partner, needs_.Configurations->Environment());
    plenarChoice_->ResetValidation();
    ShowPlenarFiles(offered ? offered->Files : List<Ref<PlenarFile>>());
}

void DebugPageViewModel::ShowPlenarFiles(const List<Ref<PlenarFile>>& files) {
    plenarFiles_ = {New<PlenarFile>()};
    QStringList choices{NoneOptionDebugPanel};
    QString current = choices.first();
    for (const Ref<PlenarFile>& file : files) {
        const QString title = file->Info->Title.isEmpty() ? file->Name : file->Info->Title;
        choices += title.isEmpty() || choices.contains(title) ? title + " (" + file->Id + ')' : title;
        plenarFiles_.Add(file);
        if (file->Id == needs_.Storage->SelectedPlenarFileId.Value())
            current = choices.last();
    }
    plenarChoice_->SetChoices(choices);
    plenarChoice_->Show(current);
}

Ref<PlenarFile> DebugPageViewModel::PlenarFileNamed(const QString& choice) const {
    return plenarFiles_[std::max<qsizetype>(plenarChoice_->Choices().indexOf(choice), 0)];
}

// ---- Commands

void DebugPageViewModel::CloseDebugPanel() {
    needs_.Modals->CloseView(Ref(this));
}

void DebugPageViewModel::ClearDebugPanel() {
    Log()->ClearLogEntries();
    needs_.DebugMode->Clear();
}

Task<> DebugPageViewModel::ApplyActiveDateAsync() {
    const QString text = ActiveDate()->Text().trimmed();
    const std::optional<DateTime> date = DateTime::Parse(text);
    if (!date && !text.isEmpty())
        co_return co_await needs_.Dialogs->ShowContentDialogAsync(
            "Invalid Active Date",
            "'" + text + "' is no date. Write it like 2027-03-01 or 2027-03-01 20:15 +01:00.",
            {"CLOSE", New<Ui::Command>([] {})}
        );
    needs_.Storage->SetActiveDate(date);
    ActiveDate()->SetText(date ? date->ToText() : QString()); // as it was understood
}

void DebugPageViewModel::ClearSearchOverrides() {
    needs_.Storage->SetActiveDate({});
    ActiveDate()->SetText({});
    ApiVersions()->Clear();
}

void DebugPageViewModel::NavigateToLogIn() {
    const auto parameter = New<LogInNavigation>();
    parameter->CanNavigateBack = true;
    NavigationService()->NavigateToPage(NavigationPage::LogInPage, parameter);
    CloseDebugPanel();
}

void DebugPageViewModel::ResetTravelingMessage() {
    needs_.Storage->TravelingMessageShown.SetValue(false);
}

} // namespace Pryx::Logic

#include "moc_DebugPageViewModel.cpp"
