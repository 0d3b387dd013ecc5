/*
 * Turns a fixed table of entries into menu items and keeps existing items current. MakeGlobalMenu
 * walks the table in order and fetches the texts from the string services it is given. Equals asks
 * only whether two items lead to the same place, and Update builds on it to copy another item's
 * content and tell whether something differed.
 */
#include "GlobalMenu.h"

#include "Pryx/Logic/Navigation/Parameters/BrowsingParameters.h"
#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/AppStrings.h"

namespace Pryx::Logic {

// Yields an empty Value for a parameter of another kind, so two such items differ only by Page.
// CategoryId is not looked at.
static Value LandingType(const Value& parameter) {
    const auto landing = parameter.To<ContentTypeLandingNavigation>();
    return landing ? Value(landing->Type) : Value();
}

// Films and series are one page with different content.
bool GlobalMenuItem::Equals(const GlobalMenuItem& other) const {
    return Page == other.Page && LandingType(Parameter).ToText() == LandingType(other.Parameter).ToText();
}

bool GlobalMenuItem::Update(const GlobalMenuItem& other) {
    // Compared before Page and Parameter are overwritten below; afterwards both sides would be the
    // same and a change of place would go unreported.
    bool hasChanged = !Equals(other);
    const auto take = [&hasChanged](const auto& mine, const auto& theirs, auto set) {
        if (mine == theirs)
            return;
        hasChanged = true;
        set(theirs);
    };
    Page = other.Page;
    Parameter = other.Parameter;
    // Replaced without counting as a change, since two std::function objects cannot be compared.
    ItemSelectedCallback = other.ItemSelectedCallback;
    take(Label(), other.Label(), [this](const QString& text) { SetLabel(text); });
    take(Icon(), other.Icon(), [this](const QString& name) { SetIcon(name); });
    take(BadgeIcon(), other.BadgeIcon(), [this](const QString& name) { SetBadgeIcon(name); });
    take(AccessibilityLabel(), other.AccessibilityLabel(), [this](const QString& text) {
        SetAccessibilityLabel(text);
    });
    take(DisplayBadgeWhenCollapsed(), other.DisplayBadgeWhenCollapsed(), [this](bool isShown) {
        SetDisplayBadgeWhenCollapsed(isShown);
    });
    return hasChanged;
}

namespace {
struct Entry {
    NavigationPage Page;
    const char* Icon;
    // Member function pointers, since the table is constexpr and the text is known only once a
    // string service is at hand.
    QString (AppKeys::*Label)() const;
    QString (AccessibilityKeys::*Spoken)() const;
    std::optional<ContentLandingType> Landing = {};
};

using enum NavigationPage;
using Spoken = AccessibilityKeys;
constexpr Entry Entries[] = {
    {SearchPage, "search", &AppKeys::nav_search, &Spoken::cdnav_search},
    {HomePage, "home", &AppKeys::nav_home, &Spoken::cdnav_home},
    {WatchlistPage, "list", &AppKeys::nav_watchlist, &Spoken::cdnav_watchlist},
    {QuillonPlusContentTypeLandingPage,
     "films",
     &AppKeys::nav_movies,
     &Spoken::cdnav_movies,
     ContentLandingType::Movies},
    {QuillonPlusContentTypeLandingPage,
     "series",
     &AppKeys::nav_series,
     &Spoken::cdnav_series,
     ContentLandingType::Series},
    {OriginalsPage, "star", &AppKeys::nav_originals, &Spoken::cdnav_originals},
    {SettingsPage, "settings", &AppKeys::nav_settings, &Spoken::cdnav_settings},
};
} // namespace

List<Ref<GlobalMenuItem>> MakeGlobalMenu(
    const IAppStringService& strings, const IAccessibilityStringService& accessibilityStrings
) {
    List<Ref<GlobalMenuItem>> items;
    for (const Entry& entry : Entries) {
        const auto item = New<GlobalMenuItem>();
        item->Page = entry.Page;
        if (entry.Landing) {
            const auto landing = New<ContentTypeLandingNavigation>();
            // This is what tells the two landing entries apart: they share a Page, so Equals sees
            // Movies against Series.
            landing->Type = *entry.Landing;
            item->Parameter = landing;
        }
        item->SetIcon(entry.Icon);
        item->SetLabel((strings.*entry.Label)());
        item->SetAccessibilityLabel((accessibilityStrings.*entry.Spoken)());
        items.Add(item);
    }
    return items;
}

} // namespace Pryx::Logic

#include "moc_GlobalMenu.cpp"
