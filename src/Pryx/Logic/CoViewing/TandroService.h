#pragma once
// TandroService: keeps the co-viewing API informed of who is watching, and reports informed of the group.

#include "ITandroService.h"
#include "Pryx/Config/PlaybackConfiguration.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Storage/LocalStorageService.h"

namespace Pryx::Logic {

class IUserRegions;
class TrackingService;

class TandroService : public Object, public ITandroService {
public:
    struct Needs {
        Ref<Tandro::ITandroApi> Api;
        Ref<IProfileService> Profiles;
        Ref<IUserRegions> Regions;
        Ref<LocalStorageService> Storage;
        Ref<Config::TandroConfiguration> Configuration;
        Ref<TrackingService> Tracking; // may be absent
    };
    explicit TandroService(Needs needs);

    const Ref<Tandro::ITandroApi>& Api() const override { return needs_.Api; }
    Task<bool> TryIsEnabledAsync(CancellationToken cancellation) override;

private:
    void SetProfile(const Ref<Profile>& profile);
    Task<bool> IsAllowedHereAsync(CancellationToken cancellation);

    const Needs needs_;
    QString profileId_; // of the profile that the API has
};

} // namespace Pryx::Logic
