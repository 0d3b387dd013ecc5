#pragma once
// EventTransformTracker: hands each event to the handlers that are connected to exactly this event.
//     tracker->Connect(this, HomePageUrns::PageActivatedUrn, [this](const Values& variables) { … });

#include "TrackingService.h"

namespace Pryx::Logic {

class EventTransformTracker : public Object, public ITracker {
public:
    // In the order of connection, each until its owner ends. What one of them throws ends the event here.
    template <class Handler>
    void Connect(const Object* owner, const QString& eventUrn, Handler handler) {
        events_[eventUrn].Connect(owner, std::move(handler));
    }

    // For a handler that gives a task. No event waits for it, and its failure stops no other handler.
    void ConnectAsync(
        const Object* owner, const QString& eventUrn, std::function<Task<>(const Values&)> handler
    ) {
        Connect(owner, eventUrn, [eventUrn, handler = std::move(handler)](const Values& variables) {
            Detach(RunAsync(handler, variables), "Tracking exception: " + eventUrn);
        });
    }

    void TrackEvent(const QString& eventUrn, const Values& eventVariables) override {
        if (const auto* event = events_.Find(eventUrn))
            event->Raise(Values(eventVariables));
    }

private:
    static Task<> RunAsync(std::function<Task<>(const Values&)> handler, Values variables) {
        co_await handler(variables);
    }

    Dict<Event<Values>> events_;
};

// A handler of either kind that gets other variables than those of the event.
template <class Transform, class Handler>
auto Transformed(Transform transform, Handler handler) {
    return [=](const Values& variables) { return handler(transform(variables)); };
}

} // namespace Pryx::Logic
