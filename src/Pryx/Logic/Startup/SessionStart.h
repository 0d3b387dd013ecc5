#pragma once
// SessionStart: from a bare process to a ready application. It loads the configuration, opens the session
// with the service, and prepares language and texts.
//     co_await start->RunAsync(link, cancellation);

#include "Application.h"
#include "Pryx/Config/ApplicationSettings.h"
#include "Pryx/Config/ConfigurationService.h"
#include "Pryx/Core/DebugModeService.h"
#include "Pryx/Core/UI/ApplicationService.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Experiments/ISsoService.h"
#include "Pryx/Logic/Experiments/PlenarService.h"
#include "Pryx/Logic/Storage/LocalStorageService.h"

namespace Pryx::Logic {

class CustomMediaCapabilitiesProvider;

class SessionStart : public Object {
public:
    struct Needs {
        Weak<IApplication> Application; // a Ref would be a cycle
        Ref<Core::UI::IApplicationService> ApplicationService;
        Ref<Config::IConfigurationService> ConfigurationService;
        Ref<Config::ApplicationSettings> ApplicationSettings;
        Ref<Core::IDebugModeService> DebugModeService;
        Ref<LocalStorageService> Storage;
        Ref<System::Machine> Machine;
        Ref<ISsoService> SsoService;
        Ref<IPlenarService> PlenarService;
        Ref<CustomMediaCapabilitiesProvider> MediaCapabilities;
    };

    explicit SessionStart(Needs needs);

    // What the user has opened may switch the debug mode on. After a failure, it can be run again.
    Task<> RunAsync(QUrl link, CancellationToken cancellation);

    const Ref<Config::Configuration>& Configuration() const { return configuration_; } // after that
    bool HasServices() const { return hasServices_; } // also those that need a session

private:
    struct LanguageLoad {
        QString Preferred; // as a profile would name it
        QString Language;
        Task<QString> Initialized;
        Task<> Texts;
    };

    Task<> LoadAsync(QUrl link, CancellationToken cancellation);
    Task<> LoadConfigurationAsync(QUrl link, CancellationToken cancellation);
    Task<bool> TryEnableOrRestoreDebugModeAsync(QUrl link, CancellationToken cancellation);
    Task<> OpenSessionAsync(CancellationToken cancellation);
    Task<Ref<Kest::Sdk::ConfigOverrides>> GetSdkConfigOverridesAsync(
        Kest::Sdk::ConfigurationHost host, CancellationToken cancellation
    );
    Task<> InitializeSessionAsync(CancellationToken cancellation);
    void ReadAhead(const CancellationToken& cancellation);
    Task<Ref<Profile>> TryGetActiveProfileAsync(CancellationToken cancellation);
    LanguageLoad LoadLikelyLanguage(CancellationToken cancellation) const;
    Task<> PrepareLanguageAsync(
        LanguageLoad likely, QString preferredLanguage, CancellationToken cancellation
    );

    const Needs needs_;
    Ref<Config::Configuration> configuration_;
    Ref<Kest::Sdk::SdkSession> session_;
    bool hasServices_ = false;
};

} // namespace Pryx::Logic
