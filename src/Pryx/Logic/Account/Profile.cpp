#include "Profile.h"

#include "Pryx/Logic/Strings/LocalizationService.h"

#include <QUuid>

namespace Pryx::Logic {

static const Json& At(const Json& json, const QString& path) {
    const Json* found = &json;
    for (const QString& name : path.split(u'.'))
        found = &(*found)[name];
    return *found;
}

// {"a.b": 1, "a.c": 2} as {"a": {"b": 1, "c": 2}}
static Json Nested(const Json& flat) {
    Json nested = Json::Object();
    Dict<Json> groups;
    for (const Json& member : flat.Members()) {
        const qsizetype end = member.Name.indexOf(u'.');
        if (end < 0) {
            nested.Add(member.Name, member);
            continue;
        }
        Json& group = groups[member.Name.first(end)];
        if (group.IsNull())
            group = Json::Object();
        group.Add(member.Name.sliced(end + 1), member);
    }
    for (const auto& group : groups)
        nested.Add(group.Name, Nested(group.Value));
    return nested;
}

// What the service leaves out stays as in a new profile.
Ref<Profile> ReadProfile(const Kest::Sdk::Orchestration::Models::Profile& profile) {
    const Json given = ToJson(profile);
    const auto read = New<Profile>();
    const Json known = ToJson(*read);
    Json flat = Json::Object();
    for (const Json& member : known.Members())
        if (const Json& value = At(given, member.Name); !value.IsNull())
            flat.Add(member.Name, value);
    Fill(*read, flat);
    return read;
}

Json AttributesOf(const Profile& profile) {
    return Nested(ToJson(profile))[u"attributes"];
}

Ref<Profile> NewProfile(const ILocalizationService& localizationService) {
    const auto profile = New<Profile>();
    profile->Id = QUuid::createUuid().toString(QUuid::WithoutBraces);
    profile->ApplicationLanguage = localizationService.GetDefaultUiLanguage();
    profile->PlaybackLanguage = localizationService.GetDefaultAudioLanguage();
    profile->SubtitleLanguage = localizationService.GetDefaultTimedTextLanguage();
    profile->IsAutoplayEnabled = true;
    profile->IsBackgroundVideoEnabled = true;
    profile->IsPreviewAudioOnHomeEnabled = true;
    profile->PreferImaxEnhancedVersion = true;
    return profile;
}

} // namespace Pryx::Logic
