/*
 * Puts the variables of an event under their tracking keys and hands them to the tracking service
 * at once. The caller's variables come in by value and are added to, so an entry written here
 * replaces one of the same key. Content events share Describe, and one that navigates is the same
 * event with its target added.
 */
#include "TrackingHelper.h"

#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

namespace {
// An absent list is reported as such.
Value OrNull(const Value::Items& items) {
    return items ? Value(items) : Value();
}

Values Describe(const ContentEvent& event, Values variables) {
    variables[TrackingKeys::TileElementType] = event.ElementType;
    variables[TrackingKeys::ContentAsset] = Ref<Object>(event.Asset.Owner());
    variables[TrackingKeys::ContentAssetContainers] = OrNull(event.Containers);
    variables[TrackingKeys::ContentAssets] = OrNull(event.Assets);
    return variables;
}
} // namespace

void TrackPageLoaded(
    const Ref<ITrackingService>& tracking,
    const QString& eventUrn,
    DateTime startTime,
    TimeSpan loadTime,
    Values variables
) {
    variables[TrackingKeys::PageLoadStartTime] = startTime;
    variables[TrackingKeys::PageLoadTime] = loadTime;
    tracking->TrackEvent(eventUrn, std::move(variables));
}

void TrackInteraction(
    const Ref<ITrackingService>& tracking,
    const QString& eventUrn,
    TileElementType tileElementType,
    const Ref<ITile>& tile,
    Values variables
) {
    variables[TrackingKeys::TileElementType] = tileElementType;
    // Without a tile the key is left out, unlike the lists in Describe, which are written as an
    // empty value when absent.
    if (tile)
        variables[TrackingKeys::Tile] = tile;
    tracking->TrackEvent(eventUrn, std::move(variables));
}

void TrackSearchStopped(
    const Ref<ITrackingService>& tracking,
    TimeSpan loadTime,
    const QString& searchTerm,
    const QString& searchSuggestion,
    const Value& searchState,
    Values variables
) {
    variables[TrackingKeys::SearchDuration] = loadTime;
    variables[TrackingKeys::SearchTerm] = searchTerm;
    variables[TrackingKeys::SearchState] = searchState;
    // A blank suggestion leaves no entry, whereas the search term is written even when it is
    // blank. The event name is fixed here, so callers do not choose it.
    if (!IsBlank(searchSuggestion))
        variables[TrackingKeys::SearchSuggestionTerm] = searchSuggestion;
    tracking->TrackEvent(SearchPageUrns::SearchStoppedUrn, std::move(variables));
}

void TrackContentEvent(
    const Ref<ITrackingService>& tracking,
    const QString& eventUrn,
    const ContentEvent& event,
    Values variables
) {
    tracking->TrackEvent(eventUrn, Describe(event, std::move(variables)));
}

void TrackContentClickNavigation(
    const Ref<ITrackingService>& tracking,
    const QString& eventUrn,
    const ContentEvent& event,
    std::optional<NavigationPage> target,
    Values variables
) {
    variables = Describe(event, std::move(variables));
    // An absent target is still written, as an empty value, so the key is there whether or not the
    // click leads to a page.
    variables[TrackingKeys::ContentClickNavigationTarget] = target ? Value(*target) : Value();
    tracking->TrackEvent(eventUrn, std::move(variables));
}

} // namespace Pryx::Logic
