#pragma once
// Audience: what of the viewer decides which titles the service offers, and in which language. A class that
// keeps answers of the service forgets them when that changes; subtitles that are chosen in a video don't
// change it.
//     OnAudienceChanged(profileService, this, [this] { Clear(); });

#include "ProfileService.h"

namespace Pryx::Logic {

struct Audience {
    QString ProfileId;
    QString Language;
    QString MaturityRating;
    bool IsInKidsMode = false;
    bool IsLiveAndUnratedContentEnabled = false;

    bool operator==(const Audience&) const = default;

    static Audience Of(const IProfileService& profiles) {
        const Ref<Profile> active = profiles.ActiveProfile();
        return {
            .ProfileId = MemberOf(active, &Profile::Id),
            .Language = MemberOf(active, &Profile::ApplicationLanguage),
            .MaturityRating =
                MemberOf(profiles.MaturityRating(), &Logic::MaturityRating::ContentMaturityRating),
            .IsInKidsMode = profiles.IsInKidsMode(),
            .IsLiveAndUnratedContentEnabled = profiles.IsLiveAndUnratedContentEnabled(),
        };
    }
};

inline void OnAudienceChanged(
    const Ref<IProfileService>& profiles, const Object* owner, std::function<void()> changed
) {
    const auto last = std::make_shared<Audience>(Audience::Of(*profiles));
    profiles->ActiveProfileChanged.Connect(owner, [=, service = profiles.Get()] {
        *last = Audience::Of(*service);
        changed();
    });
    profiles->ProfileUpdated.Connect(owner, [=, service = profiles.Get()] {
        const Audience now = Audience::Of(*service);
        if (std::exchange(*last, now) != now)
            changed();
    });
}

} // namespace Pryx::Logic
