#pragma once
// MpvRenderer: libmpv's drawing side, for one item of the scene. It ends before the core, which it keeps.
// While the core still draws another picture, it waits for its turn.

#include "MpvHandle.h"

#include <future>
#include <mpv/render.h>
#include <QPointer>
#include <QQuickWindow>

namespace Streaming {

using PictureReady = std::function<void()>; // called on the main thread

class MpvRenderer {
public:
    // `api` is one of MPV_RENDER_API_TYPE_..., `setup` what it needs. The item is updated for each frame.
    // `ready` is called when the core can draw: only then may its picture be turned on.
    MpvRenderer(
        Ref<MpvHandle> mpv, QQuickItem* item, PictureReady ready, const char* api, mpv_render_param setup = {}
    );
    MpvRenderer(const MpvRenderer&) = delete;
    MpvRenderer& operator=(const MpvRenderer&) = delete;
    ~MpvRenderer();

    bool Render(std::vector<mpv_render_param> target); // false: nothing was drawn

private:
    void Start();
    bool SkipFramesUntil(const std::shared_future<void>& stopped);
    void FreeLater(std::shared_future<void> stopped, std::function<void()> free) const;

    Ref<MpvHandle> mpv_;
    QPointer<QQuickItem> item_;
    QPointer<QQuickWindow> window_;
    PictureReady ready_;
    const char* const api_;
    const mpv_render_param setup_;
    mpv_render_context* context_ = nullptr;
    bool isWaiting_ = false;
};

} // namespace Streaming
