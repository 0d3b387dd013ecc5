#pragma once
// AssetTexts: the short texts that tiles, heroes and details pages show of a title, in the user's language.
// Empty where a title has none.

#include "AssetPictures.h"
#include "Pryx/Logic/Strings/CustomStringService.h"
#include "RatingsService.h"

namespace Pryx::Logic {

class AssetTexts : public Object {
public:
    struct Needs {
        Ref<IAppStringService> Strings;
        Ref<IDecorationsStringService> Decorations;
        Ref<ICustomStringService> CustomStrings;
        Ref<ILocalizationService> Localization;
        Ref<DisplayFormatter> Formatter;
        Ref<IRatingsService> Ratings;
        Ref<ImageAddresses> Addresses;
        Ref<Config::ContentConfiguration> Content;
        Ref<Config::CrantleConfiguration> Crantle;
    };

    explicit AssetTexts(Needs needs);

    QString Title(const KavoAsset& asset) const; // of an episode that of its series
    List<QString> Genres(const KavoAsset& asset) const;
    QString Year(const KavoVideo& video) const;
    QString Directors(const KavoAsset& asset) const;

    // Heroes
    QString HeroCta(const KavoAsset& asset) const;
    QString HeroMetadata(const KavoAsset& asset) const;
    QString YearAndRunningTime(const KavoAsset& asset) const; // of films and series; empty for all others

    // Editorial panels, small and large
    QString EditorialPanelLine1(const KavoAsset& asset) const;
    QString EditorialPanelLine2(const KavoAsset& asset) const;
    QString EditorialPanelLargeLine1(const KavoAsset& asset) const;
    QString EditorialPanelLargeLine2(const KavoAsset& asset) const;

    // Episodes
    QString ShortEpisodeNumber(const KavoVideo& video) const;       // "S2:E4"
    QString SeriesFormattedTitleText(const KavoVideo& video) const; // "S2:E4 Low Tide"

    // Sports
    static QString GetSportsEventLeague(const KavoMedia& media);
    QString GetSportsEventLocation(const KavoMedia& media) const;

    // Continue watching
    QString GetContinueWatchingMetadataLine1(const KavoAsset& asset) const;
    QString GetTimeRemainingDescription(const KavoAsset& asset) const;
    static double GetProgress(const KavoAsset& asset); // 0 to 1; 0 also before the start

    // The badge of live, coming and repeated broadcasts
    static std::optional<DateTime> GetStartTime(const KavoAsset& asset);
    static VideoBadgeOverlayState GetVideoBadgeState(const KavoAsset& asset);
    QString GetVideoBadgeText(const KavoAsset& asset) const;

    // Ratings and channels
    Ref<RatingItemViewModel> GetRating(const KavoAsset& asset, int height) const;
    bool ShouldShowRating(const KavoAsset& asset) const; // as an icon
    QUrl GetChannelLogoUri(const KavoAsset& asset, int height) const;
    QString GetChannelName(const KavoAsset& asset) const; // for screen readers

    const Ref<DisplayFormatter>& Formatter() const { return needs_.Formatter; }

private:
    QString JoinFacts(QStringList facts) const; // without the empty ones
    ChannelAttribution ChannelOf(const KavoAsset& asset) const;

    const Needs needs_;
};

// What screen readers say of a title.
class AccessibleNames : public Object {
public:
    AccessibleNames(Ref<IAccessibilityStringService> accessibilityStringService, Ref<AssetTexts> texts);

    QString GetName(const KavoAsset& asset, const TilePlace& place) const; // as its row shows it
    QString GetContentName(const KavoAsset& asset) const;
    QString GetHeroName(const KavoAsset& asset) const;
    QString GetBrandName(const KavoAsset& asset) const;
    QString GetHeroInlineName(const KavoAsset& asset) const;
    QString GetHeroInlineCtaName(const QString& collectionTitle, const QString& collectionMetadata) const;
    QString GetContinueWatchingName(const KavoAsset& asset) const;

private:
    QString Format(std::optional<int> number) const;

    Ref<IAccessibilityStringService> strings_;
    Ref<AssetTexts> texts_;
};

} // namespace Pryx::Logic
