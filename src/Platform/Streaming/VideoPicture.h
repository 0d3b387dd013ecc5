#pragma once
// The two ways to draw a player's picture. VideoView chooses one and is told when the picture can be drawn.

#include "MpvRenderer.h"

#include <memory>
#include <QImage>
#include <QQuickFramebufferObject>

namespace Streaming {

class OpenGlPicture : public QQuickFramebufferObject {
public:
    OpenGlPicture(Ref<MpvHandle> mpv, PictureReady ready, QQuickItem* parent);

    Renderer* createRenderer() const override;

private:
    Ref<MpvHandle> mpv_;
    PictureReady ready_;
};

// Works with every way to draw a scene.
class SoftwarePicture : public QQuickItem {
public:
    SoftwarePicture(Ref<MpvHandle> mpv, PictureReady ready, QQuickItem* parent);

protected:
    QSGNode* updatePaintNode(QSGNode* node, UpdatePaintNodeData* data) override;

private:
    bool Draw(QSize size);

    Ref<MpvHandle> mpv_;
    PictureReady ready_;
    std::unique_ptr<MpvRenderer> renderer_;
    QImage image_;
};

} // namespace Streaming
