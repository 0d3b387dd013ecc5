/*
 * Tells the co-viewing API which profile is watching, decides whether co-viewing may be offered,
 * and lets tracking read the current group. The constructor registers the messages and connects
 * the events, and from then on profile changes flow to the API. The enabled check runs local tests
 * first and looks up countries last; on the way it hands over an active profile that the API does
 * not have yet.
 */
#include "TandroService.h"

#include "Pryx/Logic/Account/UserRegions.h"
#include "Pryx/Logic/Diagnostics/Diagnostics.h"
#include "Pryx/Logic/Tracking/EventNames.h"
#include "Pryx/Logic/Tracking/TrackedGroup.h"
#include "Pryx/Logic/Tracking/TrackingKeys.h"
#include "Pryx/Logic/Tracking/TrackingService.h"

namespace Pryx::Logic {

namespace {
Tandro::TandroUserProfile ForGroups(const Profile& profile) {
    const QString none = QUuid().toString(QUuid::WithoutBraces); // the service takes no null
    return {profile.Id, profile.Name, profile.AvatarId.isEmpty() ? none : profile.AvatarId};
}

Value ForReports(const Ref<Tandro::GroupStateResponseItem>& item) {
    if (!item)
        return {};
    const auto group = New<TrackedGroup>();
    group->GroupId = item->GroupState->GroupId;
    group->IsHost = item->IsHost();
    return group;
}
} // namespace

TandroService::TandroService(Needs needs) : needs_(std::move(needs)) {
    Api()->RegisterMessages();
    Api()->ErrorOccurred.Connect(this, [](Tandro::TandroErrorOccurred& e) {
        Core::Logger::Current()->Log(e.Message, LogCategories::Tandro, Core::LogLevel::Warning);
    });
    needs_.Profiles->ActiveProfileChanged.Connect(this, [this](ProfileChange& e) { SetProfile(e.Profile); });
    needs_.Profiles->ProfileUpdated.Connect(this, [this](ProfileChange& e) {
        Api()->UpdateProfile(ForGroups(*e.Profile), e.Profile->IsKidsModeEnabled);
    });
    if (needs_.Tracking) {
        // The lambda holds its own reference to the API and asks for the group when it is called,
        // so a report gets the group of that moment, or an empty value outside a group.
        const TrackingVariable group = [api = Api()] { return ForReports(api->GetCurrentGroup()); };
        needs_.Tracking->RegisterVariable(AppUrns::AppUrn, TrackingKeys::CurrentTandro, group);
    }
}

void TandroService::SetProfile(const Ref<Profile>& profile) {
    // Kept so that TryIsEnabledAsync can tell whether the API already has the active profile.
    profileId_ = profile ? profile->Id : QString();
    Api()->SetProfile(profile ? std::optional(ForGroups(*profile)) : std::nullopt);
}

Task<bool> TandroService::TryIsEnabledAsync(CancellationToken cancellation) {
    const QString option = needs_.Storage->SelectedTandroOption.Value().toLower();
    // Forcing skips only the country check: the API must still be enabled and the profile must
    // still allow it.
    const bool isForced = option == "enable";
    if ((!isForced && option != "config") || !Api()->IsEnabled())
        co_return false;
    if (needs_.Profiles->IsInKidsMode() || !needs_.Profiles->IsTandroEnabled())
        co_return false;
    if (const auto active = needs_.Profiles->ActiveProfile(); active->Id != profileId_)
        SetProfile(active); // a profile that comes with the session raises no event
    if (isForced)
        co_return true;
    co_return co_await Try(
        IsAllowedHereAsync(cancellation), "Unable to determine if Tandro is enabled.", false
    );
}

// Both count: where the account is registered, and where the device is.
Task<bool> TandroService::IsAllowedHereAsync(CancellationToken cancellation) {
    const auto registered = needs_.Regions->GetRegistrationLocationAsync(cancellation);
    const auto current = needs_.Regions->GetSessionLocationAsync(cancellation);
    co_await WhenAll({registered, current});
    // A block wins over an allowance, and the allow list counts only when it is switched on. With
    // DE alone on that list, an account registered in DE on a device in FR is refused.
    const auto isAllowed = [&rules = *needs_.Configuration](const QString& country) {
        return !Contains(rules.BlockedCountryCodes, country, Qt::CaseInsensitive) &&
            (!rules.EnableAllowList || Contains(rules.AllowedCountryCodes, country, Qt::CaseInsensitive));
    };
    co_return isAllowed(co_await registered) && isAllowed(co_await current);
}

} // namespace Pryx::Logic
