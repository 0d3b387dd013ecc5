#pragma once
// CompactOverlay: while it lives, a window is small, stands in a corner and stays on top of the others.

#include <QPointer>
#include <QWindow>

namespace Pryx::Media {

class CompactOverlay {
public:
    explicit CompactOverlay(QWindow& window);
    CompactOverlay(const CompactOverlay&) = delete;
    CompactOverlay& operator=(const CompactOverlay&) = delete;
    ~CompactOverlay();

private:
    QPointer<QWindow> window_;

    // As it was before
    Qt::WindowFlags flags_;
    Qt::WindowStates states_;
    QRect geometry_;
    QSize minimumSize_;
};

} // namespace Pryx::Media
