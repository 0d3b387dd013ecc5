#include "Module.h"

#include "AccountService.h"
#include "ActionGrants.h"
#include "IdentityService.h"
#include "PriceNotificationService.h"
#include "ProfileService.h"
#include "Pryx/Core/Authentication/Corvent/ICorventService.h"
#include "Pryx/Core/UI/Registry.h"
#include "QuendaSocketService.h"
#include "QuillonIdentityService.h"
#include "SignedOut.h"
#include "TryingAgain.h"
#include "UserRegions.h"

namespace Pryx {

using namespace Logic;

void AddAccount(Registry& app) {
    app.Share<IKestSignIn, IdentityService>();
    app.Same<IKestIdentityService, IKestSignIn>();
    app.Share<IQuillonIdentityService, QuillonIdentityService>();
    app.Share<IQuendaSocketService, QuendaSocketService>();
    app.Share<IQuillonAccountService, QuillonPlusAccountService>();
    app.Share<IProfileService, ProfileService>();
    app.Same<IContentViewer, IProfileService>();
    app.Share<ActionGrants>();
    app.Share<IUserRegions, UserRegions>();
    app.Share<IPriceNotificationService, PriceNotificationService>();
    app.On<SignedOut, ActionGrants>(&ActionGrants::Clear);
    app.On<SignedOut, Corvent::ICorventService>(&Corvent::ICorventService::ForgetUser);
    app.On<SignedOut, IQuillonAccountService>(&IQuillonAccountService::ForgetAccount);
    app.On<SignedOut, IProfileService>(&IProfileService::ClearAnalyticsData);
    app.On<TryingAgain, Kest::Sdk::SdkSession>(&Kest::Sdk::SdkSession::TryAgain);
}

} // namespace Pryx
