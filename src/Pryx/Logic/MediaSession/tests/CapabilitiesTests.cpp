/*
 * Checks which formats a device offers, depending on its family, its content protection and the
 * limit on data, and how a display mode is requested. Two scripted classes stand for the hardware:
 * a display that accepts each mode at once, and a protection that supports everything or nothing.
 * The device family is set on the machine shared by the process, so it is put back at the end.
 */
#include "Viewer.h"

using namespace Pryx::Logic;
using namespace Pryx::Media::Hdmi;
using namespace Pryx::Media::Protection;
using Testing::Viewer;

namespace {
struct Display : Object, IHdmiDisplayInformation {
    // Not in order of speed, so taking the first or the last mode would not give 60 hertz.
    std::vector<HdmiDisplayMode> Modes{{{}, 120, true, true}, {{}, 24, true}, {{}, 60, true}, {{}, 50, true}};
    HdmiDisplayMode Current{{}, 60};

    std::vector<HdmiDisplayMode> GetSupportedDisplayModes() const override { return Modes; }
    HdmiDisplayMode GetCurrentDisplayMode() const override { return Current; }
    Task<bool> RequestSetCurrentDisplayModeAsync(
        HdmiDisplayMode mode, HdmiDisplayHdrOption, CancellationToken
    ) override {
        Current = mode;
        co_return true;
    }
    Task<> SetDefaultDisplayModeAsync(CancellationToken) override {
        // The default is 60 hertz without the flags of the listed modes, so a later request has
        // something to change.
        Current = {{}, 60};
        co_return;
    }
};

struct Protection : Object, IProtectionCapabilities {
    bool ProtectsAll = true;

    ProtectionCapabilityResult IsTypeSupported(const QString&, const QString&) override {
        return ProtectsAll ? ProtectionCapabilityResult::Probably : ProtectionCapabilityResult::NotSupported;
    }
};

// Writes the audio type, then the supported formats in a fixed order. The expected texts below
// must keep to that order.
QString Formats(const CustomMediaCapabilitiesProvider& device) {
    QStringList formats{NameOf(device.SupportedAudioType())};
    for (const auto& [name, isSupported] :
         {std::pair("HD", device.IsHdSupported()),
          {"UHD", device.IsUhdSupported()},
          {"HDR10", device.IsHdr10Supported()},
          {"Vision", device.IsDolbyVisionSupported()},
          {"5.1", device.IsDolby51Supported()},
          {"Spatial", device.IsDolbyAtmosSupported()},
          {"Hardware", device.ForceHardwareDrmAndCbcEncryption()}})
        if (isSupported)
            formats += name;
    return formats.join(' ');
}
} // namespace

TEST(MediaCapabilities, FollowTheDeviceAndTheLimitOnData) {
    using enum System::DeviceFamily;
    using enum DataUsageType;
    // Against the first row, Moderate loses Atmos, UHD and Spatial, and SaveData also HD and 5.1,
    // while HDR10 stays. Without protection the picture formats go and the sound stays. The
    // desktop lacks UHD and HDR10 but forces hardware protection.
    const struct {
        System::DeviceFamily Family;
        bool IsProtected;
        DataUsageType Usage;
        const char* Formats;
    } cases[]{
        {TenFoot, true, Automatic, "Atmos HD UHD HDR10 5.1 Spatial"},
        {TenFoot, true, Moderate, "MultiChannel HD HDR10 5.1"},
        {TenFoot, true, SaveData, "TwoChannel HDR10"},
        {TenFoot, false, Automatic, "Atmos 5.1 Spatial"},
        {Desktop, true, Automatic, "Atmos HD 5.1 Spatial Hardware"},
    };
    for (const auto& each : cases) {
        // Set before the viewer is made, so that its capabilities are built for this family.
        System::Machine::Current().Device.ActualFamily = each.Family;
        const auto protection = New<Protection>();
        protection->ProtectsAll = each.IsProtected;
        const Viewer viewer(
            Viewer::AudioType::Atmos, {New<DisplayModeHelper>(New<Display>()), {}, protection, true, true}
        );
        // Has to come before the formats are read, since the usage of the row enters the viewer
        // here.
        EXPECT_EQ(viewer.LimitData(each.Usage), each.Usage != Automatic);
        EXPECT_EQ(Formats(*viewer.Capabilities), each.Formats);
    }
    System::Machine::Current() = {};
}

TEST(DisplayModes, TheFastestThatFitsIsChosenUpToSixtyHertz) {
    const auto display = New<Display>();
    const auto modes = New<DisplayModeHelper>(display);
    const auto ofCinema = [](const HdmiDisplayMode& mode) { return mode.RefreshRate == 24; };
    EXPECT_FALSE(RunToEnd(modes->TryRequestDolbyVisionDisplayModeAsync()));
    EXPECT_TRUE(RunToEnd(modes->TryRequestHdr10DisplayModeAsync()));
    // Succeeds without switching: a mode that already fits the request for HDR10 is kept, even
    // though the filter asks for 24 hertz.
    EXPECT_TRUE(RunToEnd(modes->TryRequestHdr10DisplayModeAsync(ofCinema)));
    EXPECT_EQ(display->Current.RefreshRate, 60) << "it was in such a mode already";
    // Back at the default, the same request is no longer met by the current mode and does switch
    // to 24.
    RunToEnd(modes->TrySetDefaultDisplayModeAsync());
    EXPECT_TRUE(RunToEnd(modes->TryRequestHdr10DisplayModeAsync(ofCinema)));
    EXPECT_EQ(display->Current.RefreshRate, 24);
    // A helper without a display has nothing to switch and answers false.
    EXPECT_FALSE(RunToEnd(New<DisplayModeHelper>()->TryRequestHdr10DisplayModeAsync()));
}
