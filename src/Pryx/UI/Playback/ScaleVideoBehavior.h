#pragma once
// ScaleVideoBehavior: makes a film fill the screen as far as its picture reaches. Many films are wider than
// the frame in which they are stored and come with black bars; on a wide screen these are cut away.
//     ScaleVideoBehavior { anchors.fill: parent; activeAspectRatio: 2.39; view: VideoView {} }

#include "Platform/Streaming/VideoView.h"
#include "Platform/Ui/Control.h"

namespace Pryx::UI {

// Ratios are widths by heights. The frame of the film, as large as it is drawn around the middle of the
// screen.
QSizeF ScaleVideo(QSizeF screen, double videoAspectRatio, double activeAspectRatio);

class ScaleVideoBehavior : public Ui::Control {
    Q_OBJECT
    QML_ELEMENT
    PROPERTY(QQuickItem*, View, view, nullptr)                // a VideoView
    PROPERTY(double, ActiveAspectRatio, activeAspectRatio, 0) // of the picture; 0: not known
    PROPERTY(bool, IsScaling, isScaling, true)

public:
    using Control::Control;

protected:
    void OnPropertyChanged(const QString& name) override;
    void geometryChange(const QRectF& now, const QRectF& before) override;

private:
    Streaming::Player* Player() const;
    void FollowPlayer();
    void Scale();

    QMetaObject::Connection videoSize_;
};

} // namespace Pryx::UI
