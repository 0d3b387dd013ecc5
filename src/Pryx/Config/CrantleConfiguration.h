/*
 * Holds the default address templates and badge names for requests to a picture service, and ties
 * each one to the JSON key it is read from. The templates carry numbered placeholders, so the
 * number of a placeholder is a contract with the code that fills it in. Two maps turn a brand
 * label into the name of a hero badge, and the labels kept beside them are keys of those maps.
 * BadgingConfiguration stands on its own and holds name formats, exclusion lists and an allow
 * list.
 */
#pragma once
// The service that scales pictures and draws badges into them.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Config {

struct BadgingConfiguration : RecordOf<BadgingConfiguration> {
    bool IsOriginalBadgesEnabled = true;
    QString HeroBadgeFormat = "{0}_391";
    // The only format in this group without a placeholder: it is a complete name, for a scrim with
    // no badge. The next two take a name, so "lumra" gives "lumra_300", or "lumra_300_scrim" with
    // the scrim.
    QString HeroFullBleedScrimFormat = "300_scrim";
    QString HeroFullBleedBadgeFormat = "{0}_300";
    QString HeroFullBleedBadgeAndScrimFormat = "{0}_300_scrim";
    // Starts with "&", so it fits only behind an address that already has a query. The ratio is
    // 16:9, rounded.
    QString HeroFullBleedAspectRatioArg = "&aspectRatio=1.78";
    List<QString> OriginalBadgesExcludedCollectionGroupContentClasses{"originals"};
    List<QString> OriginalBadgesExcludedContainerStyles{"hero", "PersonalizedCuratedSet"};
    // These names have no underscore, unlike the key "lumra_original" in
    // HeroOriginalsBadgeMapping, so the two spellings can't stand in for each other.
    List<QString> BadgeAllowList{"quillonplusoriginal", "lumraoriginal", "lumraplusoriginal"};

    // The JSON key of HeroFullBleedBadgeAndScrimFormat is worded differently from the field, so
    // search documents for the key. Lists carry Replace besides SkipNull.
    RECORD(
        FIELD(IsOriginalBadgesEnabled, "isOriginalBadgesEnabled", SkipNull),
        FIELD(HeroBadgeFormat, "heroBadgeFormat", SkipNull),
        FIELD(HeroFullBleedScrimFormat, "heroFullBleedScrimFormat", SkipNull),
        FIELD(HeroFullBleedBadgeFormat, "heroFullBleedBadgeFormat", SkipNull),
        FIELD(HeroFullBleedBadgeAndScrimFormat, "heroFullBleedWithBadgeWithScrimFormat", SkipNull),
        FIELD(HeroFullBleedAspectRatioArg, "heroFullBleedAspectRatioArg", SkipNull),
        FIELD(
            OriginalBadgesExcludedCollectionGroupContentClasses,
            "originalBadgesExcludedCollectionGroupContentClasses",
            SkipNull | Replace
        ),
        FIELD(
            OriginalBadgesExcludedContainerStyles, "originalBadgesExcludedContainerStyles", SkipNull | Replace
        ),
        FIELD(BadgeAllowList, "badgeAllowList", SkipNull | Replace)
    )
};

