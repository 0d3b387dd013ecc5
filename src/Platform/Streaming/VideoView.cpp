#include "VideoView.h"

#include "VideoPicture.h"

#include <QPointer>
#include <QQuickWindow>

namespace Streaming {

namespace {
// Holds a picture where it was while its player is between two views. Without the picture, libmpv would stop
// decoding, and need a seek to begin again.
class WaitingPicture : public QQuickItem {
public:
    WaitingPicture(QQuickItem* picture, Ref<Player> player)
        : QQuickItem(picture->window()->contentItem()),
          Picture(picture),
          player_(std::move(player)),
          patience_(1s, [this] { GiveUp(); }) {
        const QRectF place = picture->mapRectToScene(picture->boundingRect());
        setTransformOrigin(TopLeft);
        setPosition(place.topLeft());
        setScale(place.width() / picture->width());
        picture->setParent(this);
        picture->setParentItem(this);
    }

    static WaitingPicture* Find(const QQuickWindow& window, const Ref<Player>& player) {
        for (QQuickItem* item : window.contentItem()->childItems())
            if (auto* waiting = dynamic_cast<WaitingPicture*>(item); waiting && waiting->player_ == player)
                return waiting;
        return nullptr;
    }

    QQuickItem* const Picture;

private:
    void GiveUp() {
        std::exchange(player_, {})->SetPictureWanted(false);
        deleteLater();
    }

    Ref<Player> player_;
    Timer patience_;
};
} // namespace

VideoView::~VideoView() {
    if (player_)
        player_->SetPictureWanted(false);
}

void VideoView::SetPlayer(Player* player) {
    if (player == player_.Get())
        return;
    if (player_)
        LeavePicture();
    player_ = Ref(player);
    MakePicture();
    Q_EMIT playerChanged();
}

void VideoView::LeavePicture() {
    if (player_->Source() && pictureIsReady_ && isVisible() && !size().isEmpty())
        new WaitingPicture(std::exchange(picture_, nullptr), player_);
    else
        player_->SetPictureWanted(false);
}

// The picture waits until this view can show it.
void VideoView::TakeOverPicture() {
    WaitingPicture* waiting = WaitingPicture::Find(*window(), player_);
    if (!waiting) // it has not waited so long
        return MakePicture();
    if (!isVisible() || size().isEmpty())
        return;
    picture_ = waiting->Picture;
    picture_->setParent(this);
    picture_->setParentItem(this);
    picture_->setSize(size());
    pictureIsReady_ = true;
    delete waiting;
}

void VideoView::MakePicture() {
    delete std::exchange(picture_, nullptr);
    pictureIsReady_ = false;
    if (!player_ || !window())
        return;
    if (WaitingPicture::Find(*window(), player_))
        return TakeOverPicture();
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
    if (player_ && window() && !picture_)
        TakeOverPicture();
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
