/*
 * Defines records whose members start at a default, so a caller sets only what it knows and the
 * page that opens finds the rest empty, false or absent.
 */
#pragma once
// What home, collections and details are opened with.

#include "Pryx/Logic/Content/Model/KavoAsset.h"
#include "Pryx/Logic/Navigation/NavigationParameters.h"

namespace Pryx::Logic {

struct HomeNavigation : RecordOf<HomeNavigation> {
    bool IsNewProfile = false;
    Logic::ModalState ModalState = Logic::ModalState::None;

    RECORD(FIELD(IsNewProfile, "isNewProfile"), FIELD(ModalState, "modalState"))
};

struct CollectionNavigation : RecordOf<CollectionNavigation> {
    QString ContentClass;
    QString GroupId;
    QString Key;
    QString Slug;
    QString Subtype;

    RECORD(
        FIELD(ContentClass, "contentClass"),
        FIELD(GroupId, "groupId"),
        FIELD(Key, "key"),
        FIELD(Slug, "slug"),
        FIELD(Subtype, "subtype")
    )
};

// Names CollectionNavigation as its base, which brings in that record's five members; only the
// four added ones are listed in RECORD.
struct BrandLandingCollectionNavigation : RecordOf<BrandLandingCollectionNavigation, CollectionNavigation> {
    QUrl LogoImageUri;
    QUrl SplashImageUri;
    QUrl SplashVideoUri;
    QString Title;

    RECORD(
        FIELD(LogoImageUri, "logoImageUri"),
        FIELD(SplashImageUri, "splashImageUri"),
        FIELD(SplashVideoUri, "splashVideoUri"),
        FIELD(Title, "title")
    )
};

ENUM(ContentLandingType, Movies, Series)

struct ContentTypeLandingNavigation : RecordOf<ContentTypeLandingNavigation> {
    QString CategoryId;
    // Movies unless set, so a record made for series must say so. The menu tells its film and
    // series entries apart by this alone.
    ContentLandingType Type = ContentLandingType::Movies;

    RECORD(FIELD(CategoryId, "categoryId"), FIELD(Type, "type"))
};

struct DetailsNavigation : RecordOf<DetailsNavigation> {
    bool AddToWatchlist = false;
    QString Id; // of a series, else of the family of a film or event
    bool IsStudioShow = false;
    // Absent is not the same as 0 here, nor in TabIndex: 0 is a value that was set.
    std::optional<int> OverrideDetailPromotionScenarioId;
    std::optional<int> TabIndex;
    // LOCAL gives it no key among the stored fields, so the page must also work from Id with no
    // tile.
    Ref<KavoAsset> Tile; // that was pressed: its pictures are shown while the page loads

    RECORD(
        FIELD(AddToWatchlist, "addToWatchlist"),
        FIELD(Id, "id"),
        FIELD(IsStudioShow, "isStudioShow"),
        FIELD(OverrideDetailPromotionScenarioId, "overrideDetailPromotionScenarioId"),
        FIELD(TabIndex, "tabIndex"),
        LOCAL(Tile)
    )
};

struct EarlyAccessPurchaseNavigation : RecordOf<EarlyAccessPurchaseNavigation> {
    QUrl BackgroundImageUri;
    QString EncodedFamilyId;
    QString MediaId;
    QString Region;

    RECORD(
        FIELD(BackgroundImageUri, "backgroundImageUri"),
        FIELD(EncodedFamilyId, "encodedFamilyId"),
        FIELD(MediaId, "mediaId"),
        FIELD(Region, "region")
    )
};

} // namespace Pryx::Logic
