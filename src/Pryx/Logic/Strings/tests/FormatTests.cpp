/*
 * Compares what the formatter writes for dates, times, prices, durations, years and badges with
 * literal texts, and checks how patterns, language tags and package versions are read. Most tests
 * make a `World` of their own and, where the language matters, let its change run to the end
 * before they ask the formatter. The region is set apart from the language, since both have a say
 * in the formats.
 */
#include "Pryx/Core/tests/LogLines.h"
#include "Pryx/Logic/Strings/DatePattern.h"
#include "Pryx/Logic/Strings/LanguageTag.h"
#include "Pryx/Logic/Strings/PackageVersion.h"
#include "World.h"

namespace {

using namespace Pryx::Logic;
using Pryx::Logic::Tests::World;

TEST(Formats, AreThoseOfTheLanguage) {
    // The expected 15:05 is the clock time as written with its offset; in UTC it would be 14:05.
    const DateTime date = *DateTime::Parse(u"2024-03-07T15:05:09+01:00");
    struct Case {
        const char* Language;
        const char* Date;
        const char* ShortDate;
        const char* Time;
        const char* Price;
        const char* RunningTime;
        const char* Left;
    };
    // Durations are cut, not rounded: 1:32:50 stays at 32 minutes and 12:59 at 12. Prices are
    // rounded to the decimals of the row, so 1234.5 becomes 1,235 where there are none.
    for (const Case& c : {
             Case{"en", "7 March 2024", "7/3", "15:05", "£1,234.50", "1h 32m", "12m left"},
             Case{"de", "7. März 2024", "7.3.", "15:05", "1.234,50 £", "1 Std. 32 Min.", "Noch 12 Min."},
             Case{"ja", "2024年3月7日", "3月7日", "15:05", "£1,235", "1h 32m", "12m left"},
             Case{"ko", "2024년 3월 7일", "3월 7일", "오후 3:05", "£1,235", "1h 32m", "12m left"},
         }) {
        World world;
        RunToEnd(world.Choose(c.Language));
        const DisplayFormatter& formatter = *world.Formatter;
        EXPECT_EQ(formatter.FormatDate(date), c.Date);
        EXPECT_EQ(formatter.FormatShortDate(date), c.ShortDate);
        EXPECT_EQ(formatter.FormatTime(date), c.Time);
        EXPECT_EQ(formatter.TryFormatCurrency(1234.5, "GBP"), c.Price);
        EXPECT_EQ(formatter.GetRunningTimeDescription(1h + 32min + 50s), c.RunningTime);
        EXPECT_EQ(formatter.GetRemainingTimeDescription(12min + 59s), c.Left);
        // A plain number gets no thousands separator, so it can serve as a year.
        EXPECT_EQ(formatter.Format(2024), "2024");
    }
}

TEST(Formats, OfTheRegionWhereTheUserIs) {
    World world;
    // The language is the same as in the first test, but this region brings the 12-hour clock,
    // where five past midnight is 12:05 AM.
    world.Users->Session = "US";
    RunToEnd(world.Choose("en"));
    EXPECT_EQ(world.Localization->ShortTimeFormat(), "h:mm tt");
    EXPECT_EQ(world.Formatter->FormatTime(*DateTime::Parse(u"2024-03-07T00:05:00Z")), "12:05 AM");

    world.Users->LoggedIn = true; // the account's country counts, once it is known
    RunToEnd(world.Choose("en"));
    const Pryx::LogLines log;
    // Logged in, but with no registration country yet: the session's region still counts, and one
    // line of the log tells of it.
    EXPECT_EQ(world.Localization->RegionCode(), "US");
    EXPECT_EQ(log.Lines().filter("Information: Failed to retrieve registration region").size(), 1);
    world.Users->Registration = "GB";
    RunToEnd(world.Choose("en"));
    // The session is still in the US, so the 24-hour clock shows that the registration country
    // goes first.
    EXPECT_EQ(world.Localization->ShortTimeFormat(), "HH:mm");
}

TEST(Formats, PatternsFollowTheLanguage) {
    const DateTime date = *DateTime::Parse(u"2024-03-07T09:05:00Z");
    struct Case {
        const char* Pattern;
        const char* Language;
        const char* Text;
    };
    // The slash stands for the date separator of the language, hence 7.3 in German. A lone "t" is
    // the short time, while "%d" makes a lone "d" the day and not a standard pattern. The
    // backslash keeps the second "h" as a letter, and a quote that is never closed runs to the
    // end.
    for (const Case& c : {
             Case{"dddd, dd MMM yy", "en", "Thursday, 07 Mar 24"},
             Case{"d/M", "de", "7.3"},
             Case{"d 'de' MMMM", "es", "7 de marzo"},
             Case{"t", "en", "9:05 AM"},
             Case{"t", "de", "09:05"},
             Case{"t", "ko", "오전 9:05"},
             Case{"%d", "en", "7"},
             Case{"h\\hmm 'open", "en", "9h05 open"},
         })
        EXPECT_EQ(FormatDateTime(c.Pattern, date, QLocale(c.Language)), c.Text)
            << c.Pattern << ' ' << c.Language;
}

TEST(Formats, DurationsAtTheirLimits) {
    const World world;
    const DisplayFormatter& formatter = *world.Formatter;
    // A unit starts exactly at its limit: 59 seconds are still seconds, 60 are 1m, and 60 minutes
    // are 1h without "0m".
    EXPECT_EQ(formatter.GetRunningTimeDescription(59s), "59s");
    EXPECT_EQ(formatter.GetRunningTimeDescription(1min), "1m");
    EXPECT_EQ(formatter.GetRunningTimeDescription(60min), "1h");
    // The same 59 seconds read differently in the two descriptions: one counts whole minutes, the
    // other has a text for less than one.
    EXPECT_EQ(formatter.GetRemainingTimeDescription(59s), "0m left");
    EXPECT_EQ(formatter.GetFeaturedAreaRemainingTimeDescription(59s), "Less than 1m left");
    EXPECT_EQ(formatter.GetFeaturedAreaRemainingTimeDescription(61min), "1h 1m left");
    world.Resources.App->SetResources(
        {{"continue_watching_hours", "${hours_remaining} tim och ${minutes_remaining} min kvar"}}
    );
    EXPECT_EQ(formatter.GetRemainingTimeDescription(1h), "1 tim och 0 min kvar"); // not "1 tim och kvar"
    EXPECT_EQ(DisplayFormatter::GetMediaTimelineText(59min + 59s), "59:59");
    EXPECT_EQ(DisplayFormatter::GetMediaTimelineText(1h), "1:00:00");
    // Hours run on past 24 instead of turning into days.
    EXPECT_EQ(DisplayFormatter::GetMediaTimelineText(25h + 5min + 9s), "25:05:09");
}

TEST(Formats, YearsOfASeries) {
    const World world;
    const Testing::FrozenClock clock;
    // "Present" depends on the current year. With the clock held in 2024, a range up to 2024 is
    // still open and one up to 2023 is closed.
    Clock::Freeze(*DateTime::Parse(u"2024-06-15T12:00:00Z"));
    const DisplayFormatter& formatter = *world.Formatter;
    EXPECT_EQ(formatter.GetYearRangeFormattedInSingleLine(2019, 2024), "2019–Present");
    EXPECT_EQ(formatter.GetYearRangeFormattedInSingleLine(2019, 2023), "2019–2023");
    EXPECT_EQ(formatter.GetYearRangeFormattedInSingleLine(2019, 2019), "2019");
    // Without a first year the last one stands alone, and without both the text is empty.
    EXPECT_EQ(formatter.GetYearRangeFormattedInSingleLine({}, 2019), "2019");
    EXPECT_EQ(formatter.GetYearRangeFormattedInSingleLine({}, {}), "");
}

TEST(Formats, PricesThatCantBeWrittenAreReported) {
    World world;
    // A failure is a null string together with one alert, so callers can tell it from a price.
    EXPECT_TRUE(world.Formatter->TryFormatCurrency(5, "XXX").isNull());
    ASSERT_EQ(world.Alerts.Lines.size(), 1);
    EXPECT_TRUE(world.Alerts.Lines[0].contains("Currency formatting for 5 in XXX failed."));
    // The minus follows the symbol and is no digit for the grouping: -123 must not get a comma
    // after its sign.
    EXPECT_EQ(world.Formatter->TryFormatCurrency(-1234567.891, "EUR"), "€-1,234,567.89");
    EXPECT_EQ(world.Formatter->TryFormatCurrency(-123, "EUR"), "€-123.00");
}

TEST(Formats, BadgesOfLiveVideo) {
    // Berlin is two hours ahead of UTC in July, so 22:30 on the 7th becomes 00:30 on the 8th: the
    // day has to move along with the hour.
    qputenv("TZ", "Europe/Berlin");
    World world;
    const auto text = [&](VideoBadgeOverlayState state, std::optional<DateTime> start) {
        return world.Formatter->FormatVideoBadgeOverlayText(*world.Strings.Decorations, state, start);
    };
    const DateTime start = *DateTime::Parse(u"2024-07-07T22:30:00Z");
    EXPECT_EQ(text(VideoBadgeOverlayState::Live, {}), "Live");
    EXPECT_EQ(text(VideoBadgeOverlayState::UpcomingTimeDate, start), "8/7 at 00:30");
    // A missing start gives an empty text and no alert, unlike the state made from a bare 9 below.
    EXPECT_EQ(text(VideoBadgeOverlayState::UpcomingTime, {}), "");
    EXPECT_EQ(world.Alerts.Lines.size(), 0);
    EXPECT_EQ(text(VideoBadgeOverlayState(9), start), "");
    EXPECT_EQ(world.Alerts.Lines.size(), 1);
}

TEST(Formats, LanguagesThatCountAsTheCurrentOne) {
    const World world("pt-BR");
    RunToEnd(world.Language->UpdateLanguageAndResourcesAsync("pt-BR", {}));
    // The language alone matches in either case, and so does a longer tag that begins with the
    // current one. Another region of the same language does not, nor does a blank tag.
    EXPECT_TRUE(world.Formatter->IsCurrentLanguage("PT"));
    EXPECT_TRUE(world.Formatter->IsCurrentLanguage("pt-BR-x-a"));
    EXPECT_FALSE(world.Formatter->IsCurrentLanguage("pt-PT"));
    EXPECT_FALSE(world.Formatter->IsCurrentLanguage(" "));
}

TEST(Formats, ChineseTags) {
    // A region of Hong Kong outweighs the script in the tag. China and Taiwan turn into scripts,
    // whatever the case of the letters, and other languages pass unchanged.
    for (const auto& [tag, expected] : std::initializer_list<std::pair<QString, QString>>{
             {"zh-hant-hk", "zh-HK"},
             {"zh-CN", "zh-Hans"},
             {"ZH-TW", "zh-Hant"},
             {"zh-HK", "zh-HK"},
             {"fr-CA", "fr-CA"},
             {"", ""}
         })
        EXPECT_EQ(GetPryxLanguageTag(tag), expected);
}

TEST(PackageVersion, NeedsFourNumbersWithDots) {
    // The version is found inside other text. Four numbers are needed, and 65536 is one more than
    // 16 bits can hold.
    EXPECT_EQ(TryParsePackageVersion("v10.0.22000.7 beta"), (System::Version{10, 0, 22000, 7}));
    for (const char* text : {"", "1.2.3", "10.0.22000", "1.2.3.65536", "1-2-3-4"})
        EXPECT_FALSE(TryParsePackageVersion(text)) << text;
}

} // namespace
