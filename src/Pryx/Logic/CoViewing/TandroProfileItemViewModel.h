#pragma once
// TandroProfileItemViewModel: a member of a group, as pages and controls show one.

#include "Platform/Ui/ViewModel.h"
#include "Pryx/Media/Tandro/TandroMessages.h"

#include <QUrl>

namespace Pryx::Logic {

class TandroProfileItemViewModel : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, DisplayName, displayName)
    PROPERTY(QString, HostLabel2ndLine, hostLabel2ndLine)
    PROPERTY(bool, IsHost, isHost, false)
    PROPERTY(QUrl, AvatarUri, avatarUri) // empty when the avatar has no picture

public:
    static constexpr int AvatarWidth = 233;

    TandroProfileItemViewModel(Ref<Pryx::Media::Tandro::GroupProfile> groupProfile, const QUrl& avatarUri);

    QUuid GroupProfileId() const { return GroupProfile ? GroupProfile->GroupProfileId : QUuid(); }

    const Ref<Pryx::Media::Tandro::GroupProfile> GroupProfile; // may be absent
};

} // namespace Pryx::Logic
