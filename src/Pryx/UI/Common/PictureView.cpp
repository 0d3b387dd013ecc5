#include "PictureView.h"

#include "Platform/Ui/ScrollViewer.h"

#include <QQuickWindow>
#include <QSGImageNode>

namespace Pryx::UI {

PictureView::PictureView(QQuickItem* parent) : Control(parent), fade_(this, "opacity") {
    setFlag(ItemHasContents);
    constexpr int Milliseconds = 260;
    fade_.setDuration(Milliseconds);
    fade_.setStartValue(0.0);
    fade_.setEndValue(1.0);
}

void PictureView::OnPropertyChanged(const QString& name) {
    if (name == SourceProperty || name == RadiusProperty || name == IsWholeProperty)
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
    return still->mapRectToScene({0, 0, 1, 1}).width() * window()->effectiveDevicePixelRatio();
}

double PictureView::DistanceFromSight() const {
    if (!window() || !isVisible())
        return std::numeric_limits<double>::max();
    const QRectF place = mapRectToScene({0, 0, width(), height()});
    const QSizeF screen = window()->size();
    const double x = std::max({0.0, -place.right(), place.left() - screen.width()});
    const double y = std::max({0.0, -place.bottom(), place.top() - screen.height()});
    return x + y;
}

void PictureView::updatePolish() {
    if (!IsLoaded() || width() < 1 || height() < 1)
        return;
    const double ratio = PixelRatio();
    const QSize pixels(int(std::ceil(width() * ratio)), int(std::ceil(height() * ratio)));
    const PictureKey key{
        AddressFor(pixels.width()), pixels, IsWhole() ? 0 : qRound(Radius() * ratio), IsWhole()
    };
    if (picture_ && picture_->Key == key && !picture_->HasFailed())
        return;
    const bool isSameAtOtherSize = picture_ && picture_->Key.Url.path() == key.Url.path();
    changed_ = {};
    picture_ = {};
    if (key.Url.isEmpty()) {
        ShowNothing(true);
        return;
    }
    picture_ = PictureStore::Instance().Get(key);
    if (!picture_->Image().isNull()) {
        fade_.stop();
        setOpacity(1);
        Show();
        return;
    }
    picture_->Distance = [view = QPointer(this)] {
        return view ? view->DistanceFromSight() : std::numeric_limits<double>::max();
    };
    changed_ = picture_->Changed.Connect([this] {
        if (picture_->HasFailed()) {
            ShowNothing(true);
            return;
        }
        if (!IsReady() && isVisible())
            fade_.start();
        else if (!IsReady())
            setOpacity(1);
        Show();
    });
    if (!isSameAtOtherSize)
        ShowNothing(picture_->HasFailed());
}

void PictureView::Show() {
    image_ = picture_->Image();
    isNewImage_ = true;
    update();
    SetPaintedSize(PaintedRect().size());
    SetTint(picture_->Tint());
    SetIsMissing(false);
    SetIsReady(true);
}

void PictureView::ShowNothing(bool isMissing) {
    fade_.stop();
    image_ = {};
    isNewImage_ = true;
    update();
    SetIsReady(false);
    SetIsMissing(isMissing);
}

QRectF PictureView::PaintedRect() const {
    const QRectF place(0, 0, width(), height());
    if (!IsWhole() || image_.isNull())
        return place;
    const QSizeF size = QSizeF(image_.size()).scaled(place.size(), Qt::KeepAspectRatio);
    const QSizeF room = place.size() - size;
    const double x = Alignment() & Qt::AlignLeft ? 0 : Alignment() & Qt::AlignRight ? 1 : 0.5;
    const double y = Alignment() & Qt::AlignTop ? 0 : Alignment() & Qt::AlignBottom ? 1 : 0.5;
    return {{room.width() * x, room.height() * y}, size};
}

// While a window is resized, a picture that is still to be cut anew loses its edges, not its shape.
QRectF PictureView::SeenPart() const {
    const QRectF all(QPointF(), image_.size());
    const QSizeF size = QSizeF(width(), height()).scaled(all.size(), Qt::KeepAspectRatio);
    const QSizeF rest = all.size() - size;
    constexpr int Rounding = 2; // it was cut in whole pixels
    if (IsWhole() || std::max(rest.width(), rest.height()) <= Rounding)
        return all;
    return {{rest.width() / 2, rest.height() / 2}, size};
}

QSGNode* PictureView::updatePaintNode(QSGNode* old, UpdatePaintNodeData* /*data*/) {
    auto* node = static_cast<QSGImageNode*>(old);
    if (image_.isNull()) {
        delete node;
        return nullptr;
    }
    if (!node) {
        node = window()->createImageNode();
        node->setOwnsTexture(true);
        node->setFiltering(QSGTexture::Linear);
        isNewImage_ = true;
    }
    if (std::exchange(isNewImage_, false))
        node->setTexture(window()->createTextureFromImage(image_, QQuickWindow::TextureHasAlphaChannel));
    node->setRect(PaintedRect());
    node->setSourceRect(SeenPart());
    return node;
}

} // namespace Pryx::UI

#include "moc_PictureView.cpp"
