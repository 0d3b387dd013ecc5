#pragma once
// TrackingCue: a place in a video that stands for an event.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

struct TrackingCue {
    const QString EventUrn;
    TimeSpan StartTime{};
    TimeSpan Duration{};
    QString Id = QUuid::createUuid().toString(QUuid::Id128);
};

} // namespace Pryx::Logic
