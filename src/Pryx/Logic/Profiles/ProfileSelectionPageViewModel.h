#pragma once
// ProfileSelectionPageViewModel: who is watching? A tile for each profile, one that adds another, and a mode
// in which the tiles lead to their settings.

#include "ProfileItemViewModel.h"
#include "ProfilePageViewModelBase.h"
#include "Pryx/Core/UI/NavigationHelper.h"
#include "Pryx/Logic/Collections/CollectionViewModelBase.h"
#include "Pryx/Logic/Navigation/KidProofExit.h"
#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

class ProfileSelectionPageViewModel : public Pryx::Logic::ProfilePageViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    LIST(Pryx::Logic::ProfileItemViewModel, Profiles, profiles) // the tile that adds one is the last
    PROPERTY(int, IndexOfActiveProfile, indexOfActiveProfile, -1)
    PROPERTY(bool, IsEditing, isEditing, false)
    PROPERTY(bool, CanEditProfiles, canEditProfiles, true)
    COMMAND(SelectProfileCommand, selectProfileCommand, &ProfileSelectionPageViewModel::SelectProfileAsync)
    COMMAND(
        ToggleEditingStateCommand, toggleEditingStateCommand, &ProfileSelectionPageViewModel::PressEditing
    )

public:
    ProfileSelectionPageViewModel(
        const Ref<ProfilePageServices>& services,
        Ref<RestoreCache> keptPages,
        Ref<KidProofExit> kidProofExit,
        Ref<Core::UI::NavigationHelper> navigationHelper
    );

    Task<bool> OnBackRequestedAsync() override;

    Q_SIGNAL void focusWanted(int index); // after a profile has been added or deleted

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override {
        return LoadPageAsync(
            [=, this] { return LoadAsync(cancellation); },
            {.ErrorEventName = ProfileSelectionPageUrns::ProfileSelectionErrorUrn}
        );
    }
    void TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables) override;
    void NavigateAway() override;

private:
    Task<> LoadAsync(CancellationToken cancellation);
    Task<Ref<ContentAsset>> AssignDefaultAvatarAsync(
        Ref<Logic::Profile> profile, List<Ref<Logic::Profile>> profiles, CancellationToken cancellation
    );
    Task<> TrackPageLoadAfterModalAsync(DateTime startTime, TimeSpan loadTime);

    int CountProfiles() const;
    void AddProfile(const Ref<Logic::Profile>& profile, const Ref<ContentAsset>& avatar, bool isNew);
    void UpdateAddProfileState();
    void RefreshTiles(); // after a change of the language or of a profile
    void PressEditing(); // by the user, who then stays
    void ToggleEditing();
    void TrackTile(const char* eventName, const Logic::Profile& profile) const;

    Task<> SelectProfileAsync(Ref<ProfileItemViewModel> tile);
    Task<> DisplayProfileAsync(Ref<ProfileItemViewModel> tile);
    Task<> CheckPinAndSetActiveProfileAsync(Ref<ProfileItemViewModel> tile);
    Task<> CompleteProfileActivationAsync(Ref<ProfileItemViewModel> tile);
    Task<> PressAsync(Ref<ProfileItemViewModel> tile);
    Task<> CreateProfileAsync();
    Task<> EditProfileAsync(Ref<ProfileItemViewModel> tile);

    const Ref<RestoreCache> keptPages_;
    const Ref<KidProofExit> kidProofExit_;
    const Ref<Core::UI::NavigationHelper> navigationHelper_;
    Ref<ProfileSelectionNavigation> wanted_;
    QString homeRatingSystem_;
    bool mayLeaveKidsProfile_ = false;
    CancellationSource goingBack_; // while the service is asked whether that is allowed
};

} // namespace Pryx::Logic
