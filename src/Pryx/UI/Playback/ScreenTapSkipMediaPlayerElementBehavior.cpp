/*
 * Gathers taps on the outer thirds into one sum, which Skip passes to the controller when the
 * timer fires.
 */
#include "ScreenTapSkipMediaPlayerElementBehavior.h"

namespace Pryx::UI {

using Behavior = ScreenTapSkipMediaPlayerElementBehavior;

Behavior::ScreenTapSkipMediaPlayerElementBehavior(QQuickItem* parent) : Control(parent) {
    setAcceptedMouseButtons(Qt::LeftButton);
}

void Behavior::mousePressEvent(QMouseEvent* event) {
    // An ignored press would bring no release, and Tap is called from the release.
    event->setAccepted(IsEnabled());
}

void Behavior::mouseDoubleClickEvent(QMouseEvent* /*event*/) {
    isDoubleTap_ = true;
}

void Behavior::mouseReleaseEvent(QMouseEvent* event) {
    Tap(event->position().x(), std::exchange(isDoubleTap_, false));
}

void Behavior::Tap(double x, bool isDouble) {
    const bool isLeft = x < width() / 3;
    const bool isRight = x > width() * 2 / 3;
    // Each side keeps its own flag: after a double tap on the right, single taps count there, but
    // the left still needs a double one.
    bool& isGestured = isLeft ? isSkippingBackGestured_ : isSkippingForwardGestured_;
    if (!IsEnabled() || !(isLeft || isRight) || !(isDouble || isGestured))
        return;
    isGestured = true;
    skipTotal_ += isLeft ? -10s : 10s;
    multiTapWindow_ = Timer(500ms, [this] { Skip(); });
}

void Behavior::Skip() {
    isSkippingBackGestured_ = isSkippingForwardGestured_ = false;
    // Both sides share the sum, so -10 and +10 cancel out and nothing is sent.
    if (const TimeSpan total = std::exchange(skipTotal_, {}); total != 0s && MediaController)
        MediaController->Skip(total);
}

} // namespace Pryx::UI

#include "moc_ScreenTapSkipMediaPlayerElementBehavior.cpp"
