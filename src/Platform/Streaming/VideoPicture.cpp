#include "VideoPicture.h"

#include "Libmpv.h"

#include <QOpenGLContext>
#include <QOpenGLFramebufferObject>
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
    OpenGlRenderer(Ref<MpvHandle> mpv, QQuickItem* item)
        : renderer_(
              std::move(mpv), item, MPV_RENDER_API_TYPE_OPENGL, {MPV_RENDER_PARAM_OPENGL_INIT_PARAMS, &setup_}
          ) {}

    void render() override {
        QOpenGLFramebufferObject* buffer = framebufferObject();
        mpv_opengl_fbo target{int(buffer->handle()), buffer->width(), buffer->height(), 0};
        renderer_.Render({{MPV_RENDER_PARAM_OPENGL_FBO, &target}});
        QQuickOpenGLUtils::resetOpenGLState();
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
    auto* renderer = new OpenGlRenderer(mpv_, const_cast<OpenGlPicture*>(this));
    Post(ready_);
    return renderer;
}

// ---- Software

SoftwarePicture::SoftwarePicture(Ref<MpvHandle> mpv, PictureReady ready, QQuickItem* parent)
    : QQuickItem(parent),
      mpv_(std::move(mpv)),
      ready_(std::move(ready)) {
    setFlag(ItemHasContents);
}

QSGNode* SoftwarePicture::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    if (!renderer_) {
        renderer_ = std::make_unique<MpvRenderer>(mpv_, this, MPV_RENDER_API_TYPE_SW);
        Post(ready_);
    }
    const QSize size = (this->size() * window()->effectiveDevicePixelRatio()).toSize();
    if (size.isEmpty())
        return old;
    Draw(size);
    auto* node = static_cast<QSGImageNode*>(old);
    if (!node) {
        node = window()->createImageNode();
        node->setOwnsTexture(true);
    }
    node->setTexture(window()->createTextureFromImage(image_, QQuickWindow::TextureIsOpaque));
    node->setRect(boundingRect());
    return node;
}

void SoftwarePicture::Draw(QSize size) {
    if (image_.size() != size)
        image_ = QImage(size, QImage::Format_RGB32);
    int pixels[] = {size.width(), size.height()};
    std::size_t bytesPerLine = image_.bytesPerLine();
    char format[] = "bgr0"; // what Format_RGB32 is in memory
    renderer_->Render({
        {MPV_RENDER_PARAM_SW_SIZE, pixels},
        {MPV_RENDER_PARAM_SW_FORMAT, format},
        {MPV_RENDER_PARAM_SW_STRIDE, &bytesPerLine},
        {MPV_RENDER_PARAM_SW_POINTER, image_.bits()},
    });
}

} // namespace Streaming
