#include "PageLayouts.h"

#include "Platform/System/Resources.h"
#include "Pryx/Core/EnvironmentHelper.h"
#include "Pryx/Logic/Content/Model/CommonRecords.h"

namespace Pryx::Logic {

template <class T>
static Ref<T> Look(const Dict<Ref<T>>& entries, const QString& name) {
    const Ref<T>* found = IsBlank(name) ? nullptr : entries.Find(name);
    return found ? *found : nullptr;
}

PageLayouts::PageLayouts(
    Ref<ConnectedDevicesContainerConfiguration> layoutConfiguration,
    Ref<Config::ContentConfiguration> contentConfiguration,
    Ref<Config::BadgingConfiguration> badgingConfiguration
)
    : layouts_(std::move(layoutConfiguration)),
      content_(std::move(contentConfiguration)),
      badging_(std::move(badgingConfiguration)) {
    REQUIRE(layouts_, content_, badging_);
}

// The document names the pictures once: at other widths of the window, mostly the number of tiles changes.
static void Complete(const ConnectedDevicesContainerConfiguration& layouts) {
    for (const auto& page : layouts.Configs)
        for (const auto& set : MemberOf(page.Value, &LayoutConfiguration::Sets)) {
            const auto breakpoints =
                MemberOf(set.Value, &PageLayoutSet::ShelfAndGridLayout, &SetLayout::Breakpoints);
            const Ref<TileLayout> all = Look(breakpoints, "all");
            for (const auto& breakpoint : breakpoints) {
                if (!breakpoint.Value->Images)
                    breakpoint.Value->Images = MemberOf(all, &TileLayout::Images);
                if (!breakpoint.Value->VideoArt)
                    breakpoint.Value->VideoArt = MemberOf(all, &TileLayout::VideoArt);
            }
        }
}

Ref<ConnectedDevicesContainerConfiguration> PageLayouts::ReadPackaged() {
    const bool isDesktop = Core::EnvironmentHelper::DeviceType() == Core::DeviceType::Desktop;
    const char* address = isDesktop ? "ms-appx:///Assets/Data/LayoutConfiguration.desktop.json"
                                    : "ms-appx:///Assets/Data/LayoutConfiguration.json";
    const Json document = Json::Parse(System::ReadResource(address));
    const auto layouts = FromJson<ConnectedDevicesContainerConfiguration>(document);
    Complete(*layouts);
    const Ref<LayoutConfiguration> usual = Look(layouts->Configs, "default"); // most pages are laid out alike
    for (const Json& contentClass : document[u"contentClassesWithDefaultConfig"].Members())
        layouts->Configs[contentClass.ToText()] = usual;
    return layouts;
}

Ref<LayoutConfiguration> PageLayouts::GetLayoutConfiguration(const QString& contentClass) const {
    return Look(layouts_->Configs, contentClass);
}

Ref<PageLayoutSet> PageLayouts::GetLayoutSet(const QString& contentClass, const QString& style) const {
    const Ref<LayoutConfiguration> page = GetLayoutConfiguration(contentClass);
    if (!page)
        return {};
    for (const auto& set : page->Sets) // in large or small letters, as all who ask for a style
        if (set.Name.compare(style, Qt::CaseInsensitive) == 0)
            return set.Value;
    return Look(page->Sets, content_->DefaultLayoutContainerStyle);
}

// The widest that the window exceeds.
QString PageLayouts::BreakpointAt(double windowWidth) const {
    int widest = -1;
    QString name;
    for (const auto& breakpoint : content_->LayoutBreakpointKeys) {
        const int width = breakpoint.Name.toInt();
        if (width < windowWidth && width > widest) {
            widest = width;
            name = breakpoint.Value;
        }
    }
    return name;
}

Ref<TileLayout> PageLayouts::GetTileLayout(
    const QString& contentClass, const QString& style, double windowWidth
) const {
    const Ref<PageLayoutSet> set = GetLayoutSet(contentClass, style);
    if (!set || !set->ShelfAndGridLayout)
        return {};
    const Dict<Ref<TileLayout>>& breakpoints = set->ShelfAndGridLayout->Breakpoints;
    const Ref<TileLayout> own = Look(breakpoints, BreakpointAt(windowWidth));
    return own ? own : Look(breakpoints, content_->DefaultBreakpointKeyForAll);
}

Ref<TileLayout> PageLayouts::GetTileLayout(const QString& contentClass, const QString& style) const {
    return GetTileLayout(contentClass, style, WindowWidth());
}

int PageLayouts::GetTilesPerRow(const QString& contentClass, const QString& style, int otherwise) const {
    const Ref<TileLayout> layout = GetTileLayout(contentClass, style);
    return layout && layout->Tiles > 0 ? layout->Tiles : otherwise;
}

bool PageLayouts::IsAllowListed(const QString& style) const {
    if (!content_->IsOnlyAllowListedContentClassesEnabled)
        return true;
    if (!IsBlank(style))
        if (!content_->ContainerStylesAllowList || Contains(content_->ContainerStylesAllowList, style))
            return true;
    if (!Contains(content_->ContentClassesToIgnoreAllowListAlerts, style))
        Alert("IsAllowListed unsupported and hidden container with contentClass of '" + style + "'");
    return false;
}

bool PageLayouts::IsOriginalsBadgeSuppressed(const QString& contentClass, const QString& style) const {
    return Contains(badging_->OriginalBadgesExcludedCollectionGroupContentClasses, contentClass) ||
        Contains(badging_->OriginalBadgesExcludedContainerStyles, style);
}

double PageLayouts::WindowWidth() {
    return Core::EnvironmentHelper::ScreenSize().width() / Core::EnvironmentHelper::ScaleFactor();
}

} // namespace Pryx::Logic
