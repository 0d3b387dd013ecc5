#include "DatePattern.h"

#include <QDateTime>

namespace Pryx::Logic {

static QDateTime ToQt(const Foundation::DateTime& date) {
    const qint64 milliseconds = std::chrono::floor<std::chrono::milliseconds>(date.SinceUnix()).count();
    return QDateTime::fromMSecsSinceEpoch(milliseconds, Qt::OffsetFromUTC, date.OffsetMinutes * 60);
}

Foundation::DateTime ToLocalTime(const Foundation::DateTime& date) {
    return {date.Ticks, ToQt(date).toLocalTime().offsetFromUtc() / 60};
}

// What the language's own short form has before this field.
static QString SeparatorBefore(QChar field, const QString& shortFormat, const QString& fallback) {
    const qsizetype end = shortFormat.indexOf(field);
    qsizetype begin = end;
    while (begin > 0 && !shortFormat[begin - 1].isLetter())
        --begin;
    const QString separator = shortFormat.mid(begin, end - begin);
    return begin <= 0 || separator.contains(u'\'') ? fallback : separator;
}

static QString DateSeparator(const QLocale& locale) {
    const QString format = locale.dateFormat(QLocale::ShortFormat);
    return SeparatorBefore(format.startsWith(u'M') ? u'd' : u'M', format, "/");
}

static QString Padded(int number, qsizetype digits) {
    return QString::number(number).rightJustified(digits, u'0');
}

static QString Field(const QString& field, const QDateTime& date, const QLocale& locale) {
    const QDate day = date.date();
    const QTime time = date.time();
    const qsizetype length = field.size();
    const bool isShort = length == 3;
    const qsizetype digits = qMin<qsizetype>(length, 2);
    switch (field[0].unicode()) {
    case u'd':
        return length <= 2
            ? Padded(day.day(), length)
            : locale.dayName(day.dayOfWeek(), isShort ? QLocale::ShortFormat : QLocale::LongFormat);
    case u'M':
        return length <= 2
            ? Padded(day.month(), length)
            : locale.monthName(day.month(), isShort ? QLocale::ShortFormat : QLocale::LongFormat);
    case u'y': return length <= 2 ? Padded(day.year() % 100, length) : Padded(day.year(), length);
    case u'h': return Padded((time.hour() + 11) % 12 + 1, digits);
    case u'H': return Padded(time.hour(), digits);
    case u'm': return Padded(time.minute(), digits);
    case u's': return Padded(time.second(), digits);
    default: { // t
        const QString half = time.hour() < 12 ? locale.amText() : locale.pmText();
        return length == 1 ? half.left(1) : half;
    }
    }
}

QString FormatDateTime(const QString& pattern, const Foundation::DateTime& date, const QLocale& locale) {
    const QDateTime moment = ToQt(date);
    if (pattern.size() == 1) {
        switch (pattern[0].unicode()) {
        case u'd': return locale.toString(moment.date(), QLocale::ShortFormat);
        case u'D': return locale.toString(moment.date(), QLocale::LongFormat);
        case u't': return locale.toString(moment.time(), QLocale::ShortFormat);
        case u'T': return locale.toString(moment.time(), "H:mm:ss");
        default: break;
        }
    }

    QString text;
    for (qsizetype i = 0; i < pattern.size();) {
        const QChar c = pattern[i];
        if (QStringView(u"dMyhHmst").contains(c)) {
            const qsizetype begin = i;
            while (i < pattern.size() && pattern[i] == c)
                ++i;
            text += Field(pattern.mid(begin, i - begin), moment, locale);
        } else if (c == u'\'' || c == u'"') {
            const qsizetype end = pattern.indexOf(c, i + 1);
            text += pattern.mid(i + 1, end < 0 ? -1 : end - i - 1);
            i = end < 0 ? pattern.size() : end + 1;
        } else if (c == u'\\' && i + 1 < pattern.size()) {
            text += pattern[i + 1];
            i += 2;
        } else {
            if (c == u'/')
                text += DateSeparator(locale);
            else if (c == u':')
                text += SeparatorBefore(u'm', locale.timeFormat(QLocale::ShortFormat), ":");
            else if (c != u'%') // marks a single letter as a field
                text += c;
            ++i;
        }
    }
    return text;
}

} // namespace Pryx::Logic
