/*
 * Enters the details pages into the registry, along with the services they share and the view
 * models they use.
 */
#include "Module.h"

#include "EventDetailsPage.h"
#include "Kest/Sdk/SdkSession.h"
#include "MovieDetailsPage.h"
#include "Pryx/Core/UI/Registry.h"
#include "Pryx/Logic/Account/Audience.h"
#include "Pryx/Logic/MediaSession/CustomMediaCapabilitiesProvider.h"
#include "SeriesDetailsPage.h"

namespace Pryx {

using namespace Logic;
using namespace UI;

void AddDetails(Registry& app) {
    app.Share<VideoItemCache>();
    // Both messages empty the same shared cache, so items loaded for one audience are not shown to
    // the next.
    app.On<ClearRestoredPagesMessage, VideoItemCache>(&VideoItemCache::Clear);
    app.On<AudienceChanged, VideoItemCache>(&VideoItemCache::Clear);
    app.Share<VideoItemFactory>();
    app.Share<MediaFormatBadges>();
    app.Share<TitleServices>();
    app.Share<DetailsServices>();
    app.Make<TandroButtonViewModel>();
    app.Make<EarlyAccessViewModel>();
    app.Make<EpisodeSelectionControlViewModel>();

    app.Page<MovieDetailsPage>(NavigationPage::MovieDetailsPage);
    app.Page<SeriesDetailsPage>(NavigationPage::SeriesDetailsPage);
    app.Page<EventDetailsPage>(NavigationPage::EventDetailsPage);
    // Movies and series open as a page or as a modal view; events are registered as a page only.
    app.Modal<MovieDetailsPage>(ModalView::MovieDetailPage);
    app.Modal<SeriesDetailsPage>(ModalView::SeriesDetailPage);
}

} // namespace Pryx
