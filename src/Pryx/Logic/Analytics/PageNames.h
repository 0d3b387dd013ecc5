/*
 * Holds the reported page names as constants and declares the functions that choose among them.
 * The constants are char arrays known at compile time, so a table of ReportedName can hold them
 * directly. Functions that take just the event's variables fit ReportedName::Rule and can stand in
 * the same tables beside fixed names.
 */
#pragma once
// PageNames: what beacons and the first generation of events call the pages.

#include "Pryx/Logic/Navigation/NavigationPages.h"
#include "Pryx/Logic/Navigation/Parameters/BrowsingParameters.h"

namespace Pryx::Logic::PageNames {

inline constexpr char AccountSettings[] = "Account Settings";
inline constexpr char AccountChangeEmail[] = "Account Settings - Change Email";
// The angle brackets are part of the text; the functions here substitute nothing in it.
inline constexpr char AccountChangePassword[] = "Account Settings - <Change/Create> Password";
inline constexpr char AddProfile[] = "Profile";
inline constexpr char BrandLanding[] = "Brand Landing";
// ToPageName uses this name for four different pages, so changing it renames them together.
inline constexpr char Collection[] = "Editorial Landing";
inline constexpr char CompleteSubscription[] = "Complete Subscription";
inline constexpr char ContentTypeLanding[] = "Content Type Landing";
inline constexpr char CtvActivation[] = "CTV Activation";
inline constexpr char EditProfile[] = "Edit Profile";
inline constexpr char FreeTrialConfirmed[] = "Quillon Plus D2C - Purchase Confirmed";
inline constexpr char Home[] = "home";
inline constexpr char LogIn[] = "Log In";
inline constexpr char LogInEnterEmail[] = "Log In - Enter Email";
inline constexpr char LogInEnterPassword[] = "Log In - Enter Password";
inline constexpr char MovieDetails[] = "Movie Details";
inline constexpr char Movies[] = "Movies Landing";
inline constexpr char OneTimePassCode[] = "OTP - Enter Passcode";
inline constexpr char Originals[] = "Originals";
inline constexpr char ProfileSwitcher[] = "Who's Watching";
inline constexpr char RestartSubscription[] = "Restart Subscription";
inline constexpr char SearchAndExplore[] = "explore";
inline constexpr char Series[] = "Series Landing";
inline constexpr char Settings[] = "App Settings";
inline constexpr char UpdatePassword[] = "OTP - Create New Password";
inline constexpr char VideoPlayer[] = "Video Player";
inline constexpr char Watchlist[] = "Watchlist";
inline constexpr char Welcome[] = "Welcome";

// Empty, with a warning, for a page that has no such name.
QString ToPageName(
    NavigationPage page,
    std::optional<ContentLandingType> landingType = {},
    std::optional<ContentLandingType> fallbackLandingType = {}
);
// Prefers the collection group key of the event and uses the fallback when that is null. The extra
// parameter keeps it from serving as a ReportedName::Rule by itself.
QString GetCollectionPageName(const QString& fallbackName, const Values& variables);
// Without an expired entitlement among the variables, the answer is the name for completing a
// subscription.
QString GetNotEntitledPageName(const Values& variables);
QString GetLogInPageName(const Values& variables); // of the step that the event comes from

} // namespace Pryx::Logic::PageNames
