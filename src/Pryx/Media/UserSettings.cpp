/*
 * Keeps the player's choices in a store of named values shared through settings_. Getters convert
 * what the store holds and fall back to false or an empty text when it yields no value of the
 * type. Volume passes the absence on, so that the caller can choose a start volume.
 */
#include "UserSettings.h"

namespace Pryx::Media {

static const QString areCaptionsEnabledKey = "areCaptionsEnabled";
static const QString volumeKey = "volume";
static const QString audioLanguageKey = "audioLanguage";
static const QString timedTextLanguageKey = "timedTextLanguage";

bool UserSettings::AreCaptionsEnabled() const {
    return settings_->Get(areCaptionsEnabledKey).As<bool>().value_or(false);
}

void UserSettings::SetAreCaptionsEnabled(bool enabled) {
    settings_->Set(areCaptionsEnabledKey, enabled);
}

std::optional<double> UserSettings::Volume() const {
    return settings_->Get(volumeKey).As<double>();
}

void UserSettings::SetVolume(std::optional<double> volume) {
    // No volume is stored as an empty Value, since 0 would be a real volume.
    settings_->Set(volumeKey, volume ? Value(*volume) : Value());
}

QString UserSettings::AudioLanguage() const {
    return settings_->Get(audioLanguageKey).As<QString>().value_or("");
}

void UserSettings::SetAudioLanguage(const QString& language) {
    settings_->Set(audioLanguageKey, language);
}

QString UserSettings::TimedTextLanguage() const {
    return settings_->Get(timedTextLanguageKey).As<QString>().value_or("");
}

void UserSettings::SetTimedTextLanguage(const QString& language) {
    settings_->Set(timedTextLanguageKey, language);
}

} // namespace Pryx::Media
