#pragma once
// PageLayouts: what the packaged layout document says of a row, for the window as wide as it is now.

#include "Pryx/Config/ContentConfiguration.h"
#include "Pryx/Config/CrantleConfiguration.h"
#include "Pryx/Logic/Content/Model/LayoutConfiguration.h"

namespace Pryx::Logic {

class PageLayouts : public Object {
public:
    PageLayouts(
        Ref<ConnectedDevicesContainerConfiguration> layoutConfiguration,
        Ref<Config::ContentConfiguration> contentConfiguration,
        Ref<Config::BadgingConfiguration> badgingConfiguration
    );

    // The document for this class of device.
    static Ref<ConnectedDevicesContainerConfiguration> ReadPackaged();

    Ref<LayoutConfiguration> GetLayoutConfiguration(const QString& contentClass) const;

    // Absent where the document says nothing: a style without an entry takes the default one.
    Ref<PageLayoutSet> GetLayoutSet(const QString& contentClass, const QString& style) const;
    Ref<TileLayout> GetTileLayout(const QString& contentClass, const QString& style) const;
    Ref<TileLayout> GetTileLayout(const QString& contentClass, const QString& style, double windowWidth)
        const;
    int GetTilesPerRow(const QString& contentClass, const QString& style, int otherwise) const;

    bool IsAllowListed(const QString& style) const;
    bool IsOriginalsBadgeSuppressed(const QString& contentClass, const QString& style) const;

    static double WindowWidth();

private:
    QString BreakpointAt(double windowWidth) const;

    Ref<ConnectedDevicesContainerConfiguration> layouts_;
    Ref<Config::ContentConfiguration> content_;
    Ref<Config::BadgingConfiguration> badging_;
};

} // namespace Pryx::Logic
