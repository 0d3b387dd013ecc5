/*
 * Declares the page's model and its rows, where a row joins what the view shows to the profile
 * that a save will act on.
 */
#pragma once
// SetMaturityForOthersPageViewModel: offers the highest rating for the account's other grown-ups.

#include "ProfilePageViewModelBase.h"

namespace Pryx::Logic {

// One row of the list. It starts unchecked, so a profile's rating is raised only after the user
// has turned its row on.
class ProfileMaturityItemViewModel : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, Name, name)
    OBJECT(Pryx::Logic::ContentAsset, Avatar, avatar)
    PROPERTY(bool, IsChecked, isChecked, false)

public:
    // A plain member and no property, so QML cannot read it; SaveAsync hands it to
    // RaiseRatingAsync.
    Ref<Logic::Profile> Profile;
};

class SetMaturityForOthersPageViewModel : public Pryx::Logic::ProfilePageViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, UpdateOthersDescription, updateOthersDescription)
    OBJECT(Pryx::Logic::RichTextBlockImageModel, HighestRatingImage, highestRatingImage)
    LIST(Pryx::Logic::ProfileMaturityItemViewModel, OtherProfiles, otherProfiles)
    COMMAND(ToggleCommand, toggleCommand, &SetMaturityForOthersPageViewModel::Toggle)
    COMMAND(SaveCommand, saveCommand, &SetMaturityForOthersPageViewModel::TrySaveAsync)

public:
    explicit SetMaturityForOthersPageViewModel(const Ref<ProfilePageServices>& services);

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override {
        // The token is captured by value, because the load can still be running when this function
        // has returned.
        return LoadPageAsync([=, this] { return LoadAsync(cancellation); });
    }

private:
    Task<> LoadAsync(CancellationToken cancellation);
    void Toggle(Ref<ProfileMaturityItemViewModel> row);
    Task<> TrySaveAsync();
    Task<> SaveAsync();
};

} // namespace Pryx::Logic
