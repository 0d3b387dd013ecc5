#include "SplashPageViewModel.h"

#include "Pryx/Config/FeatureConfiguration.h"
#include "Pryx/Core/HttpExtensions.h"
#include "Pryx/Core/Logger.h"
#include "Pryx/Logic/Diagnostics/Diagnostics.h"
#include "Pryx/Logic/Diagnostics/Exceptions.h"
#include "Pryx/Logic/Diagnostics/Failures.h"
#include "Pryx/Logic/Shell/IErrorService.h"
#include "Pryx/Logic/Strings/SdkErrorsStrings.h"
#include "Pryx/Logic/Tracking/EventNames.h"
#include "Pryx/Logic/Tracking/TrackingKeys.h"
#include "Pryx/Logic/Tracking/TrackingService.h"

namespace Pryx::Logic {

using namespace Kest::Sdk;

SplashPageViewModel::SplashPageViewModel(Needs needs)
    : SimpleViewModelBase(needs.StringService),
      needs_(std::move(needs)) {
    SetIsActivationProgressEnabled(false);
}

void SplashPageViewModel::OnInitialize() {
    SimpleViewModelBase::OnInitialize();
    playVideoTask_ = PlayVideoAsync();
}

// The activation, which has to end first, waits for the film.
Task<> SplashPageViewModel::UninitializeAsync() {
    Task<> ended = SimpleViewModelBase::UninitializeAsync();
    video_.Cancel();
    return ended;
}

Task<> SplashPageViewModel::PlayVideoAsync() {
    constexpr TimeSpan Longest = 10s;
    SetIsVideoPlaying(true);
    const auto played = co_await Settle(Wait(videoEnded_.Task(), video_.Token(), Longest));
    if (played.Failure && !played.Failed<Cancelled>())
        Alert("SplashPage video playback failed.", played.Failure);
    SetIsVideoPlaying(false);
    SetIsProgressIndicationEnabled(true);
    Core::Logger::Current()->Log("Splash video completed", LogCategories::Application);
}

Task<> SplashPageViewModel::OnActivateAsync(CancellationToken cancellation) {
    const auto started = co_await Settle(StartAsync(cancellation));
    if (!started.Failure)
        co_return;
    if (started.Failure.IsFatalOrCanceled())
        started.Failure.Throw();
    ThrowActivationException(started.Failure);
}

Task<> SplashPageViewModel::StartAsync(CancellationToken cancellation) {
    const auto run =
        co_await Settle(needs_.Start->RunAsync(Parameter().As<QUrl>().value_or(QUrl()), cancellation));
    co_await *playVideoTask_;
    ThrowIfCancelled(cancellation);
    SetIsProgressIndicationEnabled(false);
    if (run.Failure)
        run.Failure.Throw();
    co_await TryUpdateOrLaunchAsync(cancellation);
}

// ---- What goes wrong

void SplashPageViewModel::ThrowActivationException(const Caught& failure) const {
    const auto& texts = needs_.SdkErrorsStringService;
    const bool isNetwork =
        failure.As<Core::NetworkFailedException>() || failure.As<NetworkConnectionException>();
    if (isNetwork && !needs_.Machine->Connectivity->IsOnline())
        throw NoInternetConnectionActivationException(texts->networkconnectionexception(), false, failure);
    if (failure.As<LocationNotAllowedException>())
        throw Ui::FatalActivationException(texts->locationnotallowedexception(), failure);
    const QString text = isNetwork                        ? texts->networkconnectionexception()
        : failure.As<ExpiredAuthenticationException>()    ? texts->expiredauthenticationexception()
        : failure.As<LocationAcquisitionException>()      ? texts->locationacquisitionexception()
        : failure.As<RequestBlockedException>()           ? texts->requestblockedexception()
        : failure.As<ConfigurationAcquisitionException>() ? texts->appconfigfailedtoload()
        : failure.As<UnexpectedErrorException>()          ? texts->generic()
        : failure.As<ApiException>()                      ? GetExceptionMessage(failure)
                                                          : texts->generic();
    throw Ui::ActivationException(text, failure);
}

// The start can fail before there is an error service.
QString SplashPageViewModel::GetExceptionMessage(const Caught& failure) const {
    if (needs_.Start->HasServices())
        return needs_.ApplicationService->Resolve<IErrorService>()->GetExceptionMessage(failure);
    const QString text = needs_.SdkErrorsStringService->GetResource(failure->Name().toLower());
    return text.isEmpty() ? needs_.SdkErrorsStringService->generic() : text;
}

// ---- After loading: updates, staff, and on to the main page

Task<> SplashPageViewModel::TryUpdateOrLaunchAsync(CancellationToken cancellation) {
    if (needs_.Start->Configuration()->IsRequireMandatoryUpdatesEnabled) {
        const auto found = needs_.UpdateService->AreRequiredUpdatesAvailableAsync(cancellation);
        if (co_await Try(found, "Update check failed", false)) {
            SetUpdateState(SplashStep::Available);
            co_return;
        }
    }
    co_await NavigateToMainPageAsync(false, cancellation);
}

// The store has its own idea of a failure; for the user, all of them mean going on without the update.
Task<> SplashPageViewModel::TryInstallAsync() {
    SetInstallationProgressValue(0);
    SetUpdateState(SplashStep::Installing);
    const auto progress = [self = Ref(this)](double share) { self->SetInstallationProgressValue(share); };
    const CancellationToken page = PageToken();
    const auto installed = co_await Settle(needs_.UpdateService->InstallRequiredUpdatesAsync(page, progress));
    ThrowIfCancelled(page); // the window is being closed, which is no answer to the update
    if (installed.Failed<Cancelled>()) {
        co_await LaunchAsync();
        installed.Failure.Throw();
    }
    if (installed.Failure && !installed.Failed<Core::InstallFailedException>())
        Swallow(installed.Failure, "Unable to install an update");
    SetUpdateState(installed.Failure ? SplashStep::Failed : SplashStep::Installed);
}

Task<> SplashPageViewModel::GoOnAsync(bool forceLogin) {
    SetIsProgressIndicationEnabled(true);
    const auto launched = co_await Settle(NavigateToMainPageAsync(forceLogin, PageToken()));
    SetIsProgressIndicationEnabled(false);
    if (launched.Failure)
        launched.Failure.Throw();
}

Task<bool> SplashPageViewModel::IsSignedOnAsync(bool forceLogin, CancellationToken cancellation) {
    if (forceLogin) {
        const bool isAccepted = co_await needs_.SsoService->LoginAsync(UserName(), Password(), cancellation);
        if (!isAccepted)
            SetIsSsoFailure(true);
        co_return isAccepted;
    }
    if (!needs_.Start->Configuration()->Sso->IsAuthenticationRequired)
        co_return true;
    if (co_await needs_.SsoService->TryLoginWithStoredTokenAsync(cancellation))
        co_return true;
    SetUserName(needs_.SsoService->GetStoredUserName());
    SetUpdateState(SplashStep::Sso);
    co_return false;
}

Task<> SplashPageViewModel::NavigateToMainPageAsync(bool forceLogin, CancellationToken cancellation) {
    if (!co_await IsSignedOnAsync(forceLogin, cancellation))
        co_return;
    const auto tracking = needs_.ApplicationService->Resolve<ITrackingService>();
    tracking->TrackEvent(
        AppStartupUrns::AppLaunchStartedUrn,
        CreateTrackingVariables(Values{{TrackingKeys::TimeOfEventOverride, initializationStart_}})
    );
    needs_.NavigationService->Navigate(
        NavigationFrame::RootFrame, NavigationPage::MainPage, Parameter(), true
    );
    tracking->TrackEvent(AppStartupUrns::AppLaunchCompletedUrn, {});
}

} // namespace Pryx::Logic

#include "moc_SplashPageViewModel.cpp"
