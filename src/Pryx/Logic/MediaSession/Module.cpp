#include "Module.h"

#include "BingeLimitService.h"
#include "Platform/Streaming/Player.h"
#include "PlaybackService.h"
#include "Pryx/Core/UI/Registry.h"
#include "Pryx/Logic/Account/SignedOut.h"
#include "Pryx/Media/MediaController.h"

namespace Pryx {

using namespace Logic;

void AddMediaSession(Registry& app) {
    app.Share<PlaybackService>();
    app.Share<BingeLimitService>();
    app.Make<Streaming::IPlayer>([](auto&) { return New<Streaming::Player>(); });
    app.Make<Pryx::Media::IMediaController>([machine = app.Machine](auto& s) {
        const auto screenSaver = New<Pryx::Media::ScreenSaverManager>(machine.KeepAwake);
        return New<Pryx::Media::MediaController>(
            s.template Resolve<Config::MediaConfiguration>(), machine.Http, screenSaver
        );
    });
    app.On<SignedOut, BingeLimitService>(&BingeLimitService::ResetTimer);
}

} // namespace Pryx
