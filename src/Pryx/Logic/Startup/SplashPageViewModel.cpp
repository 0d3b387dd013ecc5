#include "SplashPageViewModel.h"

#include "Pryx/Config/FeatureConfiguration.h"
#include "Pryx/Core/Authentication/Corvent/ICorventService.h"
#include "Pryx/Core/HttpExtensions.h"
#include "Pryx/Core/NetherlandsSpoofedGeoProvider.h"
#include "Pryx/Core/TextExtensions.h"
#include "Pryx/Logic/Account/QuendaSocketService.h"
#include "Pryx/Logic/Diagnostics/Diagnostics.h"
#include "Pryx/Logic/Diagnostics/Exceptions.h"
#include "Pryx/Logic/Diagnostics/Failures.h"
#include "Pryx/Logic/Diagnostics/SdkSessionService.h"
#include "Pryx/Logic/MediaSession/CustomMediaCapabilitiesProvider.h"
#include "Pryx/Logic/Shell/IErrorService.h"
#include "Pryx/Logic/Strings/LanguageTag.h"
#include "Pryx/Logic/Strings/ResourceDictionaryService.h"
#include "Pryx/Logic/Strings/SdkErrorsStrings.h"
#include "Pryx/Logic/Tracking/EventNames.h"
#include "Pryx/Logic/Tracking/ITrackingSetupService.h"
#include "Pryx/Logic/Tracking/TrackingKeys.h"
#include "Pryx/Logic/Tracking/TrackingService.h"
#include "StartupService.h"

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
    // A session that the service no longer accepts is of no use for the next try.
    const bool isSessionOver =
        IsAccountGrantInvalid(started.Failure) || started.Failed<ExpiredAuthenticationException>();
    if (isSessionOver && session_) {
        const auto reset = co_await Settle(session_->ResetAsync(cancellation));
        if (reset.Failure)
            ThrowActivationException(reset.Failure);
    }
    ThrowActivationException(started.Failure);
}

Task<> SplashPageViewModel::StartAsync(CancellationToken cancellation) {
    const auto loaded = co_await Settle(LoadAsync(cancellation));
    if (loaded.Failure)
        Core::Logger::Current()->Log(
            "Splash load failed: " + loaded.Failure.Text(), LogCategories::Application, Core::LogLevel::Error
        );
    Core::Logger::Current()->Log("Splash load completed", LogCategories::Application);
    co_await *playVideoTask_;
    ThrowIfCancelled(cancellation);
    SetIsProgressIndicationEnabled(false);
    if (loaded.Failure)
        loaded.Failure.Throw();
    co_await TryUpdateOrLaunchAsync(cancellation);
}

// ---- Loading

Task<> SplashPageViewModel::LoadAsync(CancellationToken cancellation) {
    co_await LoadConfigurationAsync(cancellation);
    needs_.SsoService->Initialize(configuration_->Sso);
    Detach(
        needs_.MediaCapabilities->InitializeAsync(configuration_->Sdk, configuration_->Media),
        "Unable to initialize the custom media capabilities provider."
    );
    co_await OpenSessionAsync(cancellation);
    needs_.Application.Lock()->Initialize(configuration_, session_);
    isInitialized_ = true;
    co_await InitializeSessionAsync(cancellation);

    const auto& services = needs_.ApplicationService;
    Detach(services->Resolve<IQuendaSocketService>()->ConnectAsync({}), "Unable to initialize web sockets.");
    ReadAhead();
    const LanguageLoad likely = LoadLikelyLanguage(cancellation);
    co_await services->Resolve<IFerrixService>()->TrySetupExperimentsAsync(cancellation);
    const auto country = services->Resolve<IUserRegions>()->GetSessionLocationAsync(cancellation);
    const auto activeProfile = TryGetActiveProfileAsync(cancellation);
    co_await WhenAll({country, activeProfile});
    services->Resolve<Corvent::ICorventService>()->SetCountryCode(co_await country);
    const auto profile = co_await activeProfile;
    needs_.Application.Lock()->SetSkin(
        profile && profile->IsKidsModeEnabled ? ApplicationSkin::Kids : ApplicationSkin::GeneralAudience
    );
    co_await PrepareLanguageAsync(likely, profile ? profile->ApplicationLanguage : QString(), cancellation);
    services->Resolve<ITrackingSetupService>()->Initialize();
}

