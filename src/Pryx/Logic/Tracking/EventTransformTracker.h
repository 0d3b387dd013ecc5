#pragma once
// EventTransformTracker: hands each event to those who handle exactly this one.
//     tracker->Connect(this, "app:page:home:state:Activated", [this](const Values& variables) { … });

#include "TrackingService.h"

namespace Pryx::Logic {

class EventTransformTracker : public Object, public ITracker {
public:
    // In the order of connection, each until its owner ends. What one of them throws ends the event here.
    template <class Handler>
    void Connect(const Object* owner, const QString& eventUrn, Handler handler) {
        events_[eventUrn].Connect(owner, std::move(handler));
    }

    void TrackEvent(const QString& eventUrn, const Values& eventVariables) override {
        if (const auto* event = events_.Find(eventUrn))
            event->Raise(Values(eventVariables));
    }

private:
    Dict<Event<Values>> events_;
};

} // namespace Pryx::Logic
