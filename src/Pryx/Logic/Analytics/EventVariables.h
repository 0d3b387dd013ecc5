#pragma once
// Reading the variables of an event. One of another type counts as absent.

#include "Pryx/Core/Logger.h"
#include "Pryx/Logic/Tracking/TrackingKeys.h"

namespace Pryx::Logic {

struct KavoAsset;

inline Value ValueOf(const Values& variables, const QString& name) { // null when it is not there
    const Value* value = variables.Find(name);
    return value ? *value : Value();
}

template <class T>
std::optional<T> Read(const Values& variables, const QString& name) {
    return ValueOf(variables, name).As<T>();
}

inline QString ReadText(const Values& variables, const QString& name) {
    return Read<QString>(variables, name).value_or(QString());
}

inline bool IsSet(const Values& variables, const QString& name) {
    return Read<bool>(variables, name).value_or(false);
}

template <class T>
Ref<T> ReadObject(const Values& variables, const QString& name) {
    return ValueOf(variables, name).To<T>();
}

// Without it there is no report.
template <class T>
T Require(const Values& variables, const QString& name) {
    if (const auto value = variables.At(name).As<T>())
        return *value;
    throw InvalidOperation(QString("The variable '%1' is of another type.").arg(name));
}

Ref<KavoAsset> AssetOf(const Value& value);          // a title, or the one that a tile shows
Caught FailureOf(const Values& variables);           // that the event is about
bool HasExpiredEntitlement(const Values& variables); // the subscription is to be restarted, not completed

inline void SetUnlessBlank(Values& data, const QString& key, const QString& text) {
    if (!IsBlank(text))
        data[key] = text;
}

// Flaws in what pages report. They cost a field, never the event.
void LogFlaw(const QString& message, Core::LogLevel level = Core::LogLevel::Warning, Value data = {});

Values SortedByName(const Values& values); // for the log

} // namespace Pryx::Logic
