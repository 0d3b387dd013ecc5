#pragma once
// Audience: what of the viewer decides which titles the service offers, and in which language; subtitles that
// are chosen in a video don't change it. AudienceChanged: the message that it is another one, or nobody.
// Whatever keeps what a viewer has seen follows it, with a line in its module:
//     app.On<AudienceChanged, SearchCache>(&SearchCache::Clear);
// It comes before the events of IProfileService: a page that hears of these and reads anew finds no cache of
// the audience before.

namespace Pryx::Logic {

class IProfileService;

struct Audience {
    QString ProfileId;
    QString Language;
    QString MaturityRating;
    bool IsInKidsMode = false;
    bool IsLiveAndUnratedContentEnabled = false;

    bool operator==(const Audience&) const = default;

    static Audience Of(const IProfileService& profiles);
};

struct AudienceChanged {};

} // namespace Pryx::Logic
