#include "TrackingService.h"

namespace Pryx::Logic {

void TrackingService::UnregisterTracker(const Ref<ITracker>& tracker) {
    const auto found = std::ranges::find(trackers_, tracker);
    if (found != trackers_.end())
        trackers_.erase(found);
}

void TrackingService::RegisterVariables(
    const QString& trackingUrn, const Dict<TrackingVariable>& trackingVariables
) {
    for (const auto& variable : trackingVariables)
        RegisterVariable(trackingUrn, variable.Name, variable.Value);
}

void TrackingService::RegisterVariable(
    const QString& trackingUrn, const QString& name, TrackingVariable variable
) {
    variables_[trackingUrn][name] = std::move(variable);
}

bool TrackingService::UnregisterVariables(const QString& trackingUrn) {
    return variables_.Remove(trackingUrn);
}

bool TrackingService::UnregisterVariable(const QString& trackingUrn, const QString& name) {
    return variables_.Find(trackingUrn) && variables_[trackingUrn].Remove(name);
}

std::optional<TrackingVariable> TrackingService::GetVariable(const QString& trackingUrn, const QString& name)
    const {
    const auto* variables = variables_.Find(trackingUrn);
    const auto* variable = variables ? variables->Find(name) : nullptr;
    return variable ? std::optional(*variable) : std::nullopt;
}

void TrackingService::TrackEvent(QString eventUrn, Values contextVariables) {
    const auto track = [this, eventUrn, contextVariables]() -> Task<> {
        co_await TrackAsync(eventUrn, contextVariables);
    };
    Detach(Async(this, track), "Unable to track " + eventUrn);
}

static Task<Value> AskAsync(TrackingVariable variable) {
    co_return co_await variable.GetValueAsync();
}

Task<> TrackingService::TrackAsync(QString eventUrn, Values contextVariables) {
    // All are asked at once: behind a slow one, the others would tell of a later time and another page.
    std::vector<std::pair<QString, Task<Value>>> answers;
    for (const auto& variable : VariablesOf(eventUrn))
        answers.emplace_back(variable.Name, AskAsync(variable.Value));
    Values variables;
    for (const auto& [name, answer] : answers) {
        const auto value = co_await Settle(answer);
        if (value.Failure)
            Alert("Variable resolution exception: " + name, value.Failure);
        else
            variables[name] = co_await value.Work;
    }
    for (const auto& variable : contextVariables)
        variables[variable.Name] = variable.Value;
    const auto trackers = trackers_; // one of them may register another
    for (const auto& tracker : trackers)
        try {
            tracker->TrackEvent(eventUrn, variables);
        } catch (...) {
            Alert("Tracking exception: " + eventUrn, Caught::Current());
        }
}

// "app:page:home" has those of "app", "app:page" and "app:page:home".
Dict<TrackingVariable> TrackingService::VariablesOf(const QString& eventUrn) const {
    Dict<TrackingVariable> found;
    for (qsizetype end = 0; end >= 0;) {
        end = eventUrn.indexOf(u':', end + 1);
        if (const auto* variables = variables_.Find(eventUrn.first(end < 0 ? eventUrn.size() : end)))
            for (const auto& variable : *variables)
                found[variable.Name] = variable.Value;
    }
    return found;
}

} // namespace Pryx::Logic
