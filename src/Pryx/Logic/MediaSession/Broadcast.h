#pragma once
// Broadcast: one way in which an event is sent, as the player's menu offers it.

#include "Pryx/Logic/Content/Model/KavoAsset.h"

namespace Pryx::Logic {

struct Broadcast : Object {
    Broadcast(Ref<KavoMedia> media, QString label) : Media(std::move(media)), Label(std::move(label)) {}

    QString Id() const { return Media->Id(); }

    const Ref<KavoMedia> Media;
    const QString Label;
};

} // namespace Pryx::Logic
