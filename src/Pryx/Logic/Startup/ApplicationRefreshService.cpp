/*
 * Carries the session over a suspension and, after a long one, fetches the configuration anew.
 * SuspendAsync notes the time, and ResumeAsync measures the absence by it. A new configuration
 * passes through texts, minimum version and version comparison before it replaces the one in
 * needs_, by which the next resume decides.
 */
#include "ApplicationRefreshService.h"

#include "Pryx/Config/AccountConfiguration.h"
#include "Pryx/Config/FeatureConfiguration.h"
#include "Pryx/Logic/Shell/Messages.h"
#include "Pryx/Logic/Strings/LanguageTag.h"

namespace Pryx::Logic {

Task<> ApplicationRefreshService::SuspendAsync() {
    needs_.Messenger->Send(ClearRestoredPagesMessage{});
    suspendedAt_ = Clock::Now();
    // Even where the session is not suspended, a token refresh under way is awaited before the app
    // rests.
    co_await (
        needs_.Configuration->Sdk->IsSuspendResumeEnabled ? needs_.Session->SuspendAsync()
                                                          : needs_.Session->Core.Tokens->FinishRefreshAsync()
    );
}

Task<> ApplicationRefreshService::ResumeAsync() {
    // Comes before the check for a suspension, so the sign-on is confirmed on a first resume too.
    if (needs_.Configuration->Sso->IsAuthenticationRequired)
        co_await ConfirmSsoAfterResumeAsync();
    if (!suspendedAt_)
        co_return;
    const TimeSpan away = Clock::Now() - *suspendedAt_;
    if (needs_.Configuration->Sdk->IsSuspendResumeEnabled)
        co_await needs_.Session->ResumeAsync();
    // The absence must exceed the limit: with a limit of 30 minutes, exactly 30 fetch nothing.
    if (needs_.Configuration->ReloadConfigOnResume && away > needs_.Configuration->InnocuousSuspensionTime)
        co_await RefreshConfigurationAsync();
}

Task<> ApplicationRefreshService::ConfirmSsoAfterResumeAsync() {
    const auto confirmed = needs_.SsoService->TryLoginWithStoredTokenAsync({});
    // A refusal and a failed request count alike: both lead back to the splash page.
    if (!co_await Try(confirmed, "Unable to confirm the staff sign-on", false))
        needs_.NavigationService->Navigate(NavigationFrame::RootFrame, NavigationPage::SplashPage, {}, true);
}

Task<> ApplicationRefreshService::RefreshConfigurationAsync() {
    const Ref<Config::Configuration> latest = co_await Try(
        needs_.ConfigurationService->GetConfigurationAsync(true),
        "ApplicationRefreshService failed to get the latest configuration.",
        {}
    );
    // A failed fetch gives null, and the app goes on with the configuration it has.
    if (!latest)
        co_return;
    // Runs ahead of the version comparison, since the dictionaries may change while the
    // configuration's version stays the same. A failure here does not hold up the rest.
    co_await Try(
        RefreshTextsAsync(latest), "ApplicationRefreshService failed to update the resource dictionaries."
    );
    if (!needs_.MinimumVersion->TryGetIsAtLeastMinimumRequiredVersion(*latest)) {
        co_await needs_.MinimumVersion->ShowMinimumVersionNotificationThenCloseAppAsync();
    } else {
        const auto before = System::Version::Parse(needs_.Configuration->Version);
        const auto now = System::Version::Parse(latest->Version);
        if (before == now)
            co_return;
        // From 3.9 to 4.0 the app restarts; from 3.9 to 3.10 the new configuration is taken over
        // in place.
        if (before && now && before->Major != now->Major)
            co_await needs_.Exit->RestartOrExitAppAsync({});
    }
    needs_.SsoService->Initialize(latest->Sso);
    needs_.Configuration = latest;
}

Task<> ApplicationRefreshService::RefreshTextsAsync(Ref<Config::Configuration> latest) {
    if (!needs_.ResourceDictionaryService->HasDictionaryVersionChanged(*latest))
        co_return;
    needs_.ResourceDictionaryService->SetConfiguration(latest);
    co_await needs_.ResourceDictionaryService->LoadDictionariesAsync(
        GetPryxLanguageTag(needs_.LanguageService->Language()), {}
    );
}

} // namespace Pryx::Logic
