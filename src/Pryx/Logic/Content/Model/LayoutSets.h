#pragma once
// The rows of a page as the service describes them: each shows one set of titles, or refers to a set that is
// fetched by itself.

#include "KavoAsset.h"

namespace Pryx::Logic {

struct LayoutSet : RecordOf<LayoutSet, CmsItem> {
    QString SetId;
    Ref<Metadata> Meta;
    QString ExperimentToken;
    KavoText Text;
    QString RefType;
    QString RefSubType;
    QString RefId;
    QString RefIdType;
    KavoAssets Items;
    Ref<StandardCollection> Collection; // that an inline hero leads to
    bool ShouldRefresh = false;

    bool IsReferenceSet() const { return Type.compare(u"SetRef", Qt::CaseInsensitive) == 0; }
    QString Title() const { return Text.First(TextType::Title); }
    std::optional<int> Hits() const { return MemberOf(Meta, &Metadata::Hits); }

    RECORD(
        FIELD(SetId, "setId"),
        FIELD(Meta, "meta"),
        FIELD(ExperimentToken, "experimentToken", NoSecret),
        FIELD(Text, "text"),
        FIELD(RefType, "refType"),
        FIELD(RefSubType, "refSubType"),
        FIELD(RefId, "refId"),
        FIELD(RefIdType, "refIdType"),
        FIELD(Items, "items"),
        FIELD(Collection, "collection"),
        FIELD(ShouldRefresh, "shouldRefresh", SkipNull)
    )
};

struct LayoutContainer : RecordOf<LayoutContainer> {
    QString Type;          // "HeroContainer", "HeroFullBleedContainer", "GridContainer", "ShelfContainer"
    QString Style;         // "brand", "featured", "heroSingle" …; goes before the type
    AssetImage Background; // behind the row; few have one
    Ref<LayoutSet> Set;
    bool IsLastContainer = false; // of its page: only there a grid may go on and on

    RECORD(
        FIELD(Type, "type"),
        FIELD(Style, "style"),
        FIELD(Background, "background"),
        FIELD(Set, "set"),
        FIELD(IsLastContainer, "isLastContainer", SkipNull)
    )
};

struct CollectionBySlug : RecordOf<CollectionBySlug, CmsItem> {
    QString CollectionId;
    Ref<Logic::CollectionGroup> CollectionGroup;
    List<Ref<LayoutContainer>> Containers;
    KavoImages Images;
    KavoText Texts;
    List<Ref<Logic::VideoArt>> VideoArt;
    Ref<Logic::CallToAction> CallToAction;

    RECORD(
        FIELD(CollectionId, "collectionId"),
        FIELD(CollectionGroup, "collectionGroup"),
        FIELD(Containers, "containers", SkipBroken),
        FIELD(Images, "image"),
        FIELD(Texts, "text"),
        FIELD(VideoArt, "videoArt", SkipBroken),
        FIELD(CallToAction, "callToAction")
    )
};

} // namespace Pryx::Logic
