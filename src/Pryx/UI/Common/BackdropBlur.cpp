/*
 * Shows a blurred, tinted picture of `Source` without asking the GPU to blur. `refresh` has
 * TakeCopy draw the source at an eighth of its size; the callback stores that in `copy_` and asks
 * for a repaint, and `updatePaintNode` blurs the copy and stretches it over the item. A change of
 * amount or tint repaints from the same copy, so animating either never draws the source again.
 */
#include "BackdropBlur.h"

#include "ItemCopy.h"

#include <QPainter>
#include <QQuickWindow>
#include <QSGImageNode>

namespace Pryx::UI {

namespace {
constexpr int Shrinking = 8;

// The mean of the neighbours in each line. The result is turned, so that a second pass does the columns.
QImage BlurLinesAndTurn(const QImage& image, int radius) {
    // Line y of the image becomes column y here, so width and height change places. The code
    // counts on four bytes per pixel.
    QImage turned(image.height(), image.width(), image.format());
    const int last = image.width() - 1;
    for (int y = 0; y < image.height(); ++y)
        for (int channel = 0; channel < 4; ++channel) {
            // Beyond either end the edge pixel repeats, so the borders do not darken.
            const auto at = [line = image.constScanLine(y) + channel, last](int x) {
                return line[4 * std::clamp(x, 0, last)];
            };
            uchar* column = turned.bits() + 4 * y + channel;
            int sum = 0;
            for (int x = -radius; x <= radius; ++x)
                sum += at(x);
            for (int x = 0; x <= last; ++x) {
                column[x * turned.bytesPerLine()] = uchar(sum / (2 * radius + 1));
                // The window slides by one: a pixel enters on the right and one leaves on the
                // left, so the cost does not grow with the radius.
                sum += at(x + radius + 1) - at(x - radius);
            }
        }
    return turned;
}
} // namespace

// Three box filters come close to a Gaussian one.
QImage Blurred(QImage image, double deviation, const QColor& tint) {
    image.convertTo(QImage::Format_ARGB32_Premultiplied);
    // Six passes make three boxes in each direction, and their even number turns the picture
    // upright again. Three boxes of radius r have a variance of r(r + 1) together, so r comes
    // close to the deviation: 3 gives about 3.5.
    for (int pass = 0, radius = qRound(deviation); radius > 0 && pass < 6; ++pass)
        image = BlurLinesAndTurn(image, radius);
    // The sum is image + image × tint + tint, cut off at white: 0.5 with a tint of 0.2 gives 0.5 +
    // 0.1 + 0.2 = 0.8. Black changes nothing.
    QImage product = image;
    QPainter multiplying(&product);
    multiplying.setCompositionMode(QPainter::CompositionMode_Multiply);
    multiplying.fillRect(image.rect(), tint);
    multiplying.end();
    QPainter adding(&image);
    adding.setCompositionMode(QPainter::CompositionMode_Plus);
    adding.drawImage(0, 0, product);
    adding.fillRect(image.rect(), tint);
    adding.end();
    return image;
}

BackdropBlur::BackdropBlur(QQuickItem* parent) : Control(parent) {
    setFlag(ItemHasContents);
    connect(this, &QQuickItem::visibleChanged, this, &BackdropBlur::refresh);
}

void BackdropBlur::refresh() {
    if (!IsLoaded() || !isVisible() || !Source() || Source()->size().isEmpty() || !window()->isVisible())
        return;
    SetIsReady(false);
    // With two refreshes under way, the earlier copy is shown but leaves IsReady false, as its
    // number is no longer the latest.
    TakeCopy(*Source(), Shrinking, this, [this, number = ++refreshes_](const QImage& copy) {
        copy_ = copy;
        update();
        SetIsReady(number == refreshes_);
    });
}

void BackdropBlur::OnPropertyChanged(const QString& name) {
    if (name == SourceProperty)
        refresh();
    setOpacity(std::clamp(BlurAmount() / Shrinking, 0.0, 1.0)); // less than the copy has by being small
    update();
}

QSGNode* BackdropBlur::updatePaintNode(QSGNode* old, UpdatePaintNodeData* /*data*/) {
    delete old;
    if (copy_.isNull() || BlurAmount() <= 0)
        return nullptr;
    QSGImageNode* node = window()->createImageNode();
    // The copy is smaller, so the deviation shrinks with it: an amount of 40 becomes 5 here.
    node->setTexture(window()->createTextureFromImage(Blurred(copy_, BlurAmount() / Shrinking, TintColor())));
    // The node is made anew at each repaint, so deleting the old one must free its texture too.
    node->setOwnsTexture(true);
    node->setFiltering(QSGTexture::Linear);
    node->setRect(boundingRect());
    return node;
}

} // namespace Pryx::UI

#include "moc_BackdropBlur.cpp"
