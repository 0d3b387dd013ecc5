#include "ApplicationRefreshService.h"

#include "Pryx/Config/AccountConfiguration.h"
#include "Pryx/Config/FeatureConfiguration.h"
#include "Pryx/Logic/Strings/LanguageTag.h"

namespace Pryx::Logic {

Task<> ApplicationRefreshService::SuspendAsync() {
    parts_.ClearRestoredPages();
    suspendedAt_ = Clock::Now();
    if (parts_.Configuration->Sdk->IsSuspendResumeEnabled)
        co_await parts_.Session->SuspendAsync();
}

Task<> ApplicationRefreshService::ResumeAsync() {
    if (parts_.Configuration->Sso->IsAuthenticationRequired)
        co_await ConfirmSsoAfterResumeAsync();
    if (!suspendedAt_)
        co_return;
    const TimeSpan away = Clock::Now() - *suspendedAt_;
    if (parts_.Configuration->Sdk->IsSuspendResumeEnabled)
        co_await parts_.Session->ResumeAsync();
    if (parts_.Configuration->ReloadConfigOnResume && away > parts_.Configuration->InnocuousSuspensionTime)
        co_await RefreshConfigurationAsync();
}

Task<> ApplicationRefreshService::ConfirmSsoAfterResumeAsync() {
    const auto confirmed = parts_.SsoService->TryLoginWithStoredTokenAsync({});
    if (!co_await Try(confirmed, "Unable to confirm the staff sign-on", false))
        parts_.NavigationService->Navigate(NavigationFrame::RootFrame, NavigationPage::SplashPage, {}, true);
}

Task<> ApplicationRefreshService::RefreshConfigurationAsync() {
    const Ref<Config::Configuration> latest = co_await Try(
        parts_.ConfigurationService->GetConfigurationAsync(true),
        "ApplicationRefreshService failed to get the latest configuration.",
        {}
    );
    if (!latest)
        co_return;
    co_await Try(
        RefreshTextsAsync(latest), "ApplicationRefreshService failed to update the resource dictionaries."
    );
    if (!parts_.StartupService->TryGetIsAtLeastMinimumRequiredVersion(*latest)) {
        co_await parts_.StartupService->ShowMinimumVersionNotificationThenCloseAppAsync();
    } else {
        const auto before = System::Version::Parse(parts_.Configuration->Version);
        const auto now = System::Version::Parse(latest->Version);
        if (before == now)
            co_return;
        if (!before || !now || before->Major != now->Major)
            co_await parts_.StartupService->RestartOrExitAppAsync({});
    }
    parts_.Configuration = latest;
}

Task<> ApplicationRefreshService::RefreshTextsAsync(Ref<Config::Configuration> latest) {
    if (!parts_.ResourceDictionaryService->HasDictionaryVersionChanged(*latest))
        co_return;
    parts_.ResourceDictionaryService->SetConfiguration(latest);
    co_await parts_.ResourceDictionaryService->LoadDictionariesAsync(
        GetPryxLanguageTag(parts_.LanguageService->Language()), {}
    );
}

} // namespace Pryx::Logic
