#pragma once
// FlexibleOffset: a point in a creative, as a time or as a share of its length.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Media::Advertising::Vast {

struct FlexibleOffset {
    static FlexibleOffset FromTimeSpan(TimeSpan absoluteOffset) { return {true, 0, absoluteOffset}; }
    static FlexibleOffset FromPercent(double relativeOffset) { return {false, relativeOffset, {}}; }
    static std::optional<FlexibleOffset> Parse(const QString& skippableOffset); // "25%", "00:00:05"

    bool operator==(const FlexibleOffset&) const = default;

    bool IsAbsolute = false;
    double RelativeOffset = 0; // 0.25 for a quarter
    TimeSpan AbsoluteOffset{};
};

std::optional<TimeSpan> ToNullableTimeSpan(const QString& text); // [-][d.]hh:mm[:ss[.fffffff]], or whole days

} // namespace Pryx::Media::Advertising::Vast
