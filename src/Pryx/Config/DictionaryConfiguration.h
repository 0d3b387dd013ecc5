/*
 * Describes a downloadable dictionary by its resource key, version and two switches, and extends
 * that description for ratings. RatingsConfiguration derives from DictionaryConfiguration, so it
 * has those fields besides its own: names of rating systems, region lists, and templates from
 * which the keys of texts and images are built by filling in numbered placeholders.
 */
#pragma once
// The dictionaries of texts that are downloaded for each language.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Config {

struct DictionaryConfiguration : RecordOf<DictionaryConfiguration> {
    // Has to be spelled out, because the constructor below takes away the implicit one, and
    // RatingsConfiguration, which declares no constructor, needs a base that can be built without
    // a key.
    DictionaryConfiguration() = default;
    explicit DictionaryConfiguration(QString key) : DictionaryResourceKey(std::move(key)) {}

    QString DictionaryResourceKey;
    QString Version;
    bool IsAllowedToFail = false;
    bool IsEnabled = true;

    RECORD(
        FIELD(DictionaryResourceKey, "dictionaryResourceKey"),
        FIELD(Version, "version"),
        FIELD(IsAllowedToFail, "isAllowedToFail", SkipNull),
        FIELD(IsEnabled, "isEnabled", SkipNull)
    )
};

struct RatingsConfiguration : RecordOf<RatingsConfiguration, DictionaryConfiguration> {
    QString TvPgSystem = "TVPG";
    QString KmrbSystem = "KMRB";
    QString KccSystem = "KCC";
    // The plus sign is part of the value. Each system has its own list, so "19+" is listed for KCC
    // but not for KMRB.
    List<QString> KmrbSystemWarningValues{"18+"};
    List<QString> KccSystemWarningValues{"19+"};
    // Filled with "KMRB" and "18+", in that order, this gives "rating_warning_KMRB_18+", and the
    // next template gives "rating_KMRB_18+".
    QString RatingsWarningKeyFormat = "rating_warning_{0}_{1}";
    QString RatingsKeyFormat = "rating_{0}_{1}";
    QString AdvisoryKeyFormat = "reason_{0}_{1}";
    // The same text as AdvisoryKeyFormat by default, but read from its own JSON key, so a document
    // can change one without the other.
    QString AdvisoryAccessibilityKeyFormat = "reason_{0}_{1}";
    // The only template here with a third placeholder, so its caller has to supply one value more
    // than for the other advisory keys.
    QString TvPgAdvisoryKeyFormat = "reason_{0}_{1}_{2}";
    QString RatingsImageKeyFormat = "image_rating_{0}_{1}";
    QString AdvisoryImageKeyFormat = "image_reason_{0}_{1}";
    QString DisclaimerImageKeyFormatByRegion = "image_label_{0}_{1}";
    QString ProductPlacementKey = "product_placement_disclaimer";
    // Regions are two-letter country codes, so the United Kingdom is "GB" and not "UK".
    List<QString> RegionsExcludingProductPlacementDescription{"GB"};
    List<QString> DetailAdvisoryRegionCodes{"BR"};
    List<QString> DetailMetadataAdvisoryRegionCodes{"NL"};
    bool DetailAdvisoryFallbackToDescription = false;
    QString OtherInfoRequiredTerritoryKeyFormat = "territory_requirement_{0}";

    RECORD(
        FIELD(TvPgSystem, "tvPgSystem", SkipNull),
        FIELD(KmrbSystem, "kmrbSystem", SkipNull),
        FIELD(KccSystem, "kccSystem", SkipNull),
        FIELD(KmrbSystemWarningValues, "kmrbSystemWarningValues", SkipNull | Replace),
        FIELD(KccSystemWarningValues, "kccSystemWarningValues", SkipNull | Replace),
        FIELD(RatingsWarningKeyFormat, "ratingsWarningKeyFormat", SkipNull),
        FIELD(RatingsKeyFormat, "ratingsKeyFormat", SkipNull),
        FIELD(AdvisoryKeyFormat, "advisoryKeyFormat", SkipNull),
        FIELD(AdvisoryAccessibilityKeyFormat, "advisoryAccessibilityKeyFormat", SkipNull),
        FIELD(TvPgAdvisoryKeyFormat, "tvPgAdvisoryKeyFormat", SkipNull),
        FIELD(RatingsImageKeyFormat, "ratingsImageKeyFormat", SkipNull),
        FIELD(AdvisoryImageKeyFormat, "advisoryImageKeyFormat", SkipNull),
        FIELD(DisclaimerImageKeyFormatByRegion, "disclaimerImageKeyFormatByRegion", SkipNull),
        FIELD(ProductPlacementKey, "productPlacementKey", SkipNull),
        FIELD(
            RegionsExcludingProductPlacementDescription,
            "regionsExcludingProductPlacementDescription",
            SkipNull | Replace
        ),
        FIELD(DetailAdvisoryRegionCodes, "detailAdvisoryRegionCodes", SkipNull | Replace),
        FIELD(DetailMetadataAdvisoryRegionCodes, "detailMetadataAdvisoryRegionCodes", SkipNull | Replace),
        FIELD(DetailAdvisoryFallbackToDescription, "detailAdvisoryFallbackToDescription", SkipNull),
        FIELD(OtherInfoRequiredTerritoryKeyFormat, "otherInfoRequiredTerritoryKeyFormat", SkipNull)
    )
};

} // namespace Pryx::Config
