#pragma once
// Languages of the user interface, and how each writes numbers, prices, dates and names.

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk::Orchestration::Models {

ENUM(ContentMaturityRatingDisplayStyle, Standard, Icons)
ENUM(ContentMaturityRatingAdvisoryDisplayStyle, Standard, Icons)
ENUM(ContentMaturityRatingIconSizeClass, Standard, TenPercent)

struct CodesToSymbol : RecordOf<CodesToSymbol> {
    QString CurrencyCode;
    QString Symbol;

    RECORD(FIELD(CurrencyCode, "currencyCode"), FIELD(Symbol, "symbol"))
};

struct RegionToSymbol : RecordOf<RegionToSymbol> {
    QString Region;
    QString Symbol;

    RECORD(FIELD(Region, "region"), FIELD(Symbol, "symbol"))
};

struct CurrencySymbols : RecordOf<CurrencySymbols> {
    List<Ref<CodesToSymbol>> CodesToSymbol;
    List<Ref<RegionToSymbol>> RegionToSymbol;

    RECORD(FIELD(CodesToSymbol, "codesToSymbol"), FIELD(RegionToSymbol, "regionToSymbol"))
};

struct DisplayStyles : RecordOf<DisplayStyles> {
    ContentMaturityRatingDisplayStyle ContentMaturityRating{};
    ContentMaturityRatingAdvisoryDisplayStyle ContentMaturityRatingAdvisory{};
    ContentMaturityRatingIconSizeClass ContentMaturityRatingIconSizeClass{};

    RECORD(
        FIELD(ContentMaturityRating, "contentMaturityRating"),
        FIELD(ContentMaturityRatingAdvisory, "contentMaturityRatingAdvisory"),
        FIELD(ContentMaturityRatingIconSizeClass, "contentMaturityRatingIconSizeClass")
    )
};

struct Delimiters : RecordOf<Delimiters> {
    QString Decimal;
    QString Thousand;

    RECORD(FIELD(Decimal, "decimal"), FIELD(Thousand, "thousand"))
};

struct CurrencyFormat : RecordOf<CurrencyFormat> {
    Ref<Delimiters> Delimiters;
    QString Format;

    RECORD(FIELD(Delimiters, "delimiters"), FIELD(Format, "format"))
};

struct OriginToCurrencyFormat : RecordOf<OriginToCurrencyFormat> {
    Ref<CurrencyFormat> Format;
    QString Origin;

    RECORD(FIELD(Format, "format"), FIELD(Origin, "origin"))
};

struct OriginToDateFormat : RecordOf<OriginToDateFormat> {
    QString Format;
    QString Origin;

    RECORD(FIELD(Format, "format"), FIELD(Origin, "origin"))
};

struct FormatName : RecordOf<FormatName> {
    QString Narration;
    QString Primary;

    RECORD(FIELD(Narration, "narration"), FIELD(Primary, "primary"))
};

struct Format : RecordOf<Format> {
    List<QString> Audio;
    List<Ref<OriginToCurrencyFormat>> Currency;
    List<Ref<OriginToDateFormat>> Date;
    List<Ref<OriginToDateFormat>> DateInput;
    QString FontFamily;
    Ref<FormatName> Name;
    List<Ref<OriginToDateFormat>> ShortDate;
    List<Ref<OriginToDateFormat>> Time;
    List<QString> TimedText;
    QString Ui;

    RECORD(
        FIELD(Audio, "audio"),
        FIELD(Currency, "currency"),
        FIELD(Date, "date"),
        FIELD(DateInput, "dateInput"),
        FIELD(FontFamily, "fontFamily"),
        FIELD(Name, "name"),
        FIELD(ShortDate, "shortDate"),
        FIELD(Time, "time"),
        FIELD(TimedText, "timedText"),
        FIELD(Ui, "ui")
    )
};

struct LanguageToFormat : RecordOf<LanguageToFormat> {
    Ref<Format> Format;
    QString Language;

    RECORD(FIELD(Format, "format"), FIELD(Language, "language"))
};

struct Globalization : RecordOf<Globalization> {
    ContentMaturityRatingDisplayStyle ContentMaturityRatingDisplayStyle{}; // superseded by DisplayStyles
    Ref<CurrencySymbols> Currency;
    Ref<DisplayStyles> DisplayStyles;
    List<Ref<LanguageToFormat>> Formats;
    List<QString> SupportedUiLanguages;
    QString UiLanguage;

    RECORD(
        FIELD(ContentMaturityRatingDisplayStyle, "contentMaturityRatingDisplayStyle"),
        FIELD(Currency, "currency"),
        FIELD(DisplayStyles, "displayStyles"),
        FIELD(Formats, "formats"),
        FIELD(SupportedUiLanguages, "supportedUiLanguages"),
        FIELD(UiLanguage, "uiLanguage")
    )
};

struct GlobalConfiguration : RecordOf<GlobalConfiguration> {
    ContentMaturityRatingDisplayStyle ContentMaturityRatingDisplayStyle{};
    Ref<CurrencySymbols> Currency;
    List<Ref<LanguageToFormat>> Formats;
    List<QString> SupportedUiLanguages;
    QString UiLanguage;

    RECORD(
        FIELD(ContentMaturityRatingDisplayStyle, "contentMaturityRatingDisplayStyle"),
        FIELD(Currency, "currency"),
        FIELD(Formats, "formats"),
        FIELD(SupportedUiLanguages, "supportedUiLanguages"),
        FIELD(UiLanguage, "uiLanguage")
    )
};

} // namespace Kest::Sdk::Orchestration::Models
