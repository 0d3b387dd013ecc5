/*
 * Connects storage, preferences and configuration to a capabilities provider and puts a track
 * selection provider on top. Asynchronous calls are run to their end, so a test can use plain
 * statements. LimitData changes the stored data usage and refreshes the provider that the
 * constructor has already initialized.
 */
#pragma once
// Viewer: somebody's settings, on a device whose sound and display the test chooses.

#include "Platform/System/Machine.h"
#include "Platform/Testing/Testing.h"
#include "Pryx/Logic/MediaSession/MediaTrackSelectionProvider.h"

namespace Testing {

struct Viewer {
    using AudioType = Pryx::Media::Audio::SupportedAudioType;

    explicit Viewer(AudioType audio = AudioType::TwoChannel, Pryx::Media::Sdk::MediaHardware hardware = {}) {
        // Replaces the audio callback in the caller's hardware; its other members pass through
        // unchanged.
        hardware.GetAudioDeviceAsync = [audio] {
            return Async([audio]() -> Task<Pryx::Media::Audio::AudioDevice> {
                co_return Pryx::Media::Audio::AudioDevice{"", audio};
            });
        };
        // Set before InitializeAsync receives the configuration.
        Configuration->IsAtmosEnabled = true;
        Capabilities = New<Pryx::Logic::CustomMediaCapabilitiesProvider>(Preferences, hardware);
        Tracks = New<Pryx::Logic::MediaTrackSelectionProvider>(Capabilities);
        RunToEnd(Capabilities->InitializeAsync(New<Pryx::Config::SdkConfiguration>(), Configuration));
    }

    // True when the capabilities have changed.
    bool LimitData(Pryx::Logic::DataUsageType usage) const {
        Storage->DataUsageType.SetValue(usage);
        return RunToEnd(Capabilities->RefreshMediaCapabilitiesAsync(false, {}));
    }

    // Members are initialized in the order of declaration: Storage needs Settings, and Preferences
    // needs both, so these must stay in this order.
    const Ref<System::ISettings> Settings = System::MakeSettings();
    const Ref<Pryx::Logic::LocalStorageService> Storage = New<Pryx::Logic::LocalStorageService>(Settings);
    const Ref<Pryx::Logic::UserMediaPreferencesStorageService> Preferences =
        New<Pryx::Logic::UserMediaPreferencesStorageService>(Settings, Storage);
    const Ref<Pryx::Config::MediaConfiguration> Configuration = New<Pryx::Config::MediaConfiguration>();
    Ref<Pryx::Logic::CustomMediaCapabilitiesProvider> Capabilities;
    Ref<Pryx::Logic::MediaTrackSelectionProvider> Tracks;
};

} // namespace Testing
