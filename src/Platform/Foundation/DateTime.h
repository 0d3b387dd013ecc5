#pragma once
// TimeSpan: a signed number of 100 ns steps; literals such as 5s and 250ms convert to it.
// DateTime: an instant at 100 ns, with the offset from UTC under which it was written.

#include <chrono>
#include <optional>
#include <QString>

namespace Foundation {

using TimeSpan = std::chrono::duration<qint64, std::ratio<1, 10'000'000>>;
using namespace std::chrono_literals;

constexpr TimeSpan Forever = TimeSpan::max();

constexpr double ToSeconds(TimeSpan span) {
    return std::chrono::duration<double>(span).count();
}

constexpr TimeSpan FromSeconds(double seconds) {
    return std::chrono::round<TimeSpan>(std::chrono::duration<double>(seconds));
}

QString ToText(TimeSpan span); // [-][d.]hh:mm:ss[.fffffff]
std::optional<TimeSpan> ParseTimeSpan(QStringView text);

struct DateTime {
    enum class Form {
        Full,         // own offset, fraction when there is one
        RoundTrip,    // UTC, 7 digits
        Milliseconds, // UTC, 3 digits
        Date          // the day in UTC
    };

    static constexpr qint64 TicksAtUnixEpoch = 621'355'968'000'000'000;

    qint64 Ticks = 0; // 100 ns since the first day of year 1, in UTC
    int OffsetMinutes = 0;

    static DateTime FromUnix(TimeSpan sinceEpoch) { return {TicksAtUnixEpoch + sinceEpoch.count(), 0}; }
    TimeSpan SinceUnix() const { return TimeSpan(Ticks - TicksAtUnixEpoch); }

    static std::optional<DateTime> Parse(QStringView text);
    QString ToText(Form form = Form::Full) const;

    bool operator==(const DateTime& other) const { return Ticks == other.Ticks; }
    auto operator<=>(const DateTime& other) const { return Ticks <=> other.Ticks; }
    DateTime operator+(TimeSpan span) const { return {Ticks + span.count(), OffsetMinutes}; }
    DateTime operator-(TimeSpan span) const { return {Ticks - span.count(), OffsetMinutes}; }
    TimeSpan operator-(const DateTime& other) const { return TimeSpan(Ticks - other.Ticks); }
};

} // namespace Foundation
