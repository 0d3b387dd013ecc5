/*
 * Adds to an ad what a wrapper around it declares. MergeWrappedAd copies the ad, then runs
 * MergeCreatives once for each kind of creative, which replaces paired creatives by merged copies.
 * The copies still share their nested objects with the source, so such an object must be copied
 * before it is changed. Lists grow at the end, so wrappers must be merged from the nearest
 * outwards to keep the nearest first.
 */
#include "WrapperMerge.h"

#include <QSet>

namespace Pryx::Media::Advertising::Vast {

template <class T>
static void Append(List<T>& to, const List<T>& items) {
    for (const T& item : items)
        to.Add(item);
}

template <class T>
static void FillIn(std::optional<T>& own, const std::optional<T>& wrappers) {
    if (!own)
        own = wrappers;
}

// An empty wrapper text is not copied, so an own null text stays null and still says that it was
// missing.
static void FillIn(QString& own, const QString& wrappers) {
    if (own.isEmpty() && !wrappers.isEmpty())
        own = wrappers;
}

template <class T>
static Ref<T> FindBy(const List<Ref<T>>& items, QString T::* key, const QString& wanted) {
    const auto found = std::ranges::find_if(items, [&](const Ref<T>& item) { return *item.*key == wanted; });
    return found == items.end() ? nullptr : *found;
}

// The ad's own icon wins over a wrapper's for the same program. Programs are recorded as icons are
// added, so of two wrapper icons for one program only the first gets in.
static void AppendOtherPrograms(List<Ref<Icon>>& to, const List<Ref<Icon>>& icons) {
    QSet<QString> programs;
    for (const Ref<Icon>& icon : to)
        programs.insert(icon->Program);
    for (const Ref<Icon>& icon : icons) {
        if (!programs.contains(icon->Program))
            to.Add(icon);
        programs.insert(icon->Program);
    }
}

static void MergeWrappedCreative(const CreativeLinear& wrapper, CreativeLinear& linear) {
    Append(linear.TrackingEvents, wrapper.TrackingEvents);
    Append(linear.ClickTracking, wrapper.ClickTracking);
    Append(linear.CustomClick, wrapper.CustomClick);
    AppendOtherPrograms(linear.Icons, wrapper.Icons);
    Append(linear.MediaFiles, wrapper.MediaFiles);
    Append(linear.Extensions, wrapper.Extensions);
    // Here the wrapper wins, unlike in the lines below, so the last merged wrapper that has an
    // address decides.
    if (wrapper.ClickThrough)
        linear.ClickThrough = wrapper.ClickThrough;
    FillIn(linear.AdParameters, wrapper.AdParameters);
    FillIn(linear.Id, wrapper.Id);
    FillIn(linear.AdId, wrapper.AdId);
    FillIn(linear.SkipOffset, wrapper.SkipOffset);
    FillIn(linear.Duration, wrapper.Duration);
}

static void MergeWrappedCreative(const CreativeNonLinears& wrapper, CreativeNonLinears& overlays) {
    Append(overlays.TrackingEvents, wrapper.TrackingEvents);
    if (wrapper.NonLinears.empty())
        return;
    for (Ref<NonLinear>& overlay : overlays.NonLinears) {
        const auto namesake = FindBy(wrapper.NonLinears, &NonLinear::Id, overlay->Id);
        // Without an overlay of the same Id, the wrapper's first one serves; the list is not empty
        // here.
        const auto partner = namesake ? namesake : wrapper.NonLinears[0];
        overlay = New<NonLinear>(*overlay);
        Append(overlay->ClickTracking, partner->ClickTracking);
        FillIn(overlay->MinSuggestedDuration, partner->MinSuggestedDuration);
    }
}

static void MergeWrappedCreative(const CreativeCompanions& wrapper, CreativeCompanions& companions) {
    List<Ref<Companion>> added;
    for (Ref<Companion>& companion : companions.Companions) {
        const auto partner = FindBy(wrapper.Companions, &Companion::Id, companion->Id);
        // A partner that was already added is not added again for a second companion.
        if (!partner || Contains(added, partner))
            continue;
        if (partner->Item) { // a banner of its own
            added.Add(partner);
            continue;
        }
        companion = New<Companion>(*companion);
        Append(companion->ViewTracking, partner->ViewTracking);
        Append(companion->ClickTracking, partner->ClickTracking);
    }
    // Added after the loop, as growing the list during it could invalidate its iterators.
    Append(companions.Companions, added);
}

// Creatives pair by their position among those of their kind.
template <class Kind>
static void MergeCreatives(const Ad& wrapper, Ad& ad) {
    auto isOfKind = [](const Ref<ICreative>& creative) { return bool(creative.As<Kind>()); };
    auto partner = wrapper.Creatives.begin();
    for (Ref<ICreative>& creative : ad.Creatives) {
        if (!isOfKind(creative))
            continue;
        // The search goes on behind the last partner. If the wrapper has linear A, companions,
        // linear B, the ad's first linear creative gets A and its second B. A third stays as it
        // is, and wrapper creatives left over are dropped.
        partner = std::find_if(partner, wrapper.Creatives.end(), isOfKind);
        if (partner == wrapper.Creatives.end())
            return;
        const auto merged = New<Kind>(*creative.As<Kind>());
        MergeWrappedCreative(*(partner++)->As<Kind>(), *merged);
        creative = merged;
    }
}

Ref<Ad> MergeWrappedAd(const Ad& wrapper, const Ad& ad) {
    const auto merged = New<Ad>(ad);
    Append(merged->Impressions, wrapper.Impressions);
    Append(merged->Errors, wrapper.Errors);
    MergeCreatives<CreativeLinear>(wrapper, *merged);
    MergeCreatives<CreativeNonLinears>(wrapper, *merged);
    MergeCreatives<CreativeCompanions>(wrapper, *merged);
    return merged;
}

} // namespace Pryx::Media::Advertising::Vast
