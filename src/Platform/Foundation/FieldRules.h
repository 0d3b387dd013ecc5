#pragma once
// The rules that a record's FIELD can carry, combined with `|`.

#include <QtGlobal>

namespace Foundation {

struct Rules {
    quint32 Bits = 0;
    int FallbackValue = 0;

    constexpr Rules operator|(Rules other) const {
        return {Bits | other.Bits, FallbackValue | other.FallbackValue};
    }

    constexpr bool Has(Rules any) const { return Bits & any.Bits; }
};

namespace Rule {
// Absence
constexpr Rules OmitNull{1 << 0}; // left out when absent; without it, null is written
constexpr Rules SkipNull{1 << 1}; // a null in the document leaves the member as it is

// Names
constexpr Rules Alias{1 << 2};     // one more name to read the member from; never written
constexpr Rules Secret{1 << 3};    // "***" in logs
constexpr Rules NoSecret{1 << 18}; // though its name sounds like one
constexpr Rules Local{1 << 16};    // stays out of JSON: see LOCAL
constexpr Rules Rest{1 << 4};      // a Dict<Json> with all members that no other row names

// Lists, dictionaries and records: read afresh. Without it, a document adds to them or fills them in place.
constexpr Rules Replace{1 << 5};

// Lists of records: an item that cannot be read is left out, with an alert. Without it, reading the list
// fails.
constexpr Rules SkipBroken{1 << 17};

// Flags and enumerations
constexpr Rules Inverted{1 << 6}; // a flag stored as its opposite
constexpr Rules Flags{1 << 7};    // an enumeration of bits: read from a list or from "a, b"
constexpr Rules HasFallback{1 << 8};

template <class E>
constexpr Rules Fallback(E value) { // for texts that the enumeration does not know; without it, reading fails
    return {HasFallback.Bits, int(value)};
}

// Durations: text as hh:mm:ss without any of these
constexpr Rules Seconds{1 << 9};
constexpr Rules Millis{1 << 10};
constexpr Rules Whole{1 << 11}; // rounded, halves to even

// Dates: text with the own offset without any of these
constexpr Rules UnixTime{1 << 12}; // milliseconds since 1970
constexpr Rules RoundTrip{1 << 13};
constexpr Rules UtcMillis{1 << 14};
constexpr Rules DayOnly{1 << 15};
} // namespace Rule

} // namespace Foundation
