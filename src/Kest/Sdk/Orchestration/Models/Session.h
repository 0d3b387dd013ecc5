#pragma once
// The session as the service sees it: device, location, experiments, and whose it is.

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk::Orchestration::Models {

struct SessionAccount : RecordOf<SessionAccount> {
    QString Id;

    RECORD(FIELD(Id, "id"))
};

struct Device : RecordOf<Device> {
    QString Id;
    QString Platform;

    RECORD(FIELD(Id, "id"), FIELD(Platform, "platform"))
};

struct Experiment : RecordOf<Experiment> {
    QString FeatureId;
    QString VariantId;
    std::optional<int> Version;

    RECORD(FIELD(FeatureId, "featureId"), FIELD(VariantId, "variantId"), FIELD(Version, "version", OmitNull))
};

struct HomeLocation : RecordOf<HomeLocation> {
    QString CountryCode;

    RECORD(FIELD(CountryCode, "countryCode"))
};

struct SessionIdentity : RecordOf<SessionIdentity> {
    QString Id;

    RECORD(FIELD(Id, "id"))
};

struct Location : RecordOf<Location> {
    std::optional<int> Asn; // autonomous system
    QString ConnectionType;
    QString CountryCode;
    std::optional<int> Dma; // designated market area
    QString RegionName;
    QString Type;
    QString ZipCode;

    RECORD(
        FIELD(Asn, "asn", OmitNull),
        FIELD(ConnectionType, "connectionType"),
        FIELD(CountryCode, "countryCode"),
        FIELD(Dma, "dma", OmitNull),
        FIELD(RegionName, "regionName"),
        FIELD(Type, "type"),
        FIELD(ZipCode, "zipCode")
    )
};

struct Portability : RecordOf<Portability> {
    QString CountryCode;
    QString Type;

    RECORD(FIELD(CountryCode, "countryCode"), FIELD(Type, "type"))
};

struct PreferredMaturityRating : RecordOf<PreferredMaturityRating> {
    int ImpliedMaturityRating = 0;
    QString RatingSystem;

    RECORD(FIELD(ImpliedMaturityRating, "impliedMaturityRating"), FIELD(RatingSystem, "ratingSystem"))
};

struct SessionLiveAndUnratedContent : RecordOf<SessionLiveAndUnratedContent> {
    bool Enabled = false;

    RECORD(FIELD(Enabled, "enabled"))
};

struct SessionParentalControls : RecordOf<SessionParentalControls> {
    Ref<SessionLiveAndUnratedContent> LiveAndUnratedContent;

    RECORD(FIELD(LiveAndUnratedContent, "liveAndUnratedContent"))
};

struct SessionProfile : RecordOf<SessionProfile> {
    QString Id;
    Ref<SessionParentalControls> ParentalControls;

    RECORD(FIELD(Id, "id"), FIELD(ParentalControls, "parentalControls"))
};

// Without a user, Account, Identity and Profile are absent.
struct Session : RecordOf<Session> {
    Ref<SessionAccount> Account;
    Ref<Device> Device;
    List<QString> Entitlements;
    List<Ref<Experiment>> Experiments;
    Ref<HomeLocation> HomeLocation;
    Ref<SessionIdentity> Identity;
    bool InSupportedLocation = false;
    bool IsSubscriber = false;
    Ref<Location> Location;
    QString PartnerName;
    Ref<Portability> PortabilityLocation;
    Ref<PreferredMaturityRating> PreferredMaturityRating;
    Ref<SessionProfile> Profile;
    QString SessionId;

    RECORD(
        FIELD(Account, "account"),
        FIELD(Device, "device"),
        FIELD(Entitlements, "entitlements"),
        FIELD(Experiments, "experiments"),
        FIELD(HomeLocation, "homeLocation"),
        FIELD(Identity, "identity"),
        FIELD(InSupportedLocation, "inSupportedLocation"),
        FIELD(IsSubscriber, "isSubscriber"),
        FIELD(Location, "location"),
        FIELD(PartnerName, "partnerName"),
        FIELD(PortabilityLocation, "portabilityLocation"),
        FIELD(PreferredMaturityRating, "preferredMaturityRating"),
        FIELD(Profile, "profile"),
        FIELD(SessionId, "sessionId")
    )
};

} // namespace Kest::Sdk::Orchestration::Models
