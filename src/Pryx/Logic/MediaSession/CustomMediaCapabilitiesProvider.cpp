/*
 * Works out the formats on offer by combining device answers with configuration and the user's
 * data limit. InitializeAsync builds one protection manager for each configured quality and runs
 * the first refresh, and later refreshes ask again and report whether the result differs. The
 * answers are kept in state_ and deviceAudio_, while the data limit is read anew whenever a
 * property is asked, except for state_.Audio, which keeps the limit of the last refresh.
 */
#include "CustomMediaCapabilitiesProvider.h"

#include "Pryx/Core/EnvironmentHelper.h"

namespace Pryx::Logic {

using namespace Pryx::Media::Protection;
using Core::DeviceType;
using Core::EnvironmentHelper;

CustomMediaCapabilitiesProvider::CustomMediaCapabilitiesProvider(
    Ref<UserMediaPreferencesStorageService> userMediaPreferences, Pryx::Media::Sdk::MediaHardware hardware
)
    : MediaCapabilitiesProvider(std::move(hardware)),
      preferences_(std::move(userMediaPreferences)) {
    Require("userMediaPreferences", preferences_);
}

// ---- Asking the device

Task<> CustomMediaCapabilitiesProvider::InitializeAsync(
    Ref<Config::SdkConfiguration> sdkConfiguration,
    Ref<Config::MediaConfiguration> mediaConfiguration,
    CancellationToken cancellation
) {
    REQUIRE(sdkConfiguration, mediaConfiguration);
    sdkConfiguration_ = sdkConfiguration;
    mediaConfiguration_ = mediaConfiguration;
    // Without this section no managers are made here, and a missing manager is answered with
    // Undetermined.
    if (const auto& playReady = mediaConfiguration->PlayReady) {
        uhd_ = MakeTier(playReady->UhdQuery, PlayReadyHardwareNamespace);
        fullHd_ = MakeTier(playReady->FullHdQuery, PlayReadyHardwareRecommendationNamespace);
        hd_ = MakeTier(playReady->HdQuery, PlayReadyRecommendationNamespace);
    }
    co_await RefreshMediaCapabilitiesAsync(true, cancellation);
}

Task<bool> CustomMediaCapabilitiesProvider::RefreshMediaCapabilitiesAsync(
    bool refreshProtectionCapabilities, CancellationToken cancellation
) {
    // The configuration is set at the start of InitializeAsync, so its own call below passes this
    // check.
    if (!mediaConfiguration_)
        throw InvalidOperation("InitializeAsync must be called prior to RefreshMediaCapabilitiesAsync.");
    // A copy to compare with at the end. A changed audio device that the data limit hides does not
    // count: going from MultiChannel to Atmos under a Moderate limit leaves state_.Audio at
    // MultiChannel.
    const State before = state_;
    const auto audio = UpdateAudioAsync(cancellation);
    const auto protection = UpdateProtectionAsync(refreshProtectionCapabilities, cancellation);
    co_await WhenAll({audio, protection});
    // Set only after both parts have succeeded. If the first refresh throws, the properties that
    // test this flag stay false.
    isInitialized_ = true;
    co_return state_ != before;
}

Task<PlayReadyProtectionSupportType> CustomMediaCapabilitiesProvider::GetUhdProtectionSupportAsync(
    CancellationToken cancellation
) {
    // Renews this one answer without forcing a new query. The coarser qualities keep their values,
    // even if this one has changed.
    state_.Uhd = co_await QueryUhdAsync(false, cancellation);
    co_return state_.Uhd;
}

Task<> CustomMediaCapabilitiesProvider::UpdateAudioAsync(CancellationToken cancellation) {
    deviceAudio_ = (co_await GetAudioDeviceAsync(cancellation)).SupportedAudioType;
    // With an Atmos device, Automatic gives Atmos, Moderate gives MultiChannel and a stricter
    // limit gives TwoChannel. With a stereo device, Moderate gives TwoChannel.
    state_.Audio = Allows(DataUsageType::Automatic)              ? deviceAudio_
        : Allows(DataUsageType::Moderate) && HasSurroundDevice() ? AudioType::MultiChannel
                                                                 : AudioType::TwoChannel;
}

// What protects a finer picture protects the coarser ones too.
Task<> CustomMediaCapabilitiesProvider::UpdateProtectionAsync(bool refresh, CancellationToken cancellation) {
    // Asks from finest to coarsest and stops at the first Supported. If UHD is NotSupported and
    // Full HD is Supported, HD becomes Supported without a query. Undetermined does not stop the
    // search.
    const Support uhd = co_await QueryUhdAsync(refresh, cancellation);
    Support fullHd = uhd;
    if (fullHd != Support::Supported)
        fullHd = co_await QueryAsync(fullHd_, refresh, cancellation);
    Support hd = fullHd;
    if (hd != Support::Supported)
        hd = co_await QueryAsync(hd_, refresh, cancellation);
    // The audio value is read here, after the waits, so a result that UpdateAudioAsync has stored
    // meanwhile is kept.
    state_ = {state_.Audio, uhd, fullHd, hd};
}

CustomMediaCapabilitiesProvider::Tier CustomMediaCapabilitiesProvider::MakeTier(
    const Ref<Config::PlayReadyQueryConfiguration>& query, const char* playReadyNamespace
) const {
    // A missing or disabled query gives an empty tier, which QueryAsync never asks.
    if (!query || !query->IsEnabled)
        return {};
    return New<ProtectionManager>(
        ProtectionCapabilityQuery{
            query->QueryString, playReadyNamespace, query->QueryTimeout, query->QueryRequestDelay
        },
        Hardware.Protection
    );
}

Task<PlayReadyProtectionSupportType> CustomMediaCapabilitiesProvider::QueryAsync(
    Tier tier, bool refresh, CancellationToken cancellation
) {
    if (!tier)
        co_return Support::Undetermined;
    const auto answer = co_await tier->GetProtectionCapabilityResultAsync(refresh, cancellation);
    // Only Probably counts as support. Every other answer becomes NotSupported, while Undetermined
    // is kept for a tier that was not asked.
    co_return answer == ProtectionCapabilityResult::Probably ? Support::Supported : Support::NotSupported;
}

Task<PlayReadyProtectionSupportType> CustomMediaCapabilitiesProvider::QueryUhdAsync(
    bool refresh, CancellationToken cancellation
) {
    // On other devices, or with a display that has neither HDR format, the empty tier makes UHD
    // Undetermined and the search goes on with Full HD.
    const bool isHdrTelevision = EnvironmentHelper::ActualDeviceType() == DeviceType::Xbox &&
        (Hardware.Display->IsHdr10Supported() || Hardware.Display->IsDolbyVisionSupported());
    return QueryAsync(isHdrTelevision ? uhd_ : Tier(), refresh, std::move(cancellation));
}

// ---- What follows from the answers

bool CustomMediaCapabilitiesProvider::Allows(DataUsageType usage) const {
    const DataUsageType limit = preferences_->DataUsageType();
    // Automatic lets everything through, another limit only its own level. Moderate thus allows
    // Moderate but not Automatic.
    return limit == DataUsageType::Automatic || limit == usage;
}

bool CustomMediaCapabilitiesProvider::MayShowHdr() const {
    // The flag is tested first because sdkConfiguration_ is null until InitializeAsync has been
    // called.
    return isInitialized_ && state_.Uhd == Support::Supported && sdkConfiguration_->IsHdrContentAvailable;
}

bool CustomMediaCapabilitiesProvider::HasSurroundDevice() const {
    return deviceAudio_ == AudioType::Atmos || deviceAudio_ == AudioType::MultiChannel;
}

bool CustomMediaCapabilitiesProvider::IsUhdSupported() const {
    return (IsDolbyVisionSupported() || IsHdr10Supported()) && Allows(DataUsageType::Automatic);
}

bool CustomMediaCapabilitiesProvider::IsHdSupported() const {
    // Undetermined passes: only a plain NotSupported rules HD out.
    return state_.Hd != Support::NotSupported && Allows(DataUsageType::Moderate);
}

bool CustomMediaCapabilitiesProvider::IsDolby51Supported() const {
    return isInitialized_ && HasSurroundDevice() && Allows(DataUsageType::Moderate);
}

bool CustomMediaCapabilitiesProvider::IsDolbyAtmosSupported() const {
    // Asks for the device's own audio type, not state_.Audio. The initialization test must stay in
    // front, as it guards the configuration pointer.
    return isInitialized_ && mediaConfiguration_->IsAtmosEnabled && deviceAudio_ == AudioType::Atmos &&
        Allows(DataUsageType::Automatic);
}

bool CustomMediaCapabilitiesProvider::ForceHardwareDrmAndCbcEncryption() const {
    // FullHd can be Supported only after a manager has been built from the configuration, so
    // mediaConfiguration_ is set by the time it is read.
    return EnvironmentHelper::ActualDeviceType() == DeviceType::Desktop && Hardware.IsHardwareDrmSupported &&
        Hardware.IsHardwareCbcsEncryptionSupported && state_.FullHd == Support::Supported &&
        mediaConfiguration_->PlayReady && mediaConfiguration_->PlayReady->PreferFullHdIfSupported;
}

// ---- For the service client

std::vector<Kest::Sdk::Media::HdrType> CustomMediaCapabilitiesProvider::GetSupportedHdrTypes() {
    AlertUnlessInitialized("GetSupportedHdrTypes");
    // The display's formats are passed on only if UHD protection and the configuration allow HDR.
    // Otherwise the list is empty.
    if (!MayShowHdr())
        return {};
    return MediaCapabilitiesProvider::GetSupportedHdrTypes();
}

Task<bool> CustomMediaCapabilitiesProvider::SupportsAtmosAsync(CancellationToken) {
    AlertUnlessInitialized("SupportsAtmosAsync");
    co_return IsDolbyAtmosSupported();
}

void CustomMediaCapabilitiesProvider::AlertUnlessInitialized(const char* member) const {
    if (!isInitialized_)
        Alert(
            QString("InitializeAsync must be called on ICustomMediaCapabilitiesProvider prior to calling %1.")
                .arg(member)
        );
}

} // namespace Pryx::Logic
