#pragma once
// MediaCapabilitiesProvider: what this device can decode and show, as the service client asks for it.

#include "Kest/Sdk/Media/MediaDescriptor.h"
#include "Pryx/Media/Audio/AudioHelper.h"
#include "Pryx/Media/Hdmi/DisplayModeHelper.h"
#include "Pryx/Media/Protection/ProtectionCapabilities.h"

namespace Pryx::Media::Sdk {

// Whom to ask. As it stands, this machine.
struct MediaHardware {
    Ref<Hdmi::DisplayModeHelper> Display = New<Hdmi::DisplayModeHelper>();
    std::function<Task<Audio::AudioDevice>()> GetAudioDeviceAsync = [] {
        return Audio::AudioHelper::GetAudioDeviceAsync();
    };
    Ref<Protection::IProtectionCapabilities> Protection = New<Protection::MachineProtectionCapabilities>();
    bool IsHardwareDrmSupported = false;
    bool IsHardwareCbcsEncryptionSupported = false;
};

class MediaCapabilitiesProvider : public Object, public Kest::Sdk::Media::IMediaCapabilitiesProvider {
public:
    explicit MediaCapabilitiesProvider(MediaHardware hardware = {}) : Hardware(std::move(hardware)) {}

    const MediaHardware Hardware;

    std::vector<Kest::Sdk::Media::HdrType> GetSupportedHdrTypes() override;
    Task<std::vector<Kest::Sdk::Media::SupportedCodec>> GetSupportedCodecsAsync(CancellationToken) override;
    bool SupportsMultiCodecMaster() override { return false; }
    Task<bool> SupportsAtmosAsync(CancellationToken cancellation) override;
    Task<Kest::Sdk::Media::HdcpSecurityLevel> GetHdcpSecurityLevelAsync(CancellationToken) override;

protected:
    Task<Audio::AudioDevice> GetAudioDeviceAsync(CancellationToken cancellation);

private:
    std::optional<Task<Audio::AudioDevice>> asking_; // the sound server gets one question at a time
};

} // namespace Pryx::Media::Sdk
