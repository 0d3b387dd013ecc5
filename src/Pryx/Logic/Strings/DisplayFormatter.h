#pragma once
// DisplayFormatter: numbers, durations, dates and prices as pages and tiles show them, in the language and
// for the region of the user.

#include "Forward.h"
#include "LocalizationService.h"

#include <QLocale>

namespace Pryx::Logic {

// What the badge over a live or coming video says.
ENUM(VideoBadgeOverlayState, Unknown, Live, LiveReAir, ReplayVOD, UpcomingTime, UpcomingTimeDate)

QString FirstNonNullOrWhiteSpace(const QStringList& values); // else empty

class DisplayFormatter : public Object {
public:
    DisplayFormatter(
        Ref<IAppStringService> appStringService,
        Ref<Config::ILanguageService> languageService,
        Ref<ILocalizationService> localizationService
    );

    static QString GetListFormattedInSingleLineWithSeparator(
        const List<QString>& values, const QString& separator
    );
    QString GetYearRangeFormattedInSingleLine(std::optional<int> startYear, std::optional<int> endYear)
        const;                                             // "2019–Present"
    bool IsCurrentLanguage(const QString& language) const; // "en" and "en-GB" are one

    QString Format(std::optional<int> value) const; // without separators: "2024"

    QString GetRunningTimeDescription(TimeSpan runningTime) const;     // "1h 32m"
    QString GetRemainingTimeDescription(TimeSpan remainingTime) const; // "12m left"
    QString GetFeaturedAreaRemainingTimeDescription(TimeSpan remainingTime) const;
    static QString GetMediaTimelineText(TimeSpan value); // "42:07", "1:05:09"

    QString TryFormatCurrency(double price, const QString& currencyCode)
        const; // null when it can't be written

    QString FormatDate(const DateTime& date) const; // in the time zone that the date comes with
    QString FormatShortDate(const DateTime& date) const;
    QString FormatTime(const DateTime& date) const;
    QString FormatVideoBadgeOverlayText(
        const IDecorationsStringService& decorationsStringService,
        VideoBadgeOverlayState videoState,
        const std::optional<DateTime>& startTime
    ) const;

private:
    QLocale Culture() const { return QLocale(languageService_->Language()); }
    QString FormatCurrency(double price, const QString& currencyCode) const;

    Ref<IAppStringService> strings_;
    Ref<Config::ILanguageService> languageService_;
    Ref<ILocalizationService> localizationService_;
};

} // namespace Pryx::Logic
