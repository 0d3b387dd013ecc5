/*
 * Turns navigation pages and event variables into the page names that analytics reports. Most
 * pages go through one constant table, while the content type landing pages depend on a landing
 * type. The other functions pick a name from the variables of one event.
 */
#include "PageNames.h"

#include "EventVariables.h"
#include "Pryx/Logic/Navigation/Parameters/SignInParameters.h"

namespace Pryx::Logic::PageNames {

QString ToPageName(
    NavigationPage page,
    std::optional<ContentLandingType> landingType,
    std::optional<ContentLandingType> fallbackLandingType
) {
    using enum NavigationPage;
    static constexpr std::pair<NavigationPage, const char*> Names[]{
        {HomePage, Home},
        {VideoPage, VideoPlayer},
        {OriginalsPage, Originals},
        {SearchPage, SearchAndExplore},
        {WatchlistPage, Watchlist},
        {SettingsPage, Settings},
        {SeriesDetailsPage, Series},
        {MovieDetailsPage, MovieDetails},
        {ProfileSelectionPage, ProfileSwitcher},
        {BrandCollectionPage, BrandLanding},
        {CollectionPage, Collection},
        {TeamSuperEventCollectionPage, Collection},
        {SportLeagueCollectionPage, Collection},
        {SeeAllPage, Collection},
    };
    // The page's own landing type wins over the fallback, and with neither the name stays generic.
    // A type other than Series is reported as Movies.
    if (page == QuillonPlusContentTypeLandingPage || page == LumraPlusContentTypeLandingPage) {
        const auto type = landingType ? landingType : fallbackLandingType;
        if (!type)
            return ContentTypeLanding;
        return type == ContentLandingType::Series ? Series : Movies;
    }
    for (const auto& [known, name] : Names)
        if (known == page)
            return name;
    // A page outside the table is logged and gets an empty name, so tracking goes on without an
    // exception.
    LogFlaw(QString("Unable to map %1 to a page value.").arg(NameOf(page)));
    return "";
}

QString GetCollectionPageName(const QString& fallbackName, const Values& variables) {
    const Value key = ValueOf(variables, TrackingKeys::CollectionGroupKey);
    return key.IsNull() ? fallbackName : key.ToText();
}

QString GetNotEntitledPageName(const Values& variables) {
    return HasExpiredEntitlement(variables) ? RestartSubscription : CompleteSubscription;
}

QString GetLogInPageName(const Values& variables) {
    // A state other than Email gives the password name, so a new sign-in step would need its own
    // branch here.
    const auto state = Require<LogInState>(variables, TrackingKeys::LogInState);
    return state == LogInState::Email ? LogInEnterEmail : LogInEnterPassword;
}

} // namespace Pryx::Logic::PageNames
