#pragma once
// ApplicationRefreshService: after a suspension the session goes on, and a newer configuration takes effect.

#include "Kest/Sdk/SdkSession.h"
#include "MinimumVersion.h"
#include "Pryx/Config/ConfigurationService.h"
#include "Pryx/Config/LanguageService.h"
#include "Pryx/Core/Messenger.h"
#include "Pryx/Core/UI/SuspensionManager.h"
#include "Pryx/Logic/Experiments/ISsoService.h"
#include "Pryx/Logic/Navigation/NavigationService.h"
#include "Pryx/Logic/Strings/ResourceDictionaryService.h"

namespace Pryx::Logic {

class ApplicationRefreshService : public Object, public Core::UI::ISuspendable {
public:
    struct Needs {
        Ref<INavigationService> NavigationService;
        Ref<Config::IConfigurationService> ConfigurationService;
        Ref<Config::ILanguageService> LanguageService;
        Ref<IResourceDictionaryService> ResourceDictionaryService;
        Ref<Logic::MinimumVersion> MinimumVersion;
        Ref<IAppExitService> Exit;
        Ref<ISsoService> SsoService;
        Ref<Kest::Sdk::SdkSession> Session;
        Ref<Config::Configuration> Configuration; // the one it decides by, until there is a newer one
        Ref<Core::Messenger> Messenger;
    };

    explicit ApplicationRefreshService(Needs needs) : needs_(std::move(needs)) {}

    Task<> SuspendAsync() override;
    Task<> ResumeAsync() override;

private:
    Task<> ConfirmSsoAfterResumeAsync();
    Task<> RefreshConfigurationAsync();
    Task<> RefreshTextsAsync(Ref<Config::Configuration> latest);

    Needs needs_;
    std::optional<DateTime> suspendedAt_; // the last time
};

} // namespace Pryx::Logic
