/*
 * Enlarges the video view past the edges of its parent so that black bars stored in the frame fall
 * outside. A change of property, geometry, player or video size ends in Scale, which asks
 * ScaleVideo for a size and centres the view.
 */
#include "ScaleVideoBehavior.h"

#include <cmath>

namespace Pryx::UI {

namespace {
// Rounding to two decimals lets nearly equal shapes compare as equal: 1920x1080 gives exactly
// 1.78. Without a height the ratio is 0.
double RatioOf(QSizeF size) {
    return size.height() > 0 ? std::round(100 * size.width() / size.height()) / 100 : 0;
}

QSizeF FitInto(QSizeF screen, double ratio) {
    return RatioOf(screen) > ratio ? QSizeF(ratio * screen.height(), screen.height())
                                   : QSizeF(screen.width(), screen.width() / ratio);
}
} // namespace

QSizeF ScaleVideo(QSizeF screen, double videoAspectRatio, double activeAspectRatio) {
    const double shape = RatioOf(screen);
    // Enlarging helps only where screen and picture both differ from the frame in the same
    // direction, both wider or both narrower.
    const bool isUseful = (shape > videoAspectRatio && activeAspectRatio > videoAspectRatio) ||
        (shape < videoAspectRatio && activeAspectRatio < videoAspectRatio);
    if (!isUseful || activeAspectRatio <= 0 || videoAspectRatio <= 0)
        return screen; // the view fits the frame into it, to the pixel
    const QSizeF video = FitInto(screen, videoAspectRatio);
    const QSizeF active = FitInto(screen, activeAspectRatio);
    const QSizeF grown = active - video;
    // The side that gains more sets the factor. For 2560x1080, 1.78 and 2.39, video is 1922.4x1080
    // and active 2560x1071, so 2560 / 1922.4 gives 2560x1438.2.
    return video *
        (grown.width() > grown.height() ? active.width() / video.width() : active.height() / video.height());
}

void ScaleVideoBehavior::OnPropertyChanged(const QString& name) {
    if (name == ViewProperty && View()) {
        View()->setParentItem(this);
        if (const auto* view = qobject_cast<Streaming::VideoView*>(View()))
            connect(view, &Streaming::VideoView::playerChanged, this, &ScaleVideoBehavior::FollowPlayer);
        FollowPlayer();
    }
    Scale();
}

Streaming::Player* ScaleVideoBehavior::Player() const {
    const auto* view = qobject_cast<Streaming::VideoView*>(View());
    return view ? view->GetPlayer() : nullptr;
}

void ScaleVideoBehavior::FollowPlayer() {
    // Drops the former player's signal, so that only the current one triggers Scale.
    disconnect(videoSize_);
    if (const Streaming::Player* player = Player())
        videoSize_ = connect(player, &Streaming::Player::videoSizeChanged, this, &ScaleVideoBehavior::Scale);
    Scale();
}

void ScaleVideoBehavior::geometryChange(const QRectF& now, const QRectF& before) {
    Control::geometryChange(now, before);
    Scale();
}

void ScaleVideoBehavior::Scale() {
    if (!View())
        return;
    const Streaming::Player* player = Player();
    const bool isKnown = IsScaling() && player && !player->VideoSize().isEmpty();
    const QSizeF scaled =
        isKnown ? ScaleVideo(size(), RatioOf(player->VideoSize()), ActiveAspectRatio()) : size();
    View()->setSize(scaled);
    // An oversized view gets a negative offset: 1438.2 in a height of 1080 starts at -179.1.
    View()->setPosition({(width() - scaled.width()) / 2, (height() - scaled.height()) / 2});
}

} // namespace Pryx::UI

#include "moc_ScaleVideoBehavior.cpp"
