#pragma once
// ProfileViewModelBase: what adding and editing a profile share. It works on a copy, so that a save that
// fails leaves no trace.

#include "ProfilePageViewModelBase.h"
#include "Pryx/Config/ApplicationSettings.h"
#include "Pryx/Logic/Forms/FormField.h"

namespace Pryx::Logic {

struct ProfileEditorNeeds {
    Ref<ProfilePageServices> Page;
    Ref<Config::ProfileConfiguration> Configuration;
    Ref<Config::ApplicationSettings> Settings;
};

struct ProfileEditorEvents {
    const char* PageLoad;
    const char* SaveClick;
    const char* SaveError;
};

class ProfileViewModelBase : public Pryx::Logic::ProfilePageViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    OBJECT(Pryx::Logic::FormField, NameField, nameField)
    PROPERTY(int, ProfileNameMaximumLength, profileNameMaximumLength, 0)
    PROPERTY(bool, IsAutoplayEnabled, isAutoplayEnabled, true)
    PROPERTY(bool, IsKidsModeEnabled, isKidsModeEnabled, false)
    PROPERTY(bool, IsBackgroundVideoEnabled, isBackgroundVideoEnabled, false)
    PROPERTY(bool, CanToggleKidsMode, canToggleKidsMode, false)
    PROPERTY(bool, CanDeleteProfile, canDeleteProfile, false)
    PROPERTY(QString, DefaultProfileMessage, defaultProfileMessage)
    COMMAND(SaveProfileCommand, saveProfileCommand, &ProfileViewModelBase::TrySaveProfileAsync)
    COMMAND(ProfileIconCommand, profileIconCommand, &ProfileViewModelBase::SelectProfileIconAsync)
    COMMAND(AutoplayCommand, autoplayCommand, &ProfileViewModelBase::ToggleAutoplay)
    COMMAND(KidsModeCommand, kidsModeCommand, &ProfileViewModelBase::ToggleKidsMode)
    COMMAND(BackgroundVideoCommand, backgroundVideoCommand, &ProfileViewModelBase::ToggleBackgroundVideo)

public:
    using Needs = ProfileEditorNeeds;
    ProfileViewModelBase(Needs needs, const ProfileEditorEvents& events);

    // For screen readers: a text with its placeholders filled.
    Q_INVOKABLE QString fill(const QString& text, const QVariantMap& values) const;

    // A change was sent. Unless the result tells of it, only the service knows whether it was made.
    bool WasSent = false;

    Q_SIGNAL void moveFocusToName();

protected:
    Task<> EditAsync(Ref<Logic::Profile> profile, CancellationToken cancellation);
    virtual Task<> SaveProfileAsync() = 0;

    Reaction WhenProfileHasGone(const char* errorName);
    Reaction OtherwiseReport(const char* errorName);

private:
    Task<> TrySaveProfileAsync();
    Task<> TellThatProfileHasGoneAsync();
    Task<> SelectProfileIconAsync();
    bool IsProfileNameValid();
    void ToggleAutoplay();
    void ToggleKidsMode();
    void ToggleBackgroundVideo();

    const Needs needs_;
    const ProfileEditorEvents events_;
    List<Ref<Logic::Profile>> existingProfiles_;
};

} // namespace Pryx::Logic
