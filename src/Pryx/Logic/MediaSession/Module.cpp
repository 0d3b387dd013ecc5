/*
 * Registers the services of playback and the rules for building a session. Shared entries are
 * resolved as one instance, while made ones are built for a session. Asking for
 * IMediaSessionService ties them together: it returns a session that was handed over, or builds
 * one and gives its controller a new player.
 */
#include "Module.h"

#include "AdvisoryBeforeFilm.h"
#include "AgeVerificationService.h"
#include "AppStoreReviewService.h"
#include "BingeLimitService.h"
#include "CustomMediaController.h"
#include "Kest/Sdk/SdkSession.h"
#include "MediaSessionService.h"
#include "MediaTrackSelectionProvider.h"
#include "Pryx/Config/ApplicationSettings.h"
#include "Pryx/Config/ConfigurationService.h"
#include "Pryx/Config/LanguageService.h"
#include "Pryx/Core/UI/Registry.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Content/Api/LastBookmarkService.h"
#include "Pryx/Logic/Content/Presentation/AssetTexts.h"
#include "Pryx/Logic/CoViewing/TandroPlayback.h"
#include "Pryx/Logic/Experiments/FerrixService.h"
#include "Pryx/Logic/Shell/DialogService.h"
#include "Pryx/Logic/Tracking/ActivitySessionService.h"
#include "Pryx/Media/MediaPlayerAdapter.h"

namespace Pryx {

using namespace Logic;

// The player made in AddMediaSession resolves these preferences, so this registration is needed as
// well.
void AddMediaSessionForProcess(Registry& app) {
    app.Share<UserMediaPreferencesStorageService>();
    app.Share<CustomMediaCapabilitiesProvider>([](auto& s) {
        return New<CustomMediaCapabilitiesProvider>(s.template Resolve<UserMediaPreferencesStorageService>());
    });
}

void AddMediaSession(Registry& app) {
    app.Share<PlaybackService>();
    app.Share<BingeLimitService>();
    app.Share<IAppStoreReviewService, AppStoreReviewService>();
    app.Share<IAgeVerificationService, AgeVerificationService>();
    app.Share<PlaylistFilterService>();
    app.Share<AdvisoryBeforeFilm>();
    app.Share<PlaybackDescriber>();
    app.Share<PlaybackFailureHandler>();
    app.Share<ProfileTrackPreferences>();
    app.Share<MediaSessionHandOver>();
    app.Share<PlaybackSound>();

    // Each session has its own of these.
    app.Make<Streaming::IPlayer>([](auto& s) {
        const auto player = New<Streaming::Player>();
        // Without a stored volume the player begins at 1. Whether it is muted comes from the
        // shared PlaybackSound, not from the preferences, so it carries over from one player to
        // the next.
        player->SetVolume(s.template Resolve<UserMediaPreferencesStorageService>()->Volume().value_or(1));
        player->SetMuted(s.template Resolve<PlaybackSound>()->IsMuted);
        return player;
    });
    app.Make<Pryx::Media::IScreenSaverManager, Pryx::Media::ScreenSaverManager>();
    app.Make<Pryx::Media::IPreferredMediaTrackProvider, MediaTrackSelectionProvider>();
    // The maker is copied at registration, so replacing it in app.Machine later has no effect
    // here.
    app.Make<System::ISystemMediaTransportControls>([make = app.Machine.MakeMediaTransportControls](auto&) {
        return make();
    });
    app.Make<CustomMediaController>();
    app.Make<SessionThumbnails>();
    app.Make<MediaSessionService>();
    app.Make<IMediaSessionService>([](auto& s) -> Ref<IMediaSessionService> {
        // The exchange empties the slot, so a session is handed over once and the next request
        // builds a new one.
        const auto handedOver =
            std::exchange(s.template Resolve<MediaSessionHandOver>()->ActiveMediaSessionService, {});
        if (handedOver)
            return handedOver;
        const auto session = s.template Resolve<MediaSessionService>();
        const auto player = s.template Resolve<Streaming::IPlayer>();
        // Only a new session is initialized. One that was handed over is returned above with the
        // player it already has.
        session->MediaController()->Initialize(New<Pryx::Media::MediaPlayerAdapter>(player));
        return session;
    });
}

} // namespace Pryx
