#include "Module.h"

#include "GroupFollower.h"
#include "Pryx/Core/UI/Registry.h"
#include "Pryx/Logic/Account/SignedOut.h"
#include "Pryx/Logic/Account/UserRegions.h"
#include "Pryx/Logic/Content/Api/ContentService.h"
#include "Pryx/Logic/Content/Presentation/AssetPictures.h"
#include "Pryx/Logic/Navigation/NavigationService.h"
#include "Pryx/Logic/Shell/IMessageService.h"
#include "Pryx/Logic/Shell/NotificationService.h"
#include "Pryx/Logic/Tracking/TrackingService.h"
#include "Pryx/Media/Tandro/TandroApi.h"
#include "TandroPlayback.h"
#include "TandroService.h"

namespace Pryx {

using namespace Logic;

void AddCoViewing(Registry& app) {
    app.Share<Tandro::ITandroApi>([](Core::UI::IApplicationService& services) {
        return New<Tandro::TandroApi>(
            services.Resolve<Kest::Sdk::SdkSession>()->Socket, services.Resolve<Config::TandroConfiguration>()
        );
    });
    app.Start<TandroService>(); // before the event socket connects, which must know the messages
    app.Same<ITandroService, TandroService>();
    app.Make<GroupFollower>();
    app.Share<ITandroPlayback, TandroPlayback>();
    app.On<SignedOut, Tandro::ITandroApi>(&Tandro::ITandroApi::ClearState);
}

} // namespace Pryx
