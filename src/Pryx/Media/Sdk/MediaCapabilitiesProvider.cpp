/*
 * Answers the service client's questions about formats from the display's current mode, the audio
 * device and the device type. The HDCP level is reported as Unknown without asking anything.
 */
#include "MediaCapabilitiesProvider.h"

#include "Pryx/Core/EnvironmentHelper.h"

namespace Pryx::Media::Sdk {

using Kest::Sdk::Media::HdcpSecurityLevel;
using Kest::Sdk::Media::HdrType;
using Kest::Sdk::Media::SupportedCodec;

std::vector<HdrType> MediaCapabilitiesProvider::GetSupportedHdrTypes() {
    // Without a current mode, the flags of a default-constructed one decide.
    const auto mode = Hardware.Display->CurrentMode().value_or(Hdmi::HdmiDisplayMode());
    std::vector<HdrType> types;
    if (mode.IsDolbyVisionLowLatencySupported)
        types.push_back(HdrType::DolbyVision);
    if (mode.IsSmpte2084Supported)
        types.push_back(HdrType::Hdr10);
    return types;
}

Task<std::vector<SupportedCodec>> MediaCapabilitiesProvider::GetSupportedCodecsAsync(CancellationToken) {
    std::vector codecs{SupportedCodec::H264};
    if (Core::EnvironmentHelper::ActualDeviceType() == Core::DeviceType::Xbox)
        codecs.push_back(SupportedCodec::H265);
    co_return codecs;
}

Task<bool> MediaCapabilitiesProvider::SupportsAtmosAsync(CancellationToken cancellation) {
    const auto device = co_await GetAudioDeviceAsync(cancellation);
    co_return device.SupportedAudioType == Audio::SupportedAudioType::Atmos;
}

Task<HdcpSecurityLevel> MediaCapabilitiesProvider::GetHdcpSecurityLevelAsync(CancellationToken) {
    co_return HdcpSecurityLevel::Unknown;
}

Task<Audio::AudioDevice> MediaCapabilitiesProvider::GetAudioDeviceAsync(CancellationToken cancellation) {
    // Callers who arrive while a question is pending share it. A completed one is replaced, so its
    // answer is not reused for later calls.
    if (!asking_ || asking_->IsCompleted())
        asking_ = Hardware.GetAudioDeviceAsync();
    // The token goes to this caller's wait, not to the shared question.
    return Wait(*asking_, std::move(cancellation));
}

} // namespace Pryx::Media::Sdk
