#include "Module.h"

#include "AddProfilePage.h"
#include "AddProfilePinGatePage.h"
#include "AddProfileUpdateMaturityRatingPage.h"
#include "AgeVerificationPage.h"
#include "AvatarSelectionPage.h"
#include "CreateProfilePinGatePage.h"
#include "CreateProfilePinPage.h"
#include "EditProfilePage.h"
#include "KidProofExitPage.h"
#include "MaturityRatingConfirmationPage.h"
#include "PasswordLicensePlatePage.h"
#include "ProfilePinPage.h"
#include "ProfileSelectionPage.h"
#include "Pryx/Core/UI/Registry.h"
#include "SetMaturityForOthersPage.h"
#include "UiLanguageSelectionPage.h"
#include "UpdateMaturityRatingPage.h"

namespace Pryx {

using namespace Logic;
using namespace UI;

void AddProfiles(Registry& app) {
    app.Share<ProfilePageServices>();
    app.Page<ProfileSelectionPage>(NavigationPage::ProfileSelectionPage, PageFor::Anybody);
    app.Page<UpdateMaturityRatingPage>(NavigationPage::UpdateMaturityRatingPage, PageFor::Anybody);
    app.Modal<AddProfilePage>(ModalView::AddProfilePage);
    app.Modal<EditProfilePage>(ModalView::EditProfilePage);
    app.Modal<AvatarSelectionPage>(ModalView::AvatarSelectionPage);
    app.Modal<UiLanguageSelectionPage>(ModalView::UiLanguageSelectionPage);
    app.Modal<PasswordLicensePlatePage>(ModalView::PasswordLicensePlatePage);
    app.Modal<AgeVerificationPage>(ModalView::AgeVerificationPage);
    app.Modal<ProfilePinPage>(ModalView::ProfilePinPage);
    app.Modal<KidProofExitPage>(ModalView::KidProofExitPage);
    app.Modal<CreateProfilePinPage>(ModalView::CreateProfilePinPage);
    app.Modal<CreateProfilePinGatePage>(ModalView::CreateProfilePinGatePage);
    app.Modal<AddProfilePinGatePage>(ModalView::AddProfilePinGatePage);
    app.Modal<AddProfileUpdateMaturityRatingPage>(ModalView::AddProfileUpdateMaturityRatingPage);
    app.Modal<SetMaturityForOthersPage>(ModalView::SetMaturityForOthersPage);
    app.Modal<MaturityRatingConfirmationPage>(ModalView::MaturityRatingConfirmationPage);
}

} // namespace Pryx
