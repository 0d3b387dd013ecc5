#pragma once
// ITandroPlayback: what a playback needs of the group that watches it together.

#include "Platform/Foundation/Foundation.h"
#include "Pryx/Media/Tandro/TandroMembership.h"

namespace Pryx::Config {
struct TandroConfiguration;
}

namespace Pryx::Media {
class IMediaAddIns;
namespace Tandro {
class ITandroApi;
}
} // namespace Pryx::Media

namespace Pryx::Logic {

using Pryx::Media::Tandro::TandroMembership;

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

class TandroPlayback : public Object, public ITandroPlayback {
public:
    TandroPlayback(Ref<Pryx::Media::Tandro::ITandroApi> api, Ref<Config::TandroConfiguration> configuration);

    std::optional<TandroPosition> GetPosition(const QUuid& groupId) const override;
    TimeSpan GetWeightedLatency() const override;
    Ref<Pryx::Media::IMediaAddIns> CreateAddIn(
        const TandroMembership& member, bool hasNegativeStereotypeAdvisory, std::function<Task<>()> prepare
    ) override;

private:
    const Ref<Pryx::Media::Tandro::ITandroApi> api_;
    const Ref<Config::TandroConfiguration> configuration_;
};

} // namespace Pryx::Logic
