#include "VideoPicture.h"

#include "Libmpv.h"

#include <QOpenGLContext>
#include <QOpenGLFramebufferObject>
#include <QOpenGLFunctions>
#include <QQuickOpenGLUtils>
#include <QQuickWindow>
#include <QSGImageNode>

namespace Streaming {

// ---- OpenGL

namespace {
void* FindOpenGlFunction(void*, const char* name) {
    return reinterpret_cast<void*>(QOpenGLContext::currentContext()->getProcAddress(name));
}

class OpenGlRenderer final : public QQuickFramebufferObject::Renderer { // lives on the thread that draws
public:
    OpenGlRenderer(Ref<MpvHandle> mpv, QQuickItem* item, PictureReady ready)
        : renderer_(
              std::move(mpv),
              item,
              std::move(ready),
              MPV_RENDER_API_TYPE_OPENGL,
              {MPV_RENDER_PARAM_OPENGL_INIT_PARAMS, &setup_}
          ) {}

    void render() override {
        QOpenGLFramebufferObject* buffer = framebufferObject();
        mpv_opengl_fbo target{int(buffer->handle()), buffer->width(), buffer->height(), 0};
        const bool isDrawn = renderer_.Render({{MPV_RENDER_PARAM_OPENGL_FBO, &target}});
        QQuickOpenGLUtils::resetOpenGLState();
        if (!isDrawn) {
            buffer->bind();
            QOpenGLContext::currentContext()->functions()->glClear(GL_COLOR_BUFFER_BIT);
        }
    }

private:
    mpv_opengl_init_params setup_{FindOpenGlFunction, nullptr};
    MpvRenderer renderer_;
};
} // namespace

OpenGlPicture::OpenGlPicture(Ref<MpvHandle> mpv, PictureReady ready, QQuickItem* parent)
    : QQuickFramebufferObject(parent),
      mpv_(std::move(mpv)),
      ready_(std::move(ready)) {}

QQuickFramebufferObject::Renderer* OpenGlPicture::createRenderer() const {
    return new OpenGlRenderer(mpv_, const_cast<OpenGlPicture*>(this), ready_);
}

// ---- Software

SoftwarePicture::SoftwarePicture(Ref<MpvHandle> mpv, PictureReady ready, QQuickItem* parent)
    : QQuickItem(parent),
      mpv_(std::move(mpv)),
      ready_(std::move(ready)) {
    setFlag(ItemHasContents);
}

QSGNode* SoftwarePicture::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    if (!renderer_)
        renderer_ = std::make_unique<MpvRenderer>(mpv_, this, ready_, MPV_RENDER_API_TYPE_SW);
    const QSizeF shown = mapRectToScene(boundingRect()).size(); // the layout may be scaled
    const QSize size = (shown * window()->effectiveDevicePixelRatio()).toSize();
    if (size.isEmpty() || !Draw(size))
        return old;
    auto* node = static_cast<QSGImageNode*>(old);
    if (!node) {
        node = window()->createImageNode();
        node->setOwnsTexture(true);
        node->setFiltering(QSGTexture::Linear);
    }
    node->setTexture(window()->createTextureFromImage(image_, QQuickWindow::TextureIsOpaque));
    node->setRect(boundingRect());
    return node;
}

bool SoftwarePicture::Draw(QSize size) {
    if (image_.size() != size)
        image_ = QImage(size, QImage::Format_RGB32);
    int pixels[] = {size.width(), size.height()};
    std::size_t bytesPerLine = image_.bytesPerLine();
    char format[] = "bgr0"; // what Format_RGB32 is in memory
    return renderer_->Render({
        {MPV_RENDER_PARAM_SW_SIZE, pixels},
        {MPV_RENDER_PARAM_SW_FORMAT, format},
        {MPV_RENDER_PARAM_SW_STRIDE, &bytesPerLine},
        {MPV_RENDER_PARAM_SW_POINTER, image_.bits()},
    });
}

} // namespace Streaming
