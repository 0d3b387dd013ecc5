/*
 * The constructor stores the window's flags, states, geometry and minimum size before it changes
 * them, and the destructor puts them back.
 */
#include "CompactOverlay.h"

#include <QScreen>

namespace Pryx::Media {

CompactOverlay::CompactOverlay(QWindow& window)
    : window_(&window),
      flags_(window.flags()),
      states_(window.windowStates()),
      geometry_(window.geometry()),
      minimumSize_(window.minimumSize()) {
    constexpr QSize Size(480, 270);
    constexpr QPoint Margin(24, 24);
    QRect place({}, Size);
    place.moveBottomRight(window.screen()->availableGeometry().bottomRight() - Margin);
    window.setWindowStates(Qt::WindowNoState);
    window.setFlag(Qt::WindowStaysOnTopHint);
    window.setMinimumSize(Size);
    window.setGeometry(place);
}

CompactOverlay::~CompactOverlay() {
    // The pointer is null once the window itself has been destroyed.
    if (!window_)
        return;
    window_->setFlags(flags_);
    // Comes before the geometry, which could not become smaller than 480 by 270 otherwise.
    window_->setMinimumSize(minimumSize_);
    window_->setGeometry(geometry_);
    window_->setWindowStates(states_);
}

} // namespace Pryx::Media
