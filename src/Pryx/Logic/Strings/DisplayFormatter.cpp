/*
 * Turns numbers, durations, prices and dates into display text, mostly by filling the placeholders
 * of templates that come from the string services. The culture is built from the language service
 * on each call, so a change of language shows in the next text without any reset. Date and price
 * patterns come from the localization service, whose implementation throws until its
 * InitializeAsync has brought the data. Durations are cut to whole units, not rounded.
 */
#include "DisplayFormatter.h"

#include "DatePattern.h"
#include "LanguageTag.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/DecorationsStrings.h"
#include "Replacer.h"

#include <QRegularExpression>

namespace Pryx::Logic {

namespace {

// These apply when the localization service gives a blank pattern, which takes a blank default in
// its configuration too.
constexpr const char* FallbackDateFormat = "d MMMM yyyy";
constexpr const char* FallbackShortDateFormat = "d/M";
constexpr const char* FallbackTimeFormat = "t";

// The total, not wrapped at a day: 26 hours stay 26. Minutes and Seconds below are remainders
// within the next larger unit.
int Hours(TimeSpan span) {
    return int(std::chrono::duration_cast<std::chrono::hours>(span).count());
}

int Minutes(TimeSpan span) {
    return int(std::chrono::duration_cast<std::chrono::minutes>(span).count() % 60);
}

int Seconds(TimeSpan span) {
    return int(std::chrono::duration_cast<std::chrono::seconds>(span).count() % 60);
}

} // namespace

QString FirstNonNullOrWhiteSpace(const QStringList& values) {
    const auto found = std::ranges::find_if(values, [](const QString& text) { return !IsBlank(text); });
    return found == values.end() ? "" : *found;
}

DisplayFormatter::DisplayFormatter(
    Ref<IAppStringService> appStringService,
    Ref<Config::ILanguageService> languageService,
    Ref<ILocalizationService> localizationService
)
    : strings_(std::move(appStringService)),
      languageService_(std::move(languageService)),
      localizationService_(std::move(localizationService)) {
    // The members are checked because the parameters have been moved from by now.
    REQUIRE(strings_, languageService_, localizationService_);
}

// --- Numbers and lists

QString DisplayFormatter::GetListFormattedInSingleLineWithSeparator(
    const List<QString>& values, const QString& separator
) {
    return QStringList(values.begin(), values.end()).join(separator);
}

QString DisplayFormatter::Format(std::optional<int> value) const {
    if (!value)
        return "";
    QLocale culture = Culture();
    // Years go through here as well: with grouping, 2024 would come out as "2,024" in English.
    culture.setNumberOptions(QLocale::OmitGroupSeparator);
    return culture.toString(*value);
}

QString DisplayFormatter::GetYearRangeFormattedInSingleLine(
    std::optional<int> startYear, std::optional<int> endYear
) const {
    // A single known year, or the same year twice, is written alone. With neither year, Format
    // receives an empty optional and gives "".
    if (!startYear || !endYear || startYear == endYear)
        return Format(endYear ? endYear : startYear);
    // The C locale gives plain digits that toInt can read, whatever the user's language. Local
    // time makes the year turn at the user's midnight.
    const int thisYear = FormatDateTime("yyyy", ToLocalTime(Clock::Now()), QLocale::c()).toInt();
    return Replacer(strings_->series_year_range())
        .Add("min_year", Format(startYear))
        .Add("max_year", endYear == thisYear ? strings_->detail_present() : Format(endYear))
        .Render();
}

bool DisplayFormatter::IsCurrentLanguage(const QString& language) const {
    // Either tag may be the longer one: "en" matches a current "en-GB" and the reverse, but
    // "en-US" doesn't match "en-GB". Blanks are ruled out first because every text starts with the
    // empty one.
    const QString current = GetPryxLanguageTag(languageService_->Language());
    return !IsBlank(language) && !IsBlank(current) &&
        (current.startsWith(language, Qt::CaseInsensitive) ||
         language.startsWith(current, Qt::CaseInsensitive));
}

// --- Durations

// Whole hours go without their minutes where these follow them with nothing in between. "1 h and 0 min" stays
// whole.
static void RemoveMinutes(QString& text, const QString& hours, const QString& minutes) {
    // The characters "$", "{" and "}" have meanings of their own in a pattern, hence the escape.
    const auto name = [](const QString& key) { return QRegularExpression::escape("${" + key + "}"); };
    // Group 1 is the hours placeholder with its unit. One space, the minutes placeholder and a
    // unit of one to four characters must follow, then a space or the end. "${runtime_hour}h
    // ${runtime_minute}m" becomes "${runtime_hour}h"; with "and" between them nothing matches.
    const QRegularExpression both(
        "(" + name(hours) + R"( ?[^\s,;$]+) )" + name(minutes) + R"( ?[^\s$]{1,4}(?= |$))"
    );
    text.replace(both, "\\1");
}

QString DisplayFormatter::GetRunningTimeDescription(TimeSpan runningTime) const {
    if (runningTime < 1min)
        return Replacer(strings_->runtime_seconds())
            .Add("runtime_seconds", Format(Seconds(runningTime)))
            .Render();
    if (runningTime < 1h)
        return Replacer(strings_->runtime_minutes())
            .Add("runtime_minutes", Format(Minutes(runningTime)))
            .Render();
    QString text = strings_->media_playback_total_runtime();
    // Must run before Render, as it looks for the placeholders themselves. 2 h 0 min 40 s counts
    // as whole hours, since the seconds are dropped.
    if (Minutes(runningTime) == 0)
        RemoveMinutes(text, "runtime_hour", "runtime_minute");
    return Replacer(text)
        .Add("runtime_hour", Format(Hours(runningTime)))
        .Add("runtime_minute", Format(Minutes(runningTime)))
        .Render();
}

QString DisplayFormatter::GetRemainingTimeDescription(TimeSpan remainingTime) const {
    // 59 min 59 s gives 59, and anything under a minute gives 0, which
    // GetFeaturedAreaRemainingTimeDescription avoids with a text of its own.
    if (remainingTime < 1h)
        return Replacer(strings_->video_time_remaining())
            .Add("time", Format(Minutes(remainingTime)))
            .Render();
    QString text = strings_->continue_watching_hours();
    if (Minutes(remainingTime) == 0)
        RemoveMinutes(text, "hours_remaining", "minutes_remaining");
    return Replacer(text)
        .Add("hours_remaining", Format(Hours(remainingTime)))
        .Add("minutes_remaining", Format(Minutes(remainingTime)))
        .Render();
}

QString DisplayFormatter::GetFeaturedAreaRemainingTimeDescription(TimeSpan remainingTime) const {
    return remainingTime < 1min ? strings_->video_time_remaining_under_minute()
                                : GetRemainingTimeDescription(remainingTime);
}

QString DisplayFormatter::GetMediaTimelineText(TimeSpan value) {
    // The sign is dropped, so -65 s reads "1:05". The leading unit isn't padded, those after it
    // are: 3909 s gives "1:05:09".
    const TimeSpan span = std::chrono::abs(value);
    const auto twoDigits = [](int number) { return QString::number(number).rightJustified(2, u'0'); };
    const QString seconds = u':' + twoDigits(Seconds(span));
    return span < 1h ? QString::number(Minutes(span)) + seconds
                     : QString::number(Hours(span)) + u':' + twoDigits(Minutes(span)) + seconds;
}

// --- Prices

QString DisplayFormatter::TryFormatCurrency(double price, const QString& currencyCode) const {
    try {
        // Fails, for example, when GetCurrencySymbol finds no symbol for the code. Swallow decides
        // whether the exception ends here with a null text or goes on to the caller.
        return FormatCurrency(price, currencyCode);
    } catch (...) {
        const QString context = QStringLiteral("Currency formatting for %1 in %2 failed.");
        if (!Swallow(Caught::Current(), context.arg(price).arg(currencyCode)))
            throw;
        return {};
    }
}

QString DisplayFormatter::FormatCurrency(double price, const QString& currencyCode) const {
    const auto format = localizationService_->CurrencyFormat();
    const QString symbol = localizationService_->GetCurrencySymbol(currencyCode);
    const QString decimal = format->Delimiters->Decimal;

    // No decimal delimiter means a currency written without a fraction, so the price is rounded to
    // a whole number. The 'f' format always uses ".", which is what section splits at below.
    const QString number = QString::number(price, 'f', decimal.isEmpty() ? 0 : 2);
    QString whole = number.section(u'.', 0, 0);
    // Works from the right, so an insertion doesn't shift the places still to come: "1234567" gets
    // its separators at 4 and then at 1. The limit of 1 for negative numbers prevents a separator
    // right after the minus, as in "-123".
    for (qsizetype at = whole.size() - 3; at > (whole.startsWith(u'-') ? 1 : 0); at -= 3)
        whole.insert(at, format->Delimiters->Thousand);

    // Case matters here because "P" is the whole part and "p" the fraction with its delimiter.
    return Replacer(format->Format, Qt::CaseSensitive)
        .Add("P", whole)
        .Add("p", decimal.isEmpty() ? "" : decimal + number.section(u'.', 1))
        .Add("S", symbol)
        .Add("C", currencyCode.toUpper())
        .Render();
}

// --- Dates

static QString Written(
    const DateTime& date, const QString& pattern, const char* fallback, const QLocale& culture
) {
    return FormatDateTime(IsBlank(pattern) ? QString(fallback) : pattern, date, culture);
}

QString DisplayFormatter::FormatDate(const DateTime& date) const {
    return Written(date, localizationService_->DateFormat(), FallbackDateFormat, Culture());
}

QString DisplayFormatter::FormatShortDate(const DateTime& date) const {
    return Written(date, localizationService_->ShortDateFormat(), FallbackShortDateFormat, Culture());
}

QString DisplayFormatter::FormatTime(const DateTime& date) const {
    return Written(date, localizationService_->ShortTimeFormat(), FallbackTimeFormat, Culture());
}

QString DisplayFormatter::FormatVideoBadgeOverlayText(
    const IDecorationsStringService& decorationsStringService,
    VideoBadgeOverlayState videoState,
    const std::optional<DateTime>& startTime
) const {
    QString text;
    // The live states return at once, as they need no start time. The others only choose a
    // template, to be filled below.
    switch (videoState) {
    case VideoBadgeOverlayState::Unknown: return "";
    case VideoBadgeOverlayState::Live: return decorationsStringService.badge_live();
    case VideoBadgeOverlayState::LiveReAir: return decorationsStringService.badge_live_reair();
    case VideoBadgeOverlayState::ReplayVOD: text = decorationsStringService.badge_replay_date(); break;
    case VideoBadgeOverlayState::UpcomingTime: text = decorationsStringService.badge_upcoming_time(); break;
    case VideoBadgeOverlayState::UpcomingTimeDate:
        text = decorationsStringService.badge_upcoming_time_date();
        break;
    default: Alert(QStringLiteral("Unexpected VideoBadgeOverlayState (%1)").arg(int(videoState))); return "";
    }
    if (!startTime)
        return "";
    // FormatShortDate and FormatTime keep the zone a date comes with, so the conversion has to
    // happen here. Both values are offered, whichever of them the template uses.
    const DateTime local = ToLocalTime(*startTime);
    return Replacer(text).Add("date", FormatShortDate(local)).Add("time", FormatTime(local)).Render();
}

} // namespace Pryx::Logic
