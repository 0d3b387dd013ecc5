#include "MpvRenderer.h"

#include "Libmpv.h"
#include "Patience.h"

namespace Streaming {

MpvRenderer::MpvRenderer(
    Ref<MpvHandle> mpv, QQuickItem* item, PictureReady ready, const char* api, mpv_render_param setup
)
    : mpv_(std::move(mpv)),
      item_(item),
      window_(item->window()),
      ready_(std::move(ready)),
      api_(api),
      setup_(setup) {
    mpv_->NewestPicture = item;
    Start();
}

void MpvRenderer::Start() {
    mpv_render_param parameters[] = {{MPV_RENDER_PARAM_API_TYPE, const_cast<char*>(api_)}, setup_, {}};
    const int error = mpv_render_context_create(&context_, mpv_->Get(), parameters);
    isWaiting_ = error == MPV_ERROR_GENERIC; // it still draws another picture
    if (isWaiting_)
        return;
    if (error < 0)
        return Alert(QStringLiteral("libmpv can not draw through %1: %2").arg(api_, mpv_error_string(error)));
    auto update = [](void* renderer) { // on a thread of libmpv; the item may end at any time
        Post([item = static_cast<MpvRenderer*>(renderer)->item_] {
            if (item)
                item->update();
        });
    };
    mpv_render_context_set_update_callback(context_, update, this);
    Post(ready_);
}

// Has a result when the core has stopped drawing. It may be waiting for the sound server.
static std::shared_future<void> StopDrawing(const MpvHandle& mpv) {
    const auto stop = std::make_shared<std::packaged_task<void()>>([handle = mpv.Get()] {
        const Patience patience;
        mpv_set_property_string(handle, "vid", "no");
    });
    QThreadPool::globalInstance()->start([stop] { (*stop)(); });
    return stop->get_future().share();
}

// Freeing a context waits for the core. So does the window, but not for long.
MpvRenderer::~MpvRenderer() {
    if (!context_)
        return;
    mpv_render_context_set_update_callback(context_, nullptr, nullptr);
    auto* mpv = new Ref<MpvHandle>(mpv_); // to end a core with a context would end the process
    const auto free = [context = context_, mpv] {
        mpv_render_context_free(context);
        Post([mpv] {
            if (QQuickItem* picture = (*mpv)->NewestPicture)
                picture->update();
            delete mpv;
        });
    };
    const auto stopped = StopDrawing(*mpv_);
    if (SkipFramesUntil(stopped))
        free();
    else
        FreeLater(stopped, free);
}

// The core itself may be waiting for its last frames to be drawn.
bool MpvRenderer::SkipFramesUntil(const std::shared_future<void>& stopped) {
    int yes = 1;
    for (TimeSpan waited = 0ms; waited < 500ms; waited += 5ms) {
        if (stopped.wait_for(5ms) == std::future_status::ready)
            return true;
        Render({{MPV_RENDER_PARAM_SKIP_RENDERING, &yes}});
    }
    return false;
}

// OpenGL wants the thread that draws, and so a frame. When there is none any more, core and context are kept.
void MpvRenderer::FreeLater(std::shared_future<void> stopped, std::function<void()> free) const {
    const bool isOpenGl = QByteArrayView(api_) == MPV_RENDER_API_TYPE_OPENGL;
    QThreadPool::globalInstance()->start([stopped, free, isOpenGl, window = window_] {
        const Patience patience;
        stopped.wait();
        Post([free, isOpenGl, window] {
            if (!isOpenGl)
                return free();
            if (!window)
                return;
            window->scheduleRenderJob(QRunnable::create(free), QQuickWindow::BeforeRenderingStage);
            window->update();
        });
    });
}

bool MpvRenderer::Render(std::vector<mpv_render_param> target) {
    if (isWaiting_)
        Start();
    if (!context_)
        return false;
    int wait = 0; // never hold up the scene until a frame is due
    target.push_back({MPV_RENDER_PARAM_BLOCK_FOR_TARGET_TIME, &wait});
    target.push_back({});
    mpv_render_context_render(context_, target.data());
    return true;
}

} // namespace Streaming
