#pragma once
// MpvRenderer: libmpv's drawing side, for one item of the scene. It ends before the core, which it keeps.

#include "MpvHandle.h"

#include <mpv/render.h>
#include <QPointer>
#include <QQuickWindow>

namespace Streaming {

class MpvRenderer {
public:
    // `api` is one of MPV_RENDER_API_TYPE_..., `setup` what it needs. The item is updated for each frame.
    MpvRenderer(Ref<MpvHandle> mpv, QQuickItem* item, const char* api, mpv_render_param setup = {});
    MpvRenderer(const MpvRenderer&) = delete;
    MpvRenderer& operator=(const MpvRenderer&) = delete;
    ~MpvRenderer();

    void Render(std::vector<mpv_render_param> target);

private:
    void FreeLater();

    Ref<MpvHandle> mpv_;
    QPointer<QQuickItem> item_;
    QPointer<QQuickWindow> window_;
    const bool isOpenGl_;
    mpv_render_context* context_ = nullptr;
};

} // namespace Streaming
