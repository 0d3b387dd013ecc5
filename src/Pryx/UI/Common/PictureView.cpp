/*
 * Chooses, requests and draws one picture for the place and scale a view has on screen. Changes of
 * source, shape or size lead to updatePolish, which builds a key and asks the store; the picture
 * is shown at once if it is there, otherwise when its Changed event fires. The wanted picture and
 * the shown one are held apart, so an old size can stay on screen until the new one comes.
 * updatePaintNode turns the image into a texture, and when there is none to be had, it sends the
 * view back to asking.
 */
#include "PictureView.h"

#include "Platform/Ui/ScrollViewer.h"

#include <QQuickWindow>
#include <QSGImageNode>

namespace Pryx::UI {

namespace {
struct PictureNode : QSGNode {
    explicit PictureNode(QSGImageNode* image) : Image(image) {
        image->setFiltering(QSGTexture::Linear);
        appendChildNode(image);
    }

    QSGImageNode* const Image;
    // The image node does not own its texture, so it is held here for as long as the node draws
    // it.
    std::shared_ptr<QSGTexture> Texture;
};
} // namespace

PictureView::PictureView(QQuickItem* parent) : Control(parent), fade_(this, "opacity") {
    setFlag(ItemHasContents);
    constexpr int Milliseconds = 260;
    fade_.setDuration(Milliseconds);
    fade_.setStartValue(0.0);
    fade_.setEndValue(1.0);
}

void PictureView::OnPropertyChanged(const QString& name) {
    // Polishing gathers several changes into one request before the next frame. Alignment is no
    // part of the key, so a redraw is enough for it.
    if (name == SourceProperty || name == NoCacheSourceProperty || name == RadiusProperty ||
        name == IsWholeProperty)
        polish();
    else if (name == AlignmentProperty)
        update();
}

void PictureView::OnLoaded() {
    // The layout is scaled with the window.
    connect(window(), &QWindow::widthChanged, this, &QQuickItem::polish, Qt::UniqueConnection);
    polish();
}

void PictureView::geometryChange(const QRectF& now, const QRectF& before) {
    Control::geometryChange(now, before);
    if (now.size() == before.size())
        return;
    polish();
    update();
}

// Physical pixels for each one of the layout. Tiles grow with focus, lists do not.
double PictureView::PixelRatio() const {
    const Ui::ScrollViewer* viewer = Ui::ScrollViewer::Around(this);
    const QQuickItem* still = viewer ? viewer->Flickable() : this;
    // A layout scaled by 1.5 on a screen with ratio 2 gives 3: a view 320 wide asks for 960
    // pixels.
    return still->mapRectToScene({0, 0, 1, 1}).width() * window()->effectiveDevicePixelRatio();
}

double PictureView::DistanceFromSight() const {
    if (!window() || !isVisible())
        return std::numeric_limits<double>::max();
    const QRectF place = mapRectToScene({0, 0, width(), height()});
    const QSizeF screen = window()->size();
    // Zero while the ranges overlap, otherwise the gap: a left edge at 2000 in a window 1920 wide
    // is 80 away.
    const double x = std::max({0.0, -place.right(), place.left() - screen.width()});
    const double y = std::max({0.0, -place.bottom(), place.top() - screen.height()});
    return x + y;
}

void PictureView::updatePolish() {
    if (!IsLoaded() || width() < 1 || height() < 1)
        return;
    const double ratio = PixelRatio();
    const QSize pixels(int(std::ceil(width() * ratio)), int(std::ceil(height() * ratio)));
    const bool isAnew = !NoCacheSource().isEmpty();
    const PictureKey key{
        .Url = isAnew ? NoCacheSource() : AddressFor(pixels.width()),
        .Size = pixels,
        .Radius = IsWhole() ? 0 : qRound(Radius() * ratio),
        .IsWhole = IsWhole(),
        .IsAnew = isAnew,
    };
    // A failed picture passes this check even with the same key, so the next polish asks for it
    // again.
    if (picture_ && picture_->Key == key && !picture_->Failure())
        return;
    // The path leaves out the query, so addresses that differ only there count as one picture, and
    // the old cut stays up meanwhile.
    const bool isSameAtOtherSize = picture_ && picture_->Key.Url.path() == key.Url.path();
    changed_ = {};
    picture_ = {};
    if (key.Url.isEmpty()) {
        ShowNothing(true);
        return;
    }
    picture_ = PictureStore::Instance().Get(key, window());
    if (picture_->IsThere()) {
        fade_.stop();
        setOpacity(1);
        Show();
        return;
    }
    // Others may hold the stored picture after this view is gone, hence the guarded pointer.
    picture_->Distance = [view = QPointer(this)] {
        return view ? view->DistanceFromSight() : std::numeric_limits<double>::max();
    };
    changed_ = picture_->Changed.Connect([this] {
        if (const Caught& failure = picture_->Failure()) {
            // Must be read before ShowNothing sets it, or no failure would ever be told.
            const bool isTold = IsMissing(); // however often it is asked for
            if (IsExpected() && !isTold && !failure.As<PictureUnreadable>())
                Alert("GetImageSourceAsync", failure);
            ShowNothing(true);
            return;
        }
        // Only a view that showed nothing fades in; a new cut of the picture on screen replaces it
        // without a flicker.
        if (!IsReady() && isVisible())
            fade_.start();
        else if (!IsReady())
            setOpacity(1);
        Show();
    });
    if (!isSameAtOtherSize)
        ShowNothing(bool(picture_->Failure()));
}

void PictureView::Show() {
    // Comes first, because PaintedRect reads the shown picture to work out the painted size.
    shown_ = picture_;
    image_ = picture_->Image();
    isNew_ = true;
    update();
    SetPaintedSize(PaintedRect().size());
    SetTint(picture_->Tint());
    SetIsMissing(false);
    SetIsReady(true);
}

void PictureView::AskAgain() {
    // With the picture still held, updatePolish would find the same key and return without asking.
    changed_ = {};
    picture_ = {};
    polish();
}

void PictureView::ShowNothing(bool isMissing) {
    fade_.stop();
    shown_ = {};
    image_ = {};
    update();
    SetIsReady(false);
    SetIsMissing(isMissing);
}

QRectF PictureView::PaintedRect() const {
    const QRectF place(0, 0, width(), height());
    if (!IsWhole() || !shown_)
        return place;
    // A 400 x 200 picture in a place of 320 x 180 becomes 320 x 160; the 20 left over put it at y
    // = 10 when centred.
    const QSizeF size = QSizeF(shown_->Size()).scaled(place.size(), Qt::KeepAspectRatio);
    const QSizeF room = place.size() - size;
    const double x = Alignment() & Qt::AlignLeft ? 0 : Alignment() & Qt::AlignRight ? 1 : 0.5;
    const double y = Alignment() & Qt::AlignTop ? 0 : Alignment() & Qt::AlignBottom ? 1 : 0.5;
    return {{room.width() * x, room.height() * y}, size};
}

// While a window is resized, a picture that is still to be cut anew loses its edges, not its shape.
QRectF PictureView::SeenPart() const {
    const QRectF all(QPointF(), shown_->Size());
    // The shape of the place, as large as fits into the picture: for 640 x 360 pixels in a place
    // of 400 x 180 that is 640 x 288, so 36 rows go at the top and at the bottom.
    const QSizeF size = QSizeF(width(), height()).scaled(all.size(), Qt::KeepAspectRatio);
    const QSizeF rest = all.size() - size;
    constexpr int Rounding = 2; // it was cut in whole pixels
    if (IsWhole() || std::max(rest.width(), rest.height()) <= Rounding)
        return all;
    return {{rest.width() / 2, rest.height() / 2}, size};
}

QSGNode* PictureView::updatePaintNode(QSGNode* old, UpdatePaintNodeData* /*data*/) {
    // Owns the old node, so that each return of null also deletes it, as Qt Quick expects.
    std::unique_ptr<PictureNode> node(static_cast<PictureNode*>(old));
    if (!shown_)
        return nullptr;
    if (!node || isNew_) {
        auto texture = shown_->TextureIn(window(), std::exchange(image_, {}));
        isNew_ = false;
        if (!texture) { // the window has lost all that it had, or has just thrown this one away
            // Queued, because this may run on the render thread while the view belongs to the main
            // one.
            QMetaObject::invokeMethod(this, &PictureView::AskAgain, Qt::QueuedConnection);
            return nullptr;
        }
        if (!node)
            node = std::make_unique<PictureNode>(window()->createImageNode());
        // The new texture is set before the old one is let go, so the node never points at a freed
        // one.
        node->Image->setTexture(texture.get());
        node->Texture = std::move(texture);
    }
    node->Image->setRect(PaintedRect());
    node->Image->setSourceRect(SeenPart());
    return node.release();
}

} // namespace Pryx::UI

#include "moc_PictureView.cpp"
