#include "MpvRenderer.h"

#include "Libmpv.h"

namespace Streaming {

MpvRenderer::MpvRenderer(Ref<MpvHandle> mpv, QQuickItem* item, const char* api, mpv_render_param setup)
    : mpv_(std::move(mpv)),
      item_(item) {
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

MpvRenderer::~MpvRenderer() {
    if (context_)
        mpv_render_context_free(context_);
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