// What later steps will ask for is asked now, side by side. They find it under way, and tell of its failure.
void SplashPageViewModel::ReadAhead() {
    const auto& services = needs_.ApplicationService;
    if (!services->Resolve<IKestIdentityService>()->IsLoggedIn())
        return;
    services->Resolve<IProfileService>()->ReadProfilesAhead();
    (void)Settle(services->Resolve<IProfileService>()->GetActiveProfileAsync(PageToken()));
    (void)Settle(services->Resolve<IQuillonAccountService>()->GetLocationAsync(PageToken()));
}

Task<> SplashPageViewModel::LoadConfigurationAsync(CancellationToken cancellation) {
    const Task<bool> debugMode = TryEnableOrRestoreDebugModeAsync(cancellation);
    const auto loaded =
        co_await Settle(needs_.ConfigurationService->GetConfigurationAsync(false, cancellation));
    co_await Try(debugMode, "Unable to restore the debug mode", false);
    if (loaded.Failed<Core::ServiceResponseException>()) // refused, or nothing that can be read
        throw ConfigurationAcquisitionException(loaded.Failure);
    configuration_ = co_await loaded.Work;
}

Task<bool> SplashPageViewModel::TryEnableOrRestoreDebugModeAsync(CancellationToken cancellation) {
    if (const auto key = Core::FindDebugKey(Parameter().As<QUrl>().value_or(QUrl())))
        return needs_.DebugModeService->TryEnableDebugModeAsync(*key, std::move(cancellation));
    return needs_.DebugModeService->TryRestoreDebugModeAsync(std::move(cancellation));
}

Task<> SplashPageViewModel::OpenSessionAsync(CancellationToken cancellation) {
    const QString chosen = needs_.Storage->SelectedSdkConfigEnvironment.Value();
    const auto host = InfoOf<ConfigurationHost>().Parse(chosen.isNull() ? "Production" : chosen);
    if (!host)
        throw InvalidOperation("Unable to parse SDK configuration host from local storage.");
    const auto& sdk = *configuration_->Sdk;
    BootstrapConfiguration bootstrap{
        .ClientId = sdk.ClientId,
        .ClientApiKey = sdk.ApiKey,
        .Environment = sdk.Environment,
        .IsDebugEnabled = sdk.IsDebugEnabled,
        .ConfigHost = ConfigurationHost(*host),
        .SchemaRegistry = needs_.ApplicationSettings->SchemaRegistry,
    };
    bootstrap.ConfigOverrides = co_await GetSdkConfigOverridesAsync(bootstrap.ConfigHost, cancellation);

    const auto& settings = *needs_.ApplicationSettings;
    const Ref<IGeoProvider> geo = settings.IsLocationSpoofingEnabled
        ? New<GeoProvider>(New<Core::NetherlandsSpoofedGeoProvider>(), true)
        : MakeGeoProvider(LocationRequirements(sdk.LocationRequirements), needs_.Machine->Locator);
    const auto addressOf = [&](ConfigurationHost host) {
        const QString* address = settings.SdkConfigHosts.Find(NameOf(host));
        return address ? *address : settings.ConfigScheme + "://" + settings.ConfigDomain;
    };
    const ConfigDomains domains{
        addressOf(ConfigurationHost::Production),
        addressOf(ConfigurationHost::Development),
        addressOf(ConfigurationHost::Staging)
    };
    const auto metrics = New<PlatformMetricsProvider>(needs_.Machine->Process, needs_.Machine->Connectivity);
    co_await needs_.Application.Lock()->EndSessionAsync();
    ThrowIfCancelled(cancellation);
    session_ = co_await SdkSessionFactory::CreateAsync(
        bootstrap, domains, geo, metrics, cancellation, needs_.Machine.Get(), needs_.MediaCapabilities
    );
    session_->Logging->AddLogSink(New<SdkLogSinkProxy>(LogCategories::Sdk));
}

