/*
 * Reads and writes time spans and dates as text, counting in ticks of 100 ns. Both parsers match a
 * regular expression first, then check ranges, and give nothing when either fails; a part that may
 * be left out reads as 0. Clock and day are worked out apart by shared helpers: ClockTicks and
 * ClockText for the time within a day, DayNumber for the days since 0001-01-01. A parsed DateTime
 * is kept in UTC with its offset beside it, and its ToText adds the offset back for Form::Full
 * only.
 */
#include "DateTime.h"

#include <QDate>
#include <QRegularExpression>

namespace Foundation {

static constexpr qint64 TicksPerSecond = 10'000'000;
static constexpr qint64 TicksPerMinute = 60 * TicksPerSecond;
static constexpr qint64 TicksPerDay = 1440 * TicksPerMinute;

static QString Padded(qint64 number, int width) {
    return QString::number(number).rightJustified(width, u'0');
}

// Whole days are dropped by % 24, so the caller writes them itself: 90061 seconds, a day and
// 01:01:01, give "01:01:01".
static QString ClockText(qint64 ticks) {
    const qint64 seconds = ticks / TicksPerSecond;
    return Padded(seconds / 3600 % 24, 2) + u':' + Padded(seconds / 60 % 60, 2) + u':' +
        Padded(seconds % 60, 2);
}

static qint64 ClockTicks(qint64 hours, qint64 minutes, qint64 seconds, QStringView fraction) {
    // The digits are padded on the right to count ticks: "5" becomes 5000000, half a second.
    // Digits beyond the seventh are cut off, not rounded.
    const qint64 rest =
        fraction.isEmpty() ? 0 : fraction.left(7).toString().leftJustified(7, u'0').toLongLong();
    return ((hours * 60 + minutes) * 60 + seconds) * TicksPerSecond + rest;
}

static qint64 DayNumber(QDate date) {
    return date.toJulianDay() - QDate(1, 1, 1).toJulianDay();
}

QString ToText(TimeSpan span) {
    const qint64 ticks = qAbs(span.count());
    QString text = span.count() < 0 ? "-" : "";
    if (ticks >= TicksPerDay)
        text += QString::number(ticks / TicksPerDay) + u'.';
    text += ClockText(ticks);
    if (ticks % TicksPerSecond)
        text += u'.' + Padded(ticks % TicksPerSecond, 7);
    return text;
}

std::optional<TimeSpan> ParseTimeSpan(QStringView text) {
    // The lookahead takes the first number as days only if two more colons follow its separator:
    // "1:02:03" is one hour, "1:02:03:04" one day and two hours.
    static const QRegularExpression form(R"(^\s*(?<minus>-)?(?:(?<days>\d{1,8})[.:](?=\d+:\d+:))?)"
                                         R"((?<hours>\d{1,2}):(?<minutes>\d{1,2})(?::(?<seconds>\d{1,2}))"
                                         R"((?:\.(?<fraction>\d{1,7}))?)?\s*$)");
    const auto match = form.match(text.toString());
    if (!match.hasMatch())
        return {};
    const int hours = match.capturedView(u"hours").toInt();
    const int minutes = match.capturedView(u"minutes").toInt();
    const int seconds = match.capturedView(u"seconds").toInt();
    const qint64 days = match.capturedView(u"days").toLongLong();
    // Eight digits of days could overflow the product below. The limit is 10675199, and stopping
    // one day short of it leaves room for the clock part.
    const bool inRange = days < TimeSpan::max().count() / TicksPerDay;
    if (hours > 23 || minutes > 59 || seconds > 59 || !inRange)
        return {};
    const qint64 ticks =
        days * TicksPerDay + ClockTicks(hours, minutes, seconds, match.capturedView(u"fraction"));
    return TimeSpan(match.capturedLength(u"minus") ? -ticks : ticks);
}

std::optional<DateTime> DateTime::Parse(QStringView text) {
    static const QRegularExpression form(R"(^(?<year>\d{4})-(?<month>\d\d)-(?<day>\d\d))"
                                         R"((?:[T ](?<hours>\d\d):(?<minutes>\d\d)(?::(?<seconds>\d\d))"
                                         R"((?:\.(?<fraction>\d{1,9}))?)?)?\s*)"
                                         R"((?:Z|(?<sign>[+-])(?<zoneHours>\d\d):?(?<zoneMinutes>\d\d))?$)");
    const auto match = form.match(text.toString());
    if (!match.hasMatch())
        return {};
    auto number = [&match](QStringView name) { return match.capturedView(name).toInt(); };
    const QDate date(number(u"year"), number(u"month"), number(u"day"));
    if (!date.isValid() || number(u"hours") > 23 || number(u"minutes") > 59 || number(u"seconds") > 59)
        return {};
    int offset = number(u"zoneHours") * 60 + number(u"zoneMinutes"); // none counts as UTC
    if (match.capturedView(u"sign") == u"-")
        offset = -offset;
    // The clock is the local one, so the offset is taken off: 01:00 at +02:00 is 23:00 UTC of the
    // day before.
    const qint64 clock =
        ClockTicks(number(u"hours"), number(u"minutes"), number(u"seconds"), match.capturedView(u"fraction"));
    return DateTime{DayNumber(date) * TicksPerDay + clock - offset * TicksPerMinute, offset};
}

QString DateTime::ToText(Form form) const {
    const qint64 ticks = form == Form::Full ? Ticks + OffsetMinutes * TicksPerMinute : Ticks;
    QString day = QDate(1, 1, 1).addDays(ticks / TicksPerDay).toString(Qt::ISODate);
    const qint64 fraction = ticks % TicksPerSecond;
    if (form == Form::Date)
        return day;
    QString text = day + u'T' + ClockText(ticks);
    // Cut, not rounded: 1239999 ticks give "123".
    if (form == Form::Milliseconds)
        return text + u'.' + Padded(fraction / 10'000, 3) + u'Z';
    if (form == Form::RoundTrip || fraction)
        text += u'.' + Padded(fraction, 7);
    if (form == Form::RoundTrip || !OffsetMinutes)
        return text + u'Z';
    // The sign is written apart, as division would leave it on both parts: -90 gives "-01:30".
    const int minutes = qAbs(OffsetMinutes);
    return text + (OffsetMinutes < 0 ? u'-' : u'+') + Padded(minutes / 60, 2) + u':' +
        Padded(minutes % 60, 2);
}

} // namespace Foundation
