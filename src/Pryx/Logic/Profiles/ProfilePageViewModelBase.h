#pragma once
// ProfilePageViewModelBase: what the pages and modals about profiles share: the profile that they show, their
// buttons as reports see them, and changes that the account holder must allow.

#include "Pryx/Config/AccountConfiguration.h"
#include "Pryx/Logic/Account/AccountService.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Content/Api/AvatarService.h"
#include "Pryx/Logic/Content/Presentation/ContentAsset.h"
#include "Pryx/Logic/Navigation/ModalResults.h"
#include "Pryx/Logic/Navigation/ModalService.h"
#include "Pryx/Logic/Navigation/Parameters/ProfileParameters.h"
#include "Pryx/Logic/Shell/IMessageService.h"
#include "Pryx/Logic/Shell/RichTextBlockImageModel.h"
#include "Pryx/Logic/Shell/ViewModelBase.h"
#include "Pryx/Logic/Strings/RatingItemViewModel.h"

namespace Pryx::Logic {

struct ProfilePageNeeds {
    Ref<PageServices> Page;
    Ref<IProfileService> Profiles;
    Ref<IQuillonAccountService> Account;
    Ref<ActionGrants> Grants;
    Ref<IContentService> Content;
    Ref<IAvatarService> Avatars;
    Ref<TilePresenter> Presenter;
    Ref<IModalService> Modals;
    Ref<IMessageService> Messages;
    Ref<ILocalizationService> Localization;
    Ref<IAccessibilityStringService> AccessibilityStrings;
    Ref<IPconStringService> PconStrings;
    Ref<IDrevikStringService> DrevikStrings;
    Ref<Config::LumraConfiguration> Lumra;
};

struct ProfilePageServices : Object, ProfilePageNeeds {
    using Needs = ProfilePageNeeds;
    explicit ProfilePageServices(Needs needs) : ProfilePageNeeds(std::move(needs)) {}
};

class ProfilePageViewModelBase : public Pryx::Logic::ViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, ProfileName, profileName)
    OBJECT(Pryx::Logic::ContentAsset, ProfileAvatar, profileAvatar)
    PROPERTY(bool, ShowProfileAvatar, showProfileAvatar, true)
    OBJECT(Pryx::Logic::RatingItemViewModel, MaturityRating, maturityRating) // a badge beside the name

public:
    // Without the names of its events the page sends none.
    explicit ProfilePageViewModelBase(
        const Ref<ProfilePageServices>& services,
        const char* pageLoadEvent = nullptr,
        const char* containerViewEvent = nullptr
    );

    const Ref<Logic::Profile>& Profile() const { return profile_; }

protected:
    static constexpr int RatingImageHeight = 36;

    const ProfilePageServices& Services() const { return *services_; }

    void SetProfile(Ref<Logic::Profile> profile);
    Task<> ShowProfileAsync(Ref<Logic::Profile> profile, CancellationToken cancellation); // with its avatar
    Task<> ShowActiveProfileAsync(CancellationToken cancellation);
    Task<> ShowProfileOrActiveOneAsync(Ref<Logic::Profile> profile, CancellationToken cancellation);
    void HideAvatarFromNewSubscribers(); // who have not chosen one yet

    // The avatar is absent without an id. The second operation gives none after a failure either, which is an
    // alert.
    Task<Ref<ContentAsset>> GetAvatarAsync(QString avatarId, CancellationToken cancellation);
    Task<Ref<ContentAsset>> TryGetAvatarAsync(QString avatarId, CancellationToken cancellation);
    Ref<ContentAsset> Present(const Ref<Avatar>& avatar) const;
    Task<QString> FindFreeDefaultAvatarAsync(
        List<Ref<Logic::Profile>> profiles, CancellationToken cancellation
    );

    Ref<RichTextBlockImageModel> MakeRatingImage(const QString& system, const QString& value, double height)
        const;

    struct Proof {
        PasswordLicensePlateState State;
        List<AuthenticateReason> Reasons;
    };
    static Proof ProofForCreation();
    static Proof ProofForDeletion(); // of a profile with a PIN
    static Proof ProofForRating(
        PasswordLicensePlateState state = PasswordLicensePlateState::UpdatedMaturityRating
    );
    Task<bool> PromptForNewActionGrantAsync(Proof proof);

    // Tries the change. Where it lacks a grant, asks for one and tries once more: false when the user gave
    // none.
    using Change = std::function<Task<>()>;
    Task<bool> ChangeProtectedAsync(Proof proof, Change change, Change repeated = {});
    Task<bool> RaiseRatingAsync(Ref<Logic::Profile> profile); // to the highest of its system

    template <class ViewModel>
    Task<Ref<ViewModel>> OpenAsync(ModalView view, Value parameter = {}) {
        return services_->Modals->OpenAsync<ViewModel>(view, std::move(parameter), PageToken());
    }

    void OfferNotNow(const Ref<Ui::Command>& command);

    // ---- Reports

    QString PageLoadEventName() const override { return pageLoadEvent_; }
    QString ContainerViewEventName() const override { return containerViewEvent_; }
    void TrackButton(const char* eventName, TileElementType element, Values variables = {}) const;
    void TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables = {})
        override; // reports the buttons of the page, too

    Ref<VirtualTileContainer> CallToActionContainer; // absent on a page that reports none

private:
    const Ref<ProfilePageServices> services_;
    const char* const pageLoadEvent_;
    const char* const containerViewEvent_;
    Ref<Logic::Profile> profile_;
};

} // namespace Pryx::Logic
