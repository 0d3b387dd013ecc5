/*
 * Measures a pause by clock and timer together: Start sets both, Cancel clears both, and CatchUp
 * sets the timer anew from the clock.
 */
#include "PauseLimit.h"

#include "Pryx/Core/TextExtensions.h"

namespace Pryx::Logic {

std::optional<TimeSpan> PauseLimit::GetAllowedPauseDuration(
    const Dict<TimeSpan>& byCountry, const QString& countryCode
) {
    // A listed time of zero or less means no limit, just like a country that is not listed.
    for (const auto& [country, allowed] : byCountry)
        if (Core::AreEqualIgnoringCase(country, countryCode))
            return allowed > 0s ? std::optional(allowed) : std::nullopt;
    return {};
}

void PauseLimit::Start(std::optional<TimeSpan> allowed) {
    if (!allowed)
        return;
    end_ = Clock::Now() + *allowed;
    timer_ = Timer(*allowed, [this] { Reached.Raise(); });
}

void PauseLimit::Cancel() {
    end_.reset();
    timer_ = {};
}

bool PauseLimit::CatchUp() {
    if (!end_)
        return true;
    // Must be read before Cancel clears end_. With a limit of 10 min and 7 min gone by, the timer
    // starts again with 3.
    const TimeSpan remaining = *end_ - Clock::Now();
    Cancel();
    if (remaining >= 0s)
        Start(remaining);
    return remaining >= 0s;
}

} // namespace Pryx::Logic
