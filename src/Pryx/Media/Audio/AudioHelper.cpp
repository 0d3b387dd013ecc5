#include "AudioHelper.h"

namespace Pryx::Media::Audio {

Task<AudioDevice> AudioHelper::GetAudioDeviceAsync(CancellationToken cancellation) {
    const auto output = co_await Wait(Streaming::FindAudioOutputAsync(), cancellation);
    co_return AudioDevice{output.Name, TypeOf(output)};
}

// No sound server tells whether a device takes spatial sound, so nothing counts as Atmos.
SupportedAudioType AudioHelper::TypeOf(const Streaming::AudioOutput& output) {
    if (output.Channels > 2)
        return SupportedAudioType::MultiChannel;
    return output.Channels == 2 ? SupportedAudioType::TwoChannel : SupportedAudioType::Unknown;
}

} // namespace Pryx::Media::Audio
