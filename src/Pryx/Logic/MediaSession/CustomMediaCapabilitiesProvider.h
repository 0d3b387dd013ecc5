/*
 * Declares a capabilities provider that keeps a snapshot of what the device can do and answers
 * most questions from it without waiting. InitializeAsync comes first,
 * RefreshMediaCapabilitiesAsync renews the snapshot, and the getters combine it with the display,
 * the configuration and the user's preferences. The two overrides at the end of the public part
 * give the service client the same restricted view.
 */
#pragma once
// CustomMediaCapabilitiesProvider: which formats this user gets on this device, given its outputs, its
// content protection, the configuration and the user's limit on data. Until it is initialized it promises
// nothing.

#include "Pryx/Config/FeatureConfiguration.h"
#include "Pryx/Config/MediaConfiguration.h"
#include "Pryx/Media/Protection/ProtectionManager.h"
#include "Pryx/Media/Sdk/MediaCapabilitiesProvider.h"
#include "UserMediaPreferencesStorageService.h"

namespace Pryx::Logic {

// Undetermined means that no query was made, which differs from a query that was answered with no.
ENUM(PlayReadyProtectionSupportType, Supported, NotSupported, Undetermined)

class CustomMediaCapabilitiesProvider : public Pryx::Media::Sdk::MediaCapabilitiesProvider {
    using AudioType = Pryx::Media::Audio::SupportedAudioType;
    using Support = PlayReadyProtectionSupportType;

public:
    // The preferences are required; the hardware may be left at its default.
    explicit CustomMediaCapabilitiesProvider(
        Ref<UserMediaPreferencesStorageService> userMediaPreferences,
        Pryx::Media::Sdk::MediaHardware hardware = {}
    );

    // Keeps both configurations for later refreshes, so neither may be null.
    Task<> InitializeAsync(
        Ref<Config::SdkConfiguration> sdkConfiguration,
        Ref<Config::MediaConfiguration> mediaConfiguration,
        CancellationToken cancellation = {}
    );
    // After InitializeAsync has begun. True when anything has changed.
    Task<bool> RefreshMediaCapabilitiesAsync(
        bool refreshProtectionCapabilities, CancellationToken cancellation
    );
    // Asks for UHD alone and stores the answer in the snapshot, without reporting whether it has
    // changed.
    Task<Support> GetUhdProtectionSupportAsync(CancellationToken cancellation);

    bool IsInitialized() const { return isInitialized_; }
    // The display is consulted only after MayShowHdr agrees, so HDR that cannot be protected is
    // not offered.
    bool IsDolbyVisionSupported() const { return MayShowHdr() && Hardware.Display->IsDolbyVisionSupported(); }
    bool IsHdr10Supported() const { return MayShowHdr() && Hardware.Display->IsHdr10Supported(); }
    bool IsUhdSupported() const;
    bool IsHdSupported() const;
    bool IsDolby51Supported() const;
    bool IsDolbyAtmosSupported() const;
    // What the user gets after the data limit, which can be less than the device can play.
    AudioType SupportedAudioType() const { return state_.Audio; }
    Support UhdProtectionSupport() const { return state_.Uhd; }
    Support FullHdProtectionSupport() const { return state_.FullHd; }
    Support HdProtectionSupport() const { return state_.Hd; }
    bool ForceHardwareDrmAndCbcEncryption() const;

    std::vector<Kest::Sdk::Media::HdrType> GetSupportedHdrTypes() override;
    Task<bool> SupportsAtmosAsync(CancellationToken cancellation) override;

private:
    using Tier = Ref<Pryx::Media::Protection::IProtectionManager>; // absent when it is not to be asked

    // The part of the answers that RefreshMediaCapabilitiesAsync compares. A new field joins that
    // comparison through the defaulted operator, but UpdateProtectionAsync sets the fields by
    // position and must follow their order.
    struct State {
        AudioType Audio = AudioType::Unknown;
        Support Uhd = Support::Undetermined;
        Support FullHd = Support::Undetermined;
        Support Hd = Support::Undetermined;

        bool operator==(const State&) const = default;
    };

    // Returns an empty tier when the query is missing or disabled.
    Tier MakeTier(const Ref<Config::PlayReadyQueryConfiguration>& query, const char* playReadyNamespace)
        const;
    static Task<Support> QueryAsync(Tier tier, bool refresh, CancellationToken cancellation);
    Task<Support> QueryUhdAsync(bool refresh, CancellationToken cancellation);
    Task<> UpdateAudioAsync(CancellationToken cancellation);
    Task<> UpdateProtectionAsync(bool refresh, CancellationToken cancellation);
    // Common condition of both HDR formats, and through them of IsUhdSupported.
    bool MayShowHdr() const;
    bool HasSurroundDevice() const;
    bool Allows(DataUsageType usage) const; // the user's limit is this one or a laxer one
    void AlertUnlessInitialized(const char* member) const;

    Ref<UserMediaPreferencesStorageService> preferences_;
    // Both configurations are null until InitializeAsync, so readers first test isInitialized_ or
    // something that implies it.
    Ref<Config::SdkConfiguration> sdkConfiguration_;
    Ref<Config::MediaConfiguration> mediaConfiguration_;
    // One manager for each quality, each with its own query and key system name.
    Tier uhd_;
    Tier fullHd_;
    Tier hd_;
    // What the device itself can play, before the data limit. HasSurroundDevice and the Atmos
    // check need this value.
    AudioType deviceAudio_ = AudioType::Unknown;
    State state_;
    // Becomes true at the end of the first successful refresh and is not reset.
    bool isInitialized_ = false;
};

} // namespace Pryx::Logic
