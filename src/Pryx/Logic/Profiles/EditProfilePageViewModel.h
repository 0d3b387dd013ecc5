/*
 * Declares the page model that edits an existing profile and can also delete it. Activation hands
 * the load to LoadPageAsync, which gets LoadAsync as a callback, while the commands start the
 * coroutines for language, parental controls and deletion. Saving and a missing active profile
 * come in through overrides of the base class. Result holds the outcome of the visit.
 */
#pragma once
// EditProfilePageViewModel: changes the settings of a profile, or deletes it.

#include "ProfileViewModelBase.h"
#include "Pryx/Logic/Strings/LocalizationService.h"
#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

ENUM(EditProfilePageResult, NoResult, ProfileDeleted, ProfileUpdated)

class EditProfilePageViewModel : public Pryx::Logic::ProfileViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, LanguageName, languageName)
    PROPERTY(bool, IsEditParentalControlsEnabled, isEditParentalControlsEnabled, false)
    COMMAND(DeleteProfileCommand, deleteProfileCommand, &EditProfilePageViewModel::TryDeleteProfileAsync)
    COMMAND(SelectLanguageCommand, selectLanguageCommand, &EditProfilePageViewModel::SelectLanguageAsync)
    COMMAND(
        ParentalControlsCommand, parentalControlsCommand, &EditProfilePageViewModel::OpenParentalControlsAsync
    )

public:
    explicit EditProfilePageViewModel(Needs needs)
        : ProfileViewModelBase(
              std::move(needs),
              {EditProfilePageUrns::PageActivatedUrn,
               EditProfilePageUrns::SaveClickedUrn,
               EditProfilePageUrns::SaveProfileErrorUrn}
          ) {}

    // Starts as NoResult, so a page that closes before anything sets it reports neither an update
    // nor a deletion.
    EditProfilePageResult Result = EditProfilePageResult::NoResult;

protected:
    // The lambda holds its own copy of the token, since the parameter is gone once this method has
    // returned its task.
    Task<> OnActivateAsync(CancellationToken cancellation) override {
        return LoadPageAsync([=, this] { return LoadAsync(cancellation); });
    }
    Task<> HandleActiveProfileNotFoundErrorAsync() override;
    Task<> SaveProfileAsync() override;

private:
    Task<> LoadAsync(CancellationToken cancellation);
    void Select(const Ref<LanguageModel>& language);
    Task<> SelectLanguageAsync();
    Task<> OpenParentalControlsAsync();
    Task<> TryDeleteProfileAsync();
    Task<> DeleteAsync();

    Json opened_; // the profile as the page began with it
    Ref<LanguageModel> language_;
    bool hasChosenLanguage_ = false; // else it is the stored one
};

} // namespace Pryx::Logic
