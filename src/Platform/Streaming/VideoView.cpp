#include "VideoView.h"

#include "VideoPicture.h"

#include <QPointer>
#include <QQuickWindow>

namespace Streaming {

VideoView::~VideoView() {
    SetPlayer(nullptr);
}

void VideoView::SetPlayer(Player* player) {
    if (player == player_.Get())
        return;
    if (player_)
        player_->SetPictureWanted(false);
    player_ = Ref(player);
    MakePicture();
    Q_EMIT playerChanged();
}

void VideoView::MakePicture() {
    delete std::exchange(picture_, nullptr);
    pictureIsReady_ = false;
    if (!player_ || !window())
        return;
    auto ready = [view = QPointer(this), player = player_.Get()] {
        if (view && view->GetPlayer() == player) {
            view->pictureIsReady_ = true;
            view->UpdatePictureWanted();
        }
    };
    if (window()->rendererInterface()->graphicsApi() == QSGRendererInterface::OpenGL)
        picture_ = new OpenGlPicture(player_->Mpv(), ready, this);
    else
        picture_ = new SoftwarePicture(player_->Mpv(), ready, this);
    picture_->setSize(size());
}

void VideoView::UpdatePictureWanted() {
    if (!player_ || !pictureIsReady_ || !window())
        return;
    const bool windowIsShown = window()->isVisible() && window()->visibility() != QWindow::Minimized;
    player_->SetPictureWanted(isVisible() && windowIsShown && !size().isEmpty());
}

void VideoView::itemChange(ItemChange change, const ItemChangeData& data) {
    QQuickItem::itemChange(change, data);
    if (change == ItemSceneChange) {
        disconnect(windowConnection_);
        if (data.window)
            windowConnection_ =
                connect(data.window, &QWindow::visibilityChanged, this, &VideoView::UpdatePictureWanted);
        MakePicture();
    } else if (change == ItemVisibleHasChanged) {
        UpdatePictureWanted();
    }
}

void VideoView::geometryChange(const QRectF& newGeometry, const QRectF& oldGeometry) {
    QQuickItem::geometryChange(newGeometry, oldGeometry);
    if (picture_)
        picture_->setSize(newGeometry.size());
    UpdatePictureWanted();
}

} // namespace Streaming

#include "moc_VideoView.cpp"
