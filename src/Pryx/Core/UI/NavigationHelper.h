#pragma once
// NavigationHelper: requests to go back or forward, from wherever they come, and the button that makes them.
//     helper->BackRequested.Connect(this, [this](Ui::NavigationRequest& request) { … });

#include "Platform/Ui/FocusManager.h"

namespace Pryx::Core::UI {

class NavigationHelper : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(bool, IsBackButtonVisible, isBackButtonVisible, false)

public:
    NavigationHelper();

    Event<Ui::NavigationRequest> BackRequested;
    Event<Ui::NavigationRequest> ForwardRequested;

    // For buttons on the screen. True when a handler has acted on the request.
    bool HandleBackRequest() { return Ask(BackRequested); }
    bool HandleForwardRequest() { return Ask(ForwardRequested); }

private:
    static bool Ask(const Event<Ui::NavigationRequest>& event) {
        Ui::NavigationRequest request;
        event.Raise(request);
        return request.IsHandled;
    }

    Connection back_;
    Connection forward_;
};

} // namespace Pryx::Core::UI
