#pragma once
// FreeWheelExtensions: the ads of a break, and the beacons that report what the viewer saw and did.

#include "FreeWheelAdvertisement.h"
#include "Platform/System/HttpClient.h"

namespace Pryx::Media::Advertising::FreeWheel {

struct FreeWheelExtensions {
    using Selector =
        std::function<Ref<FWCreativeRendition>(const List<Ref<FWCreativeRendition>>& candidates)>;
    using Predicate = std::function<bool(const FWEventCallback& callback)>;

    // Leaves out references to what the response lacks, and those for which the selector chooses nothing.
    static List<Ref<FreeWheelAdvertisement>> GetAdResources(
        const FWAdResponse& response, const Ref<FWTemporalAdSlot>& slot, const Selector& selector
    );

    // All requests of an event go out side by side. The task ends with the last, and fails as the first that
    // has failed. An ad without a callback for the event reports to its generic ones.
    static Task<> TrackEventsAsync(
        const Ref<System::IHttpClient>& http,
        const FWTemporalAdSlot& slot,
        FWCallbackType type,
        const QString& name
    );
    static Task<> TrackEventsAsync(
        const Ref<System::IHttpClient>& http,
        const FreeWheelAdvertisement& ad,
        FWCallbackType type,
        const QString& name
    );
    static Task<> TrackEventsAsync(
        const Ref<System::IHttpClient>& http,
        const FreeWheelAdvertisement& ad,
        FWCallbackType type,
        const Predicate& predicate
    );
};

} // namespace Pryx::Media::Advertising::FreeWheel
