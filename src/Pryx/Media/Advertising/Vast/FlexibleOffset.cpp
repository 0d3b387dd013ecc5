/*
 * Reads offsets given as a percentage or a time, and times with parts left out; unreadable text
 * gives an empty result, not a failure.
 */
#include "FlexibleOffset.h"

#include "Pryx/Media/Advertising/Xml/XmlFields.h"

namespace Pryx::Media::Advertising::Vast {

std::optional<FlexibleOffset> FlexibleOffset::Parse(const QString& skippableOffset) {
    if (skippableOffset.endsWith(u'%')) {
        // "25%" becomes 0.25; infinity and NaN are refused.
        const auto percent = Xml::ToNullableDouble(skippableOffset.chopped(1));
        return percent && qIsFinite(*percent) ? std::optional(FromPercent(*percent / 100)) : std::nullopt;
    }
    const auto time = ToNullableTimeSpan(skippableOffset);
    return time ? std::optional(FromTimeSpan(*time)) : std::nullopt;
}

std::optional<TimeSpan> ToNullableTimeSpan(const QString& text) {
    // "2" becomes "2.00:00:00", two days, and "01:30" becomes "01:30:00", ninety minutes.
    switch (text.count(u':')) { // ParseTimeSpan reads days only in the full form
    case 0: return ParseTimeSpan(text.trimmed() + ".00:00:00");
    case 1: return ParseTimeSpan(text.trimmed() + ":00");
    default: return ParseTimeSpan(text);
    }
}

} // namespace Pryx::Media::Advertising::Vast
