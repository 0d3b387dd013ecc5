/*
 * Declares the model of one profile tile, including the tile that adds a profile. Name,
 * accessibility text and PIN mark are computed from the profile and the mode instead of being
 * stored, and they share one change signal.
 */
#pragma once
// ProfileItemViewModel: one tile of the page that asks who is watching.

#include "Pryx/Logic/Account/Profile.h"
#include "Pryx/Logic/Content/Presentation/ContentAsset.h"
#include "Pryx/Logic/Strings/Forward.h"

namespace Pryx::Logic {

namespace ProfileItemMode {
Q_NAMESPACE
QML_ELEMENT
enum Mode { DisplayProfile, AddProfile, EditProfile };
Q_ENUM_NS(Mode)
} // namespace ProfileItemMode

class ProfileItemViewModel : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    OBJECT(Pryx::Logic::ContentAsset, Avatar, avatar)
    PROPERTY(Pryx::Logic::ProfileItemMode::Mode, Mode, mode, ProfileItemMode::DisplayProfile)
    Q_PROPERTY(QString name READ Name NOTIFY changed FINAL)
    Q_PROPERTY(QString accessibilityProfileString READ AccessibilityProfileString NOTIFY changed FINAL)
    Q_PROPERTY(bool isPinProtected READ IsPinProtected NOTIFY changed FINAL)

public:
    ProfileItemViewModel(Ref<Logic::Profile> profile, Ref<ContentAsset> avatar, ProfileItemMode::Mode mode);

    // The member hides the type of the same name within this class, hence the qualified
    // Logic::Profile.
    const Ref<Logic::Profile> Profile; // absent in the tile that adds one
    bool IsNewlyAdded = false;

    QString Name() const;
    QString AccessibilityProfileString() const;
    bool IsPinProtected() const { return Profile && Profile->IsPinProtected; }
    Q_SIGNAL void changed();

protected:
    // The computed properties have no setter to announce them. Without this, a new Mode would
    // leave the old accessibility text on screen.
    void OnPropertyChanged(const QString& /*name*/) override { Q_EMIT changed(); }
};

} // namespace Pryx::Logic
