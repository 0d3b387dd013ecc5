#pragma once
// PauseLimit: in some countries a title may stand still only for so long.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

class PauseLimit {
public:
    // Absent where there is no limit.
    static std::optional<TimeSpan> GetAllowedPauseDuration(
        const Dict<TimeSpan>& byCountry, const QString& countryCode
    );

    Event<> Reached;

    void Start(std::optional<TimeSpan> allowed);
    void Cancel();

    // Timers stand still while the machine sleeps. False when the limit has passed meanwhile.
    bool CatchUp();

private:
    std::optional<DateTime> end_;
    Timer timer_;
};

} // namespace Pryx::Logic
