#pragma once
// What the device that plays the sound can do.

#include "Platform/Streaming/AudioOutput.h"

namespace Pryx::Media::Audio {

ENUM(SupportedAudioType, Atmos, MultiChannel, TwoChannel, Unknown) // the best first

struct AudioDevice {
    QString DeviceId;
    Audio::SupportedAudioType SupportedAudioType = SupportedAudioType::Unknown;
};

struct AudioHelper {
    static Task<AudioDevice> GetAudioDeviceAsync(CancellationToken cancellation = {});
    static SupportedAudioType TypeOf(const Streaming::AudioOutput& output);
};

} // namespace Pryx::Media::Audio
