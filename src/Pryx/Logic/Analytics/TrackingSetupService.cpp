/*
 * Prepares tracking at launch: finds out whether this is a first run or an update, registers the
 * variables that events can draw on, then registers the trackers. Fixed values are computed once
 * and captured, while changing ones are registered as functions that ask a service when they are
 * called. The launch check has to come first, because the fixed variables read its two flags and
 * the dates it stores.
 */
#include "TrackingSetupService.h"

#include "Platform/System/Machine.h"
#include "Pryx/Core/EnvironmentHelper.h"
#include "Pryx/Logic/Strings/PaywallStrings.h"
#include "Pryx/Logic/Tracking/ApplicationEnvironment.h"
#include "Pryx/Logic/Tracking/EventNames.h"
#include "Pryx/Logic/Tracking/TrackingLog.h"

namespace Pryx::Logic {

namespace {
namespace Keys = TrackingKeys;

// A missing optional becomes a null Value, so the variable is still registered under its key.
template <class T>
Value OrNull(const std::optional<T>& value) {
    return value ? Value(*value) : Value();
}

// Lets a getter that answers with a task of some other type serve as an asynchronous variable.
template <class T>
Task<Value> AsValueAsync(Task<T> answer) {
    co_return Value(co_await answer);
}

const char* NameOfConnection(System::ConnectionKind kind) {
    using enum System::ConnectionKind;
    if (kind == None)
        return "disconnected";
    // Cellular is reported as wifi, and a kind not tested here falls through to ethernet.
    return kind == Wireless || kind == Cellular ? "wifi" : "ethernet";
}

// Null means that nobody is logged in; an empty list means logged in but without profiles. Null
// entries are left out.
Value GetProfiles(const IKestIdentityService& identity, const IProfileService& service) {
    if (!identity.IsLoggedIn())
        return {};
    auto profiles = Value::Items::Empty();
    for (const Ref<Profile>& profile : service.ProfilesForAnalytics())
        if (profile)
            profiles.Add(profile);
    return profiles;
}
} // namespace

void TrackingSetupService::Initialize() {
    // The flag is set before the work starts, so a second call does nothing, even when the first
    // one ended with an exception.
    if (std::exchange(isInitialized_, true))
        return;
    CheckAppState();
    RegisterFixedVariables();
    RegisterChangingVariables();
    RegisterTrackers();
}

void TrackingSetupService::CheckAppState() {
    LocalStorageService& storage = *needs_.Storage;
    const System::Version current = System::Machine::Current().Package.Version;
    // The stored version and the installation date must be read before the lines below overwrite
    // them, or no launch would look like a first run or an update.
    const auto previous = storage.PreviousLaunchVersion.Value();
    isFirstRun_ = !storage.InstallationDate.Value();
    // With 1.0 stored and 1.1 running this is true; a downgrade counts as well, since the versions
    // need only differ. An installation date without a stored version does not count as an update.
    wasAppUpdated_ = !isFirstRun_ && previous && previous != current;
    storage.CurrentLaunchVersion.SetValue(current);
    if (isFirstRun_)
        storage.InstallationDate.SetValue(Clock::Now());
    if (wasAppUpdated_)
        storage.UpdatedDate.SetValue(Clock::Now());
    // Moves the stored version on once the comparison is done. After going from 1.0 to 1.1, the
    // next launch finds 1.1 on both sides and reports no update.
    if (previous != current)
        storage.PreviousLaunchVersion.SetValue(current);
}

// It links the events of the launch with the telemetry of the requests that were made for it.
QString TrackingSetupService::RegisterCorrelationId() {
    const QString provider = needs_.Configuration->Analytics->Brisca->AppPerformanceCorrelationId;
    if (IsBlank(provider)) {
        Alert("The analytics configuration names no provider of the correlation id.");
        return {};
    }
    const QString id = BriscaStateService::GenerateUuid();
    // The earlier id of this provider is taken out first, so the new one replaces it.
    needs_.Session->Logging->DeregisterCorrelationId(provider);
    needs_.Session->Logging->RegisterCorrelationId(id, provider);
    return id;
}

void TrackingSetupService::RegisterFixedVariables() {
    using Device = Core::EnvironmentHelper;
    const auto add = [this](const char* trackingUrn, const Values& values) {
        // Copies each value into its own function, because the list passed in is gone by the time
        // the function is called.
        for (const auto& entry : values)
            needs_.Tracking->RegisterVariable(trackingUrn, entry.Name, [value = entry.Value] {
                return value;
            });
    };
    const QString environment = needs_.ConfigurationService->Environment();
    const Values global{
        {Keys::Configuration, needs_.Configuration->Analytics},
        {Keys::ContentConfiguration, needs_.Configuration->Content},
        {Keys::AdvertisingId, ""}, // this system has none
        {Keys::AppVersion, GetApplicationVersion(environment)},
        {Keys::ClientPlatform, GetClientPlatform(*needs_.Configuration->Media->Qos)},
        {Keys::PlatformType, "Connected Device"},
        {Keys::Platform, NameOf(Device::DeviceType())},
        {Keys::DeviceType, "Gaming Console"},
        {Keys::Device, Device::DeviceModel()},
        {Keys::ScreenOrientation, "Landscape"},
        {Keys::OsName, Device::OsName()},
        {Keys::OsVersion, Device::OsVersionLong()},
        {Keys::IsFirstRun, isFirstRun_},
        {Keys::CurrentLaunchVersion, System::Machine::Current().Package.Version.ToText()},
        {Keys::DeviceId, Device::DeviceId()},
        {Keys::Environment, environment},
        {Keys::AppPerformanceId, RegisterCorrelationId()},
    };
    // These go under the startup URN, not the application's. The update date is kept in storage,
    // so it can be present in a launch where WasAppUpdated is false.
    const Values startup{
        {Keys::AppInstallDate, OrNull(needs_.Storage->InstallationDate.Value())},
        {Keys::AppUpdatedDate, OrNull(needs_.Storage->UpdatedDate.Value())},
        {Keys::WasAppUpdated, wasAppUpdated_},
    };
    add(AppUrns::AppUrn, global);
    add(AppStartupUrns::StartupUrn, startup);
}

// Co-viewing adds its own: see TrackedGroup.h.
void TrackingSetupService::RegisterChangingVariables() {
    // The functions below capture references to the services and not this object, so they do not
    // depend on its lifetime.
    const auto identity = needs_.Identity;
    const auto navigation = needs_.Navigation;
    const auto deepLink = [links = needs_.DeepLinks] {
        const QUrl link = links->DeepLinkUri();
        return link.isEmpty() ? Value() : Value(link);
    };
    // Searches the history of the main frame, so it also holds on a page that was reached from the
    // login page.
    const auto isInLogIn = [navigation] {
        return navigation->IsNavigationPageInNavigationHistory(
            NavigationFrame::MainFrame, NavigationPage::LogInPage
        );
    };
    const Dict<TrackingVariable> variables{
        {Keys::IsAuthenticated, [identity] { return identity->IsLoggedIn(); }},
        {Keys::SessionInfo, [session = needs_.Session] { return AsValueAsync(session->GetSessionAsync()); }},
        {Keys::NetworkConnection, [line = needs_.Connectivity] { return NameOfConnection(line->Kind()); }},
        {Keys::Language, [service = needs_.Language] { return service->Language(); }},
        {Keys::TimeOfEvent, [] { return Clock::Now(); }},
        {Keys::Profiles, [identity, service = needs_.Profiles] { return GetProfiles(*identity, *service); }},
        {Keys::IsAppInLogIn, isInLogIn},
        {Keys::AdobeMid, [service = needs_.Omniture] { return AsValueAsync(service->GetKnownMidAsync()); }},
        {Keys::DeepLink, deepLink},
        {Keys::PaywallHash, [strings = needs_.PaywallStrings] { return strings->Hash(); }},
        {Keys::ActivitySessionId, [activity = needs_.ActivitySession] { return activity->SessionId(); }},
        {Keys::CurrentPage, [navigation] { return OrNull(navigation->GetCurrentPage()); }},
    };
    needs_.Tracking->RegisterVariables(AppUrns::AppUrn, variables);
}

void TrackingSetupService::RegisterTrackers() {
    const Config::AnalyticsConfiguration& analytics = *needs_.Configuration->Analytics;
    // The log tracker does not depend on the configuration. The Brisca switch below turns on two
    // trackers, one for each generation of events.
    TryRegisterTracker([] { return New<TrackingLog>(); });
    if (analytics.Omniture->IsEnabled)
        TryRegisterTracker([this] { return needs_.OmnitureMapper->CreateOmnitureTracker(); });
    if (analytics.Brisca->IsEnabled) {
        TryRegisterTracker([this] { return needs_.BriscaMapper->CreateBriscaTracker(); });
        TryRegisterTracker([this] { return needs_.LegacyBriscaMapper->CreateBriscaTracker(); });
    }
}

// A mistake in the remote configuration must not keep the application from starting.
void TrackingSetupService::TryRegisterTracker(const std::function<Ref<ITracker>()>& create) {
    // Guarded returns a function, hence the call at the end. The tracker is created inside the
    // guard, so an exception from a mapper is caught just like one from the registration, and the
    // next tracker still gets its turn.
    Guarded("Unable to set up a tracker", [&] { needs_.Tracking->RegisterTracker(create()); })();
}

} // namespace Pryx::Logic