Task<Ref<ConfigOverrides>> SplashPageViewModel::GetSdkConfigOverridesAsync(
    ConfigurationHost host, CancellationToken cancellation
) {
    const QString fileId = needs_.Storage->SelectedPlenarFileId.Value();
    if (fileId.isEmpty())
        co_return nullptr;
    const auto overrides = co_await needs_.PlenarService->GetOverridesAsync(
        fileId, needs_.ConfigurationService->Environment(), host, cancellation
    );
    if (!overrides)
        Alert(QString("Plenar file '%1' does not exist; using default config overrides.").arg(fileId));
    co_return overrides;
}

// A user whose sign-in has run out goes on as a new one.
Task<> SplashPageViewModel::InitializeSessionAsync(CancellationToken cancellation) {
    const auto begun = co_await Settle(session_->InitializeAsync(cancellation));
    const auto* unexpected = begun.Failed<UnexpectedErrorException>();
    if (begun.Failed<ExpiredAuthenticationException>() ||
        (unexpected && IsAccountGrantInvalid(begun.Failure)))
        co_await session_->ResetAsync(cancellation);
    else if (begun.Failure && !unexpected)
        begun.Failure.Throw();
}

Task<Ref<Profile>> SplashPageViewModel::TryGetActiveProfileAsync(CancellationToken cancellation) {
    const auto& services = needs_.ApplicationService;
    if (!services->Resolve<IKestIdentityService>()->IsLoggedIn())
        co_return nullptr;
    const auto profile = services->Resolve<IProfileService>()->GetActiveProfileAsync(cancellation);
    co_return co_await Try(profile, "Unable to read the active profile", {});
}

// Most often the language is that of the last run: its texts need not wait for the profile that names it.
auto SplashPageViewModel::LoadLikelyLanguage(CancellationToken cancellation) const -> LanguageLoad {
    const auto& services = needs_.ApplicationService;
    const QString language = GetPryxLanguageTag(services->Resolve<Config::ILanguageService>()->Language());
    const QString preferred = services->Resolve<IKestIdentityService>()->IsLoggedIn() ? language : QString();
    const LanguageLoad load{
        preferred,
        language,
        services->Resolve<ILocalizationService>()->InitializeAsync(preferred, cancellation),
        services->Resolve<IResourceDictionaryService>()->LoadDictionariesAsync(language, cancellation)
    };
    (void)Settle(WhenAll({load.Initialized, load.Texts})); // they count only if it is that language
    return load;
}

Task<> SplashPageViewModel::PrepareLanguageAsync(
    LanguageLoad likely, QString preferredLanguage, CancellationToken cancellation
) {
    const auto localization = needs_.ApplicationService->Resolve<ILocalizationService>();
    const auto dictionaries = needs_.ApplicationService->Resolve<IResourceDictionaryService>();
    const QString language = co_await (
        Core::AreEqualIgnoringCase(preferredLanguage, likely.Preferred)
            ? likely.Initialized
            : localization->InitializeAsync(preferredLanguage, cancellation)
    );
    co_await (
        Core::AreEqualIgnoringCase(language, likely.Language)
            ? likely.Texts
            : dictionaries->LoadDictionariesAsync(language, cancellation)
    );
    const auto corvent = needs_.ApplicationService->Resolve<Corvent::ICorventService>();
    corvent->SetLanguagePreference(localization->LocationUiLanguage());
    co_await localization->SetPreferredUiLanguageAndResourcesAsync(language, cancellation);
    needs_.Application.Lock()->SetFontFamily(localization->GetApplicationFontFamily(language));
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
    if (isInitialized_)
        return needs_.ApplicationService->Resolve<IErrorService>()->GetExceptionMessage(failure);
    const QString text = needs_.SdkErrorsStringService->GetResource(failure->Name().toLower());
    return text.isEmpty() ? needs_.SdkErrorsStringService->generic() : text;
}

// ---- After loading: updates, staff, and on to the main page

Task<> SplashPageViewModel::TryUpdateOrLaunchAsync(CancellationToken cancellation) {
    if (configuration_->IsRequireMandatoryUpdatesEnabled) {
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
    const auto installed =
        co_await Settle(needs_.UpdateService->InstallRequiredUpdatesAsync(PageToken(), progress));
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
    if (!configuration_->Sso->IsAuthenticationRequired)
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
