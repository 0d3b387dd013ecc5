#pragma once
// FormatDateTime: dates and times after a pattern, in the words of a language.
//     FormatDateTime("d MMMM yyyy", date, QLocale("de"))     // "7. März" would be "d. MMMM"
//     d, dd; ddd, dddd (weekday); M, MM; MMM, MMMM (its name); yy, yyyy; h, hh; H, HH; m, mm; s, ss; tt (AM, PM)
// "/" and ":" stand for the separators of the language, 'quoted' text for itself. The single letters "d",
// "D", "t" and "T" are whole patterns: the short and the long date and time of the language.

#include "Platform/Foundation/DateTime.h"

#include <QLocale>

namespace Pryx::Logic {

QString FormatDateTime(const QString& pattern, const Foundation::DateTime& date, const QLocale& locale);
Foundation::DateTime ToLocalTime(const Foundation::DateTime& date);

} // namespace Pryx::Logic
