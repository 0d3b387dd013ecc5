#include "Driver.h"

#include <deque>

namespace Testing {

// From each place that it has found, it tries every key. To come back to a place it focuses the element, or
// walks there anew when a list has reused that meanwhile.
QStringList Driver::Explore(const std::vector<std::function<void()>>& presses) const {
    struct Place {
        QString Name;
        QPointer<QQuickItem> Element;
        std::vector<int> Way; // which keys lead here
    };
    Ui::FocusManager& focus = Ui::FocusManager::Instance();
    const QPointer<QQuickItem> start = focus.GetFocusedElement();
    const auto goTo = [&](const Place& place) {
        if (place.Element && focus.TryFocus(place.Element) && Focused() == place.Name)
            return;
        focus.TryFocus(start);
        for (const int key : place.Way)
            presses[key]();
    };
    QStringList found{Focused()};
    std::deque<Place> open{{Focused(), start, {}}};
    for (; !open.empty(); open.pop_front()) {
        for (int key = 0; key < int(presses.size()); ++key) {
            goTo(open.front());
            presses[key]();
            if (found.contains(Focused()))
                continue;
            found += Focused();
            Place next{Focused(), focus.GetFocusedElement(), open.front().Way};
            next.Way.push_back(key);
            open.push_back(next);
        }
    }
    return found;
}

} // namespace Testing
