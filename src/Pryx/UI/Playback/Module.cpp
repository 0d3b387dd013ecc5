/*
 * Enters the types of the playback module in the registry, in one pass and without conditions. The
 * finders, the describer and the display go in through Share, and the page services, skip buttons,
 * tooltips and group through Make.
 */
#include "Module.h"

#include "Kest/Sdk/Media/MediaApi.h"
#include "NegativeStereotypeInterstitialPage.h"
#include "Pryx/Core/UI/Registry.h"
#include "Pryx/Logic/Account/AccountService.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Analytics/Brisca/BriscaStateService.h"
#include "Pryx/Logic/MediaSession/AgeVerificationService.h"
#include "Pryx/Logic/MediaSession/AppStoreReviewService.h"
#include "Pryx/Logic/MediaSession/ProfileTrackPreferences.h"
#include "Pryx/Logic/Playback/GroupOnScreen.h"
#include "Pryx/Logic/Playback/MediaDescriber.h"
#include "Pryx/Logic/Playback/MediaFinder.h"
#include "Pryx/Logic/Playback/PlaybackDisplay.h"
#include "Pryx/Logic/Playback/TandroTooltips.h"
#include "Pryx/Logic/Playback/UpNextFinder.h"
#include "UpNextPage.h"
#include "VideoPage.h"

namespace Pryx {

using namespace Logic;
using namespace UI;

void AddPlayback(Registry& app) {
    app.Share<MediaFinder>();
    app.Share<MediaDescriber>();
    app.Share<UpNextFinder>();
    app.Share<PlaybackDisplay>();
    app.Make<PlaybackPageServices>();
    app.Make<SkipButtons>();
    app.Make<TandroTooltips>();
    app.Make<GroupOnScreen>();

    // Pages are keyed by a NavigationPage and the advisory by a ModalView, so a new screen needs a
    // value of its own there before it can be entered here.
    app.Page<VideoPage>(NavigationPage::VideoPage);
    app.Page<UpNextPage>(NavigationPage::UpNextPage);
    app.Modal<NegativeStereotypeInterstitialPage>(ModalView::NegativeStereotypeInterstitialPage);
}

} // namespace Pryx
