/*
 * Paints effects on the processor from a shrunken copy of another item. Changes of size,
 * visibility or properties ask for a polish, in which updatePolish() requests the copy; the
 * subclass's Paint() turns it into an image, and updatePaintNode() hands that to the scene graph
 * as a texture. BackgroundOpacityMask cuts out and fades what lies behind it, ContentShadow
 * colours and blurs a shape.
 */
#include "PaintedCopy.h"

#include "Pryx/UI/Common/BackdropBlur.h"
#include "Pryx/UI/Common/ItemCopy.h"

#include <QPainter>
#include <QQmlListReference>
#include <QQuickWindow>
#include <QSGImageNode>

namespace Pryx::UI {

namespace {
QImage ClearImage(QSize size) {
    // At least one pixel each way, because a painter cannot work on an empty image.
    QImage image(size.expandedTo({1, 1}), QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    return image;
}

// The line starts at the given edge, where the gradient has its stop 0, and ends at the opposite
// one.
QLineF AwayFrom(Qt::Edge edge, QSize size) {
    switch (edge) {
    case Qt::LeftEdge: return QLineF(0, 0, size.width(), 0);
    case Qt::RightEdge: return QLineF(size.width(), 0, 0, 0);
    case Qt::BottomEdge: return QLineF(0, size.height(), 0, 0);
    default: return QLineF(0, 0, 0, size.height());
    }
}

QGradientStops StopsOf(QObject* gradient) {
    // From opaque to clear; only the alpha counts in the mask, so black is as good as another
    // colour.
    if (!gradient)
        return {{0, Qt::black}, {1, Qt::transparent}};
    QGradientStops stops;
    const QQmlListReference list(gradient, "stops");
    for (qsizetype i = 0; i < list.count(); ++i)
        stops.append(
            {list.at(i)->property("position").toReal(), list.at(i)->property("color").value<QColor>()}
        );
    return stops;
}
} // namespace

PaintedCopy::PaintedCopy(QQuickItem* parent) : Control(parent) {
    setFlag(ItemHasContents);
    for (const auto signal :
         {&QQuickItem::visibleChanged, &QQuickItem::widthChanged, &QQuickItem::heightChanged})
        connect(this, signal, this, &QQuickItem::polish);
}

void PaintedCopy::OnPropertyChanged(const QString& name) {
    // Setting the same source again must not connect it twice.
    if (name == SourceProperty && Source())
        for (const auto signal : {&QQuickItem::widthChanged, &QQuickItem::heightChanged})
            connect(Source(), signal, this, &QQuickItem::polish, Qt::UniqueConnection);
    polish();
}

void PaintedCopy::updatePolish() {
    if (!IsLoaded() || !isVisible() || !window()->isVisible())
        return;
    if (!Source() || Source()->size().isEmpty() || size().isEmpty()) {
        // With nothing to copy, the former image goes as well.
        painted_ = {};
        update();
        return;
    }
    TakeCopy(*Source(), Shrinking, this, [this](const QImage& copy) {
        // The source may be gone by the time the copy is there.
        painted_ = Source() ? Paint(copy) : QImage();
        update();
    });
}

QSGNode* PaintedCopy::updatePaintNode(QSGNode* old, UpdatePaintNodeData* /*data*/) {
    delete old;
    if (painted_.isNull())
        return nullptr;
    QSGImageNode* node = window()->createImageNode();
    node->setTexture(window()->createTextureFromImage(painted_, QQuickWindow::TextureHasAlphaChannel));
    // The texture is then deleted together with its node.
    node->setOwnsTexture(true);
    node->setFiltering(QSGTexture::Linear);
    node->setRect(PaintedRect());
    return node;
}

QImage BackgroundOpacityMask::Paint(const QImage& copy) const {
    QImage image = ClearImage(size().toSize());
    // A source 400 wide with a copy of 100 gives 0.25, so a strip from 200 to 232 is found at 50
    // to 58 in the copy.
    const double scale = copy.width() / Source()->width();
    const QRectF behind =
        QTransform::fromScale(scale, scale).mapRect(mapRectToItem(Source(), boundingRect()));
    const QLineF way = AwayFrom(Edge(), image.size());
    QLinearGradient mask(way.p1(), way.p2());
    mask.setStops(StopsOf(MaskGradient()));
    QPainter painter(&image);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawImage(QRectF(image.rect()), copy, behind);
    // Keeps the picture's colours and multiplies its alpha by the mask's.
    painter.setCompositionMode(QPainter::CompositionMode_DestinationIn);
    painter.fillRect(image.rect(), mask);
    painter.end();
    return image;
}

// Works in pixels of the copy. A blur radius of 9 gives a margin of 5, so an item of 200 by 40
// becomes 50 by 10 within an image of 60 by 20.
QImage ContentShadow::Paint(const QImage& copy) const {
    const QRect inner(QPoint(Margin(), Margin()), (size() / Shrinking).toSize());
    QImage image = ClearImage(inner.size() + 2 * QSize(Margin(), Margin()));
    QPainter painter(&image);
    painter.drawImage(inner, copy);
    // Keeps the shape's alpha and replaces its colours.
    painter.setCompositionMode(QPainter::CompositionMode_SourceIn);
    painter.fillRect(image.rect(), Color());
    painter.end();
    return Blurred(image, BlurRadius() / Shrinking / 2, Qt::transparent);
}

QRectF ContentShadow::PaintedRect() const {
    // Back in the item's units: 5 pixels of margin become 20 on each side, which leaves room for
    // the blur.
    const double margin = Margin() * Shrinking;
    return boundingRect().adjusted(-margin, -margin, margin, margin).translated(OffsetX(), OffsetY());
}

} // namespace Pryx::UI

#include "moc_PaintedCopy.cpp"
