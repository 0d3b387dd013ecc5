#include "MpvRenderer.h"

#include "Libmpv.h"
#include "Patience.h"

#include <future>

namespace Streaming {

MpvRenderer::MpvRenderer(Ref<MpvHandle> mpv, QQuickItem* item, const char* api, mpv_render_param setup)
    : mpv_(std::move(mpv)),
      item_(item),
      window_(item->window()),
      isOpenGl_(QByteArrayView(api) == MPV_RENDER_API_TYPE_OPENGL) {
    mpv_render_param parameters[] = {{MPV_RENDER_PARAM_API_TYPE, const_cast<char*>(api)}, setup, {}};
    if (const int error = mpv_render_context_create(&context_, mpv_->Get(), parameters); error < 0) {
        Alert(QStringLiteral("libmpv can not draw through %1: %2").arg(api, mpv_error_string(error)));
        return;
    }
    auto update = [](void* renderer) { // on a thread of libmpv; the item may end at any time
        Post([item = static_cast<MpvRenderer*>(renderer)->item_] {
            if (item)
                item->update();
        });
    };
    mpv_render_context_set_update_callback(context_, update, this);
}

// Calls back when the core has stopped drawing. It may be waiting for the sound server.
static void StopDrawing(const MpvHandle& mpv, std::function<void()> stopped) {
    QThreadPool::globalInstance()->start([handle = mpv.Get(), stopped = std::move(stopped)] {
        const Patience patience;
        mpv_set_property_string(handle, "vid", "no");
        stopped();
    });
}

// Freeing a context waits for the core. So does the window, but not for long.
MpvRenderer::~MpvRenderer() {
    if (!context_)
        return;
    mpv_render_context_set_update_callback(context_, nullptr, nullptr);
    const auto done = std::make_shared<std::promise<void>>();
    StopDrawing(*mpv_, [done, mpv = mpv_] { done->set_value(); });
    if (done->get_future().wait_for(500ms) == std::future_status::ready)
        mpv_render_context_free(context_);
    else
        FreeLater();
}

// OpenGL wants the thread that draws, and so a frame. When there is none any more, the core is kept: to end
// it with a context would end the process.
void MpvRenderer::FreeLater() {
    auto* mpv = new Ref<MpvHandle>(mpv_);
    const auto free = [mpv, context = context_] {
        mpv_render_context_free(context);
        delete mpv;
    };
    StopDrawing(*mpv_, [window = window_, isOpenGl = isOpenGl_, free] {
        Post([window, isOpenGl, free] {
            if (!isOpenGl)
                return free();
            if (!window)
                return;
            window->scheduleRenderJob(QRunnable::create(free), QQuickWindow::BeforeRenderingStage);
            window->update();
        });
    });
}

void MpvRenderer::Render(std::vector<mpv_render_param> target) {
    if (!context_)
        return;
    int wait = 0; // never hold up the scene until a frame is due
    target.push_back({MPV_RENDER_PARAM_BLOCK_FOR_TARGET_TIME, &wait});
    target.push_back({});
    mpv_render_context_render(context_, target.data());
}

} // namespace Streaming
