#pragma once
// ITandroPlayback: what a playback needs of the group that watches it together.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Media {
class IMediaAddIns;
}

namespace Pryx::Logic {

struct TandroMembership {
    QUuid GroupId;
    QUuid PlayheadId;
    QUuid GroupProfileId;
    QUuid GroupDeviceId;
};

struct TandroPosition { // from the group's last play-head message
    TimeSpan Position{};
    bool IsPlaying = false;
    TimeSpan TimeSinceCreation{};
};

class ITandroPlayback {
public:
    virtual ~ITandroPlayback() = default;

    virtual std::optional<TandroPosition> GetPosition(const QUuid& groupId) const = 0;
    virtual TimeSpan GetWeightedLatency() const = 0;

    // It keeps the player with the group, and starts it when the preparation has ended.
    virtual Ref<Pryx::Media::IMediaAddIns> CreateAddIn(
        const TandroMembership& member, bool hasNegativeStereotypeAdvisory, std::function<Task<>()> prepare
    ) = 0;
};

} // namespace Pryx::Logic
