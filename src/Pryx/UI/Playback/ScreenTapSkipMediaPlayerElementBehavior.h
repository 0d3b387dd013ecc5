#pragma once
// ScreenTapSkipMediaPlayerElementBehavior: lies over a film. A double tap on its left or right third skips
// ten seconds, and each tap that follows ten more; the film jumps once, when the taps have ended.

#include "Platform/Ui/Control.h"
#include "Pryx/Media/IMediaController.h"

namespace Pryx::UI {

class ScreenTapSkipMediaPlayerElementBehavior : public Ui::Control {
    Q_OBJECT
    QML_ELEMENT
    PROPERTY(bool, IsEnabled, isEnabled, false)

public:
    explicit ScreenTapSkipMediaPlayerElementBehavior(QQuickItem* parent = nullptr);

    Ref<Pryx::Media::IMediaController> MediaController;

    void Tap(double x, bool isDouble);

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;

private:
    void Skip();

    bool isDoubleTap_ = false;
    bool isSkippingBackGestured_ = false;
    bool isSkippingForwardGestured_ = false;
    TimeSpan skipTotal_{};
    Timer multiTapWindow_;
};

} // namespace Pryx::UI
