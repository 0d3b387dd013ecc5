#pragma once
// LocalDataItemWithDefault<T>: one setting that outlasts the process. It reads and writes the store at each
// use; what cannot be read is an alert, and counts as the default.

#include "Platform/System/Settings.h"
#include "Pryx/Logic/Strings/PackageVersion.h"

namespace Pryx::Logic {

// Moments that stay representable in every time zone lie between these two.
struct DateTimeOffsetEndpoints {
    static constexpr DateTime MinSafeValue{TimeSpan(24h).count()};
    static constexpr DateTime MaxSafeValue{3'155'378'975'999'999'999 - TimeSpan(24h).count()};
};

namespace Detail {
template <class T>
void AlertUnlessSafe(const T& value, const char* what) {
    if constexpr (std::is_same_v<T, DateTime>)
        if (value <= DateTimeOffsetEndpoints::MinSafeValue || value >= DateTimeOffsetEndpoints::MaxSafeValue)
            Alert(what);
}

// How the values of a setting are stored. Reading gives none for a content of another type.
template <class T>
struct StoredAs {
    static Value Write(const T& value) {
        if constexpr (std::is_enum_v<T>)
            return int(value);
        else
            return value;
    }

    static std::optional<T> Read(const Value& stored) {
        if constexpr (std::is_enum_v<T>) {
            const auto number = stored.As<int>();
            return number ? std::optional(T(*number)) : std::nullopt;
        } else {
            return stored.As<T>();
        }
    }
};

// These are texts, and an empty one stands for no value, as does one that cannot be read.
template <>
struct StoredAs<std::optional<DateTime>> {
    static Value Write(const std::optional<DateTime>& value) { return value ? value->ToText() : QString(""); }
    static std::optional<std::optional<DateTime>> Read(const Value& stored) {
        const auto text = stored.As<QString>();
        return text ? std::optional(DateTime::Parse(*text)) : std::nullopt;
    }
};

template <>
struct StoredAs<std::optional<System::Version>> {
    static Value Write(const std::optional<System::Version>& value) {
        return value ? value->ToText() : QString("");
    }
    static std::optional<std::optional<System::Version>> Read(const Value& stored) {
        const auto text = stored.As<QString>();
        return text ? std::optional(TryParsePackageVersion(*text)) : std::nullopt;
    }
};
} // namespace Detail

template <class T>
class LocalDataItemWithDefault {
public:
    LocalDataItemWithDefault(Ref<System::ISettings> settings, QString key, T defaultValue = {})
        : settings_(std::move(settings)),
          key_(std::move(key)),
          defaultValue_(std::move(defaultValue)) {
        if (IsBlank(key_))
            throw ArgumentFailure("key", "key cannot be null or whitespace.");
        Detail::AlertUnlessSafe(defaultValue_, "Potentially unsafe defaultValue");
    }

    T Value() const {
        const Foundation::Value stored = settings_->Get(key_);
        if (stored.IsNull())
            return WasSetToNothing() ? T() : defaultValue_;
        if (const std::optional<T> value = Detail::StoredAs<T>::Read(stored))
            return *value;
        Alert("A setting holds a value of another type: " + key_);
        return defaultValue_;
    }

    void SetValue(const T& value) {
        Detail::AlertUnlessSafe(value, "Potentially unsafe value");
        settings_->Set(key_, Detail::StoredAs<T>::Write(value));
        if constexpr (std::is_same_v<T, QString>)
            if (value.isNull())
                settings_->Set(key_ + InitKeySuffix, "initialized");
    }

private:
    static constexpr QLatin1StringView InitKeySuffix{"__init_#&$_!@%$^-=+"};

    // The store keeps no null: a text that was set to it has a marker beside it.
    bool WasSetToNothing() const {
        return std::is_same_v<T, QString> && !settings_->Get(key_ + InitKeySuffix).IsNull();
    }

    Ref<System::ISettings> settings_;
    QString key_;
    T defaultValue_;
};

} // namespace Pryx::Logic
