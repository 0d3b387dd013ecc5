#pragma once
// UserMediaPreferencesStorageService: the player's settings, with those that only the application knows.

#include "Platform/System/Machine.h"
#include "Pryx/Logic/Storage/LocalStorageService.h"
#include "Pryx/Media/UserSettings.h"

namespace Pryx::Logic {

class UserMediaPreferencesStorageService : public Pryx::Media::UserSettings {
public:
    UserMediaPreferencesStorageService(Ref<System::ISettings> settings, Ref<LocalStorageService> storage)
        : UserSettings(std::move(settings)),
          storage_(std::move(storage)) {}

    // The television has no control for it, and would be silent for good after a film at the desk.
    std::optional<double> Volume() const override { return IsTelevision() ? 1 : UserSettings::Volume(); }
    void SetVolume(std::optional<double> volume) override {
        if (!IsTelevision())
            UserSettings::SetVolume(volume);
    }

    bool PreferDescriptiveAudio() const { return storage_->PreferDescriptiveAudio.Value(); }
    void SetPreferDescriptiveAudio(bool prefer) { storage_->PreferDescriptiveAudio.SetValue(prefer); }
    bool PreferSdh() const { return storage_->PreferSdh.Value(); }
    void SetPreferSdh(bool prefer) { storage_->PreferSdh.SetValue(prefer); }
    Logic::DataUsageType DataUsageType() const { return storage_->DataUsageType.Value(); }

private:
    static bool IsTelevision() {
        return System::Machine::Current().Device.Family == System::DeviceFamily::TenFoot;
    }

    Ref<LocalStorageService> storage_;
};

} // namespace Pryx::Logic
