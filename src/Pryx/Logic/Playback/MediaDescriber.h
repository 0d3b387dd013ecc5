#pragma once
// MediaDescriber: the texts and pictures that the player shows around a title.

#include "Pryx/Logic/Content/Presentation/AssetTexts.h"
#include "Pryx/Logic/MediaSession/Broadcast.h"
#include "Pryx/Logic/Navigation/Parameters/PlaybackParameters.h"

namespace Pryx::Config {
struct MediaPlaybackConfiguration;
}

namespace Pryx::Logic {

struct Profile;

struct MediaTitles {
    QString Title;
    QString Subtitle;
    QString AccessibleTitle;
    QUrl ChannelLogoUri;
    QString ChannelLogoAccessibilityText;
};

class MediaDescriber : public Object {
public:
    struct Needs {
        Ref<AssetTexts> Texts;
        Ref<ImageAddresses> Addresses;
        Ref<IRatingsService> Ratings;
        Ref<ILocalizationService> Localization;
        Ref<IAccessibilityStringService> Accessibility;
        Ref<IMediaStringService> MediaStrings;
        Ref<ICustomStringService> CustomStrings;
        Ref<Config::ContentConfiguration> Content;
        Ref<Config::CrantleConfiguration> Crantle;
        Ref<Config::RatingsConfiguration> RatingsConfiguration;
        Ref<Config::MediaPlaybackConfiguration> Playback;
    };

    explicit MediaDescriber(Needs needs);

    // A live event keeps the title under which the user has chosen it.
    MediaTitles GetTitles(const KavoMedia& media, const QString& chosenTitle) const;

    // Into the navigation, which carries them from page to page.
    void InitializeRatings(
        VideoNavigation& navigation, const Ref<KavoMedia>& media, const QString& countryCode
    ) const;

    List<Ref<Broadcast>> BuildBroadcastList(const List<Ref<KavoMedia>>& media) const;
    double GetActiveAspectRatio(const KavoMedia& media, const Ref<Profile>& profile) const; // 0: not known
    bool HasNegativeStereotypeAdvisory(const Ref<KavoMedia>& media) const {
        return media.As<KavoVideo>() && media->HasLabel(needs_.Content->NegativeStereotypeAdvisoryKey);
    }

private:
    QString GetAccessibleEpisodeTitle(const KavoVideo& episode) const;
    QString GetLabel(const KavoMedia& media) const;

    const Needs needs_;
};

// Badges in a form that is saved with a page.
List<Ref<AccessibleImage>> ToAccessibleImages(const List<Ref<RatingItemViewModel>>& badges);

} // namespace Pryx::Logic
