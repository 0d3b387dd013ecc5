/*
 * Holds fixed texts and numbers as compile-time constants that several source files can include
 * without defining them twice. The texts are views of string literals, so they own nothing and
 * stay valid for the whole run.
 */
#pragma once
// Words that the application and its service have agreed on, and a few fixed numbers.

#include <array>
#include <QLatin1StringView>

namespace Pryx::Config::Constants {

using Text = QLatin1StringView;

inline constexpr Text QuillonPartner("quillon");
inline constexpr Text LumraPartner("lumra");

inline constexpr Text BrandContainerStyle("brand");
inline constexpr Text BrandSixContainerStyle("brandSix");
inline constexpr Text FeaturedContainerStyle("featured");
inline constexpr Text CollectionLogosContainerStyle("collectionLogos");
inline constexpr Text TabsContainerStyle("tabs");
// The name and the text differ here: the style is "poster" in the data.
inline constexpr Text BlockbusterContainerStyle("poster");
inline constexpr Text EditorialContainerStyle("editorial");
inline constexpr Text EditorialPanelContainerStyle("editorialPanel");
inline constexpr Text EditorialPanelLargeContainerStyle("editorialPanelLarge");

inline constexpr Text SubscriptionTimeUnitMonthKey("MONTH");
inline constexpr Text SubscriptionTimeUnitYearKey("YEAR");

// What the debug panel offers.
inline constexpr Text NoneOptionDebugPanel("None");
// ContentConfiguration::IsImaxEnabled compares the selected option with this text and with
// "Config", and the comparison is case-sensitive. Changing a text here also changes which stored
// selections it recognises.
inline constexpr Text EnableOptionDebugPanel("Enable");
inline constexpr Text DisableOptionDebugPanel("Disable");
inline constexpr Text ConfigOptionDebugPanel("Config");
inline constexpr Text NormalStringDisplayText("Normal");
inline constexpr Text KeysStringDisplayText("Keys");
inline constexpr Text MissingStringDisplayText("Missing");
inline constexpr Text ProductionSdkOptionDebugPanel("Production");
inline constexpr Text DevelopmentSdkOptionDebugPanel("Development");
inline constexpr Text StagingSdkOptionDebugPanel("Staging");
inline constexpr Text DebugPanelApiVersionConfig("Config");
inline constexpr Text DebugPanelApiVersion50("v5.0");
inline constexpr Text DebugPanelApiVersion51("v5.1");
inline constexpr Text DebugPanelApiVersionMixed("(mixed)");

inline constexpr int ProfileMaxCount = 7;

// For a menu whose widths the configuration does not have.
inline constexpr Text DefaultGlobalNavigationMenuXboxOpenWidthsKey("default");
inline constexpr double DefaultGlobalNavigationMenuXboxOpenWidthsValue = 247;
inline constexpr Text DefaultGlobalNavigationMenuDesktopBreakpointWidthsKey("default");
// Three widths in ascending order under one key, whereas the Xbox menu above has a single width. A
// different number of widths needs the array size changed too.
inline constexpr std::array<double, 3> DefaultGlobalNavigationMenuDesktopBreakpointWidthsValue{
    646, 1165, 1313
};

} // namespace Pryx::Config::Constants
