#pragma once
// UserSettings: what the viewer chose last in the player, kept for the next title and the next start.

#include "Platform/System/Settings.h"

namespace Pryx::Media {

class IUserSettings {
public:
    virtual ~IUserSettings() = default;

    virtual bool AreCaptionsEnabled() const = 0; // subtitles or captions are wanted
    virtual void SetAreCaptionsEnabled(bool enabled) = 0;
    virtual std::optional<double> Volume() const = 0; // 0 to 1
    virtual void SetVolume(std::optional<double> volume) = 0;
    virtual QString AudioLanguage() const = 0;
    virtual void SetAudioLanguage(const QString& language) = 0;
    virtual QString TimedTextLanguage() const = 0;
    virtual void SetTimedTextLanguage(const QString& language) = 0;
};

class UserSettings : public Object, public IUserSettings {
public:
    explicit UserSettings(Ref<System::ISettings> settings) : settings_(std::move(settings)) {}

    bool AreCaptionsEnabled() const override;
    void SetAreCaptionsEnabled(bool enabled) override;
    std::optional<double> Volume() const override;
    void SetVolume(std::optional<double> volume) override;
    QString AudioLanguage() const override;
    void SetAudioLanguage(const QString& language) override;
    QString TimedTextLanguage() const override;
    void SetTimedTextLanguage(const QString& language) override;

private:
    Ref<System::ISettings> settings_;
};

} // namespace Pryx::Media