struct CrantleConfiguration : RecordOf<CrantleConfiguration> {
    // No slash stands between {0} and {1}, so the values must bring it: "base/", "pic" and 28 give
    // "base/pic/scale?height=28&format=png". The caller picks the height here, while the next four
    // templates fix it.
    QString RatingUrlFormat = "{0}{1}/scale?height={2}&format=png";
    QString PlayerRatingUrlFormat = "{0}{1}/scale?height=28&format=png";
    QString TandroReactionUrlFormat = "{0}{1}/scale?height=65&format=png";
    QString ProductPlacementUrlFormat = "{0}{1}/scale?height=35&format=png";
    QString MediaFeatureUrlFormat = "{0}{1}/scale?height=32&format=png";
    // The picture format stays an argument although there is one template for PNG and one for
    // JPEG. The caller has to keep the two in step, because only the scaling options differ
    // between the templates.
    QString SpecificSizePngUrlFormat = "{0}/scale?width={1}&format={2}&compression=0";
    QString SpecificSizeJpegUrlFormat = "{0}/scale?width={1}&format={2}&scalingAlgorithm=lanczos3&quality=90";
    // Here {2} is the label and {5} the format, whereas in BadgedImagePngUrlFormat {2} is the
    // format and {3} the label. A list of arguments made for one does not suit the other.
    QString SpecificSizeWithBadgeOverlayPngUrlFormat =
        "{0}/badging?width={1}&label={2}&language={3}&placement={4}&format={5}&compression=0";
    // The literal breaks off inside "{4}". Adjacent literals are joined at compile time, so the
    // placeholder is whole as long as nothing is put in at the seam.
    QString SpecificSizeWithBadgeOverlayJpegUrlFormat = "{0}/"
                                                        "badging?width={1}&label={2}&language={3}&placement={"
                                                        "4}&format={5}&scalingAlgorithm=lanczos3&quality=90";
    QString BadgedImagePngUrlFormat = "{0}/badging?width={1}&format={2}&compression=0&label={3}";
    QString BadgedImageJpegUrlFormat =
        "{0}/badging?width={1}&format={2}&label={3}&scalingAlgorithm=lanczos3&quality=90";
    QString BadgedHeroPngUrlFormat = "{0}/compose?width={1}&format={2}&compression=0&label={3}";
    QString BadgedHeroJpegUrlFormat =
        "{0}/compose?width={1}&format={2}&label={3}&scalingAlgorithm=lanczos3&quality=90";
    // Heroes go through "compose" with or without a badge. Without one there is no {3}, and the
    // other placeholders keep their numbers.
    QString NonBadgedHeroPngUrlFormat = "{0}/compose?width={1}&format={2}&compression=0";
    QString NonBadgedHeroJpegUrlFormat =
        "{0}/compose?width={1}&format={2}&scalingAlgorithm=lanczos3&quality=90";
    // {0} takes the address built so far, which must already have a query: "pic/badging?width=400"
    // and "lumra" give "pic/badging?width=400&origLabel=lumra".
    QString OriginalsSecondaryBadgeOverlayUrlPostfix = "{0}&origLabel={1}";
    QString CrantlePromotionalApplicationUrlFormat = "{0}{1}/scale?height=51&format=png";
    Dict<QString> PromotionLabelToCrantleBadgeLabelMapping{
        {"NewlyAdded", "new"}, {"ComingSoon", "coming-soon"}
    };
    // Six keys lead to three badges: a short label and its "_original" form share one, so change
    // both entries together.
    Dict<QString> HeroOriginalsBadgeMapping{
        {"originals", "hero_originals_3_91"},
        {"lumra", "hero_lumra_3_91"},
        {"lumraplus", "hero_lumraplus_3_91"},
        {"quillonplus_original", "hero_originals_3_91"},
        {"lumra_original", "hero_lumra_3_91"},
        {"lumraplus_original", "hero_lumraplus_3_91"}
    };
    // Has the short labels only. "lumra_original" is a key of the map above but not of this one.
    Dict<QString> HeroFullBleedOriginalsBadgeMapping{
        {"originals", "hero_originals_3"}, {"lumra", "hero_lumra_3"}, {"lumraplus", "hero_lumraplus_3"}
    };
    QString CrantleEarlyAccessHorizontalUrlFormat = "{0}{1}/scale?width=159&format=png";
    QString CrantleEarlyAccessVerticalUrlFormat = "{0}{1}/scale?width=267&format=png";
    QString CrantlePhoneIconUrlFormat = "{0}{1}/scale?width=48&format=png";
    QString CrantleLicensePlatePhoneIconUrlFormat = "{0}{1}/scale?width=494&format=png";
    QString CrantleOffDeviceSuccessIconUrlFormat = "{0}{1}/scale?width=207&format=png";
    QString ChannelAttributionLogoFormat = "{0}{1}/scale?height={2}&format=png";
    // Has no default, so it stays empty until a configuration document sets it.
    QString CrantleBaseUrl;
    // These three labels are also keys of both hero maps. A label changed here or by a document
    // needs a matching entry there, or a lookup by it finds nothing.
    QString QuillonPlusOriginalsLabel = "originals";
    QString LumraOriginalsLabel = "lumra";
    QString LumraPlusOriginalsLabel = "lumraplus";

