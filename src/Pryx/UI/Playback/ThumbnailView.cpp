/*
 * Draws the slider's current thumbnail with round corners. A changed slider, radius or thumbnail
 * leads to Show, which takes the image and requests a repaint; updatePaintNode then uploads a
 * rounded copy.
 */
#include "ThumbnailView.h"

#include <QPainter>
#include <QQuickWindow>
#include <QSGImageNode>

namespace Pryx::UI {

ThumbnailView::ThumbnailView(QQuickItem* parent) : Control(parent) {
    setFlag(ItemHasContents);
}

void ThumbnailView::OnPropertyChanged(const QString& name) {
    if (name == SliderProperty) {
        // Stops listening to the former slider, even when there is no new one.
        changed_ = {};
        if (Slider())
            changed_ = Slider()->PropertyChanged.Connect([this](const Ui::PropertyChange& change) {
                if (change.Name == "Thumbnail")
                    Show();
            });
    }
    // Show sets HasImage itself, so reacting to that property would call it again from within.
    if (name != HasImageProperty)
        Show();
}

void ThumbnailView::Show() {
    image_ = Slider() ? Slider()->Thumbnail() : QImage();
    SetHasImage(!image_.isNull());
    isNewImage_ = true;
    update();
}

QImage ThumbnailView::Rounded() const {
    QImage rounded(image_.size(), QImage::Format_ARGB32_Premultiplied);
    rounded.fill(Qt::transparent);
    // A radius of 8 on an item 160 wide becomes 16 in a picture 320 wide, and looks like 8 once
    // scaled down. The lower limit of 1 avoids dividing by a width of zero.
    const double radius = Radius() * rounded.width() / std::max(1.0, width()); // in the picture's own pixels
    QPainter painter(&rounded);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(image_);
    painter.drawRoundedRect(rounded.rect(), radius, radius);
    return rounded;
}

QSGNode* ThumbnailView::updatePaintNode(QSGNode* node, UpdatePaintNodeData* /*data*/) {
    if (!HasImage()) {
        delete node;
        return nullptr;
    }
    auto* picture = static_cast<QSGImageNode*>(node);
    if (!picture) {
        picture = window()->createImageNode();
        picture->setOwnsTexture(true);
        picture->setFiltering(QSGTexture::Linear);
        // A fresh node has no texture, so one is made even if the image itself hasn't changed.
        isNewImage_ = true;
    }
    if (std::exchange(isNewImage_, false))
        picture->setTexture(window()->createTextureFromImage(Rounded()));
    picture->setRect(boundingRect());
    return picture;
}

} // namespace Pryx::UI

#include "moc_ThumbnailView.cpp"
