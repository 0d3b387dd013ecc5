/*
 * Reads typed facts out of an event's loose variables and answers with null, an empty failure or
 * false when nothing fits. It also writes the log entry for flawed input and makes the sorted copy
 * that a log shows.
 */
#include "EventVariables.h"

#include "Kest/Sdk/Commerce/PaywallModels.h"
#include "Pryx/Logic/Content/Presentation/ContentAsset.h"
#include "Pryx/Logic/Tracking/TrackingService.h"

namespace Pryx::Logic {

Ref<KavoAsset> AssetOf(const Value& value) {
    if (const auto tile = value.To<ContentAsset>())
        return tile->Asset();
    return value.To<KavoAsset>();
}

Caught FailureOf(const Values& variables) {
    const auto tracked = ReadObject<TrackedFailure>(variables, TrackingKeys::Exception);
    return tracked ? tracked->Failure : Caught();
}

bool HasExpiredEntitlement(const Values& variables) {
    using Context = Kest::Sdk::Paywall::AccountEntitlementContext;
    // An absent context is an empty optional, which equals no enumerator, so the answer is then
    // false.
    return Read<Context>(variables, TrackingKeys::NotEntitledContext) == Context::AccountExpiredEntitlement;
}

void LogFlaw(const QString& message, Core::LogLevel level, Value data) {
    Core::Logger::Current()->Log(message, "DevAlert", level, std::move(data));
}

Values SortedByName(const Values& values) {
    QStringList names;
    for (const auto& entry : values)
        names += entry.Name;
    names.sort(Qt::CaseInsensitive);
    // Entries go in one by one in sorted order, which relies on Values keeping the order of
    // insertion.
    Values sorted;
    for (const QString& name : names)
        sorted[name] = values.At(name);
    return sorted;
}

} // namespace Pryx::Logic