    // No field here carries a flag, not even the maps, in contrast to BadgingConfiguration. The
    // two BadgedImage templates are read from keys that say "badgedOriginalImage".
    RECORD(
        FIELD(RatingUrlFormat, "ratingUrlFormat"),
        FIELD(PlayerRatingUrlFormat, "playerRatingUrlFormat"),
        FIELD(TandroReactionUrlFormat, "tandroReactionUrlFormat"),
        FIELD(ProductPlacementUrlFormat, "productPlacementUrlFormat"),
        FIELD(MediaFeatureUrlFormat, "mediaFeatureUrlFormat"),
        FIELD(SpecificSizePngUrlFormat, "specificSizePngUrlFormat"),
        FIELD(SpecificSizeJpegUrlFormat, "specificSizeJpegUrlFormat"),
        FIELD(SpecificSizeWithBadgeOverlayPngUrlFormat, "specificSizeWithBadgeOverlayPngUrlFormat"),
        FIELD(SpecificSizeWithBadgeOverlayJpegUrlFormat, "specificSizeWithBadgeOverlayJpegUrlFormat"),
        FIELD(BadgedImagePngUrlFormat, "badgedOriginalImagePngUrlFormat"),
        FIELD(BadgedImageJpegUrlFormat, "badgedOriginalImageJpegUrlFormat"),
        FIELD(BadgedHeroPngUrlFormat, "badgedHeroPngUrlFormat"),
        FIELD(BadgedHeroJpegUrlFormat, "badgedHeroJpegUrlFormat"),
        FIELD(NonBadgedHeroPngUrlFormat, "nonBadgedHeroPngUrlFormat"),
        FIELD(NonBadgedHeroJpegUrlFormat, "nonBadgedHeroJpegUrlFormat"),
        FIELD(OriginalsSecondaryBadgeOverlayUrlPostfix, "originalsSecondaryBadgeOverlayUrlPostfix"),
        FIELD(CrantlePromotionalApplicationUrlFormat, "crantlePromotionalApplicationUrlFormat"),
        FIELD(PromotionLabelToCrantleBadgeLabelMapping, "promotionLabelToCrantleBadgeLabelMapping"),
        FIELD(HeroOriginalsBadgeMapping, "heroOriginalsBadgeMapping"),
        FIELD(HeroFullBleedOriginalsBadgeMapping, "heroFullBleedOriginalsBadgeMapping"),
        FIELD(CrantleEarlyAccessHorizontalUrlFormat, "crantleEarlyAccessHorizontalUrlFormat"),
        FIELD(CrantleEarlyAccessVerticalUrlFormat, "crantleEarlyAccessVerticalUrlFormat"),
        FIELD(CrantlePhoneIconUrlFormat, "crantlePhoneIconUrlFormat"),
        FIELD(CrantleLicensePlatePhoneIconUrlFormat, "crantleLicensePlatePhoneIconUrlFormat"),
        FIELD(CrantleOffDeviceSuccessIconUrlFormat, "crantleOffDeviceSuccessIconUrlFormat"),
        FIELD(ChannelAttributionLogoFormat, "channelAttributionLogoFormat"),
        FIELD(CrantleBaseUrl, "crantleBaseUrl"),
        FIELD(QuillonPlusOriginalsLabel, "quillonPlusOriginalsLabel"),
        FIELD(LumraOriginalsLabel, "lumraOriginalsLabel"),
        FIELD(LumraPlusOriginalsLabel, "lumraPlusOriginalsLabel")
    )
};

} // namespace Pryx::Config
