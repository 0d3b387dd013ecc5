#pragma once
// TandroMembership: who a playback is in its group, and which of the group's play-heads it follows.

#include <QUuid>

namespace Pryx::Media::Tandro {

struct TandroMembership {
    QUuid GroupId;
    QUuid PlayheadId;
    QUuid GroupProfileId;
    QUuid GroupDeviceId;
};

} // namespace Pryx::Media::Tandro
