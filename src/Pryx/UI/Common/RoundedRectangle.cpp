/*
 * Paints a rounded rectangle through the painter of Qt Quick's software renderer; with any other
 * backend the item has no contents of its own. A change of colour, radius, border or size requests
 * an update, updatePaintNode copies the values into a render node, and render draws from those
 * copies in whole device pixels.
 */
#include "RoundedRectangle.h"

#include <QPainter>
#include <QQuickWindow>
#include <QSGRenderNode>

namespace Pryx::UI {

namespace {
class RoundedRectangleNode : public QSGRenderNode {
public:
    explicit RoundedRectangleNode(QQuickWindow* window) : window_(window) {}

    QRectF Place;
    QColor Color;
    double Radius = 0;
    double BorderWidth = 0;
    QColor BorderColor;

    QRectF rect() const override { return Place; }
    RenderingFlags flags() const override { return BoundedRectRendering; }
    void render(const RenderState* state) override;

private:
    QQuickWindow* window_;
};

// Edges lie on whole pixels of the screen, so that they are sharp whatever the scale.
void RoundedRectangleNode::render(const RenderState* state) {
    if (state->clipRegion() && state->clipRegion()->isEmpty()) // scrolled out of its list
        return;
    const QSGRendererInterface* renderer = window_->rendererInterface();
    // The software backend is the one that has a painter to give; IsPainted keeps the item without
    // a node elsewhere.
    auto* painter =
        static_cast<QPainter*>(renderer->getResource(window_, QSGRendererInterface::PainterResource));
    const QTransform layout = matrix()->toTransform();
    const double pixels = painter->device()->devicePixelRatioF();
    // The length of the matrix's first row is the scale even when the item is turned. At 1.5, a
    // border of 1 is rounded to 2 pixels; a thinner one never falls below 1.
    const double scale = std::hypot(layout.m11(), layout.m12()) * pixels;
    const QRectF exact = layout.mapRect(Place);
    const QPointF topLeft(std::round(exact.left() * pixels), std::round(exact.top() * pixels));
    const QPointF bottomRight(std::round(exact.right() * pixels), std::round(exact.bottom() * pixels));
    const double border = BorderWidth > 0 ? std::max(1.0, std::round(BorderWidth * scale)) : 0;
    // A pen is centred on its path, so the path moves in by half the border: 100 pixels with a
    // border of 2 leave a path of 98, and the outer edges stay in place.
    const QRectF place =
        QRectF(topLeft, bottomRight).adjusted(border / 2, border / 2, -border / 2, -border / 2);
    // Less half the border, so that the outer curve keeps the wanted radius. Half of the shorter
    // side is the limit, which gives a pill.
    const double radius = std::min({Radius * scale - border / 2, place.width() / 2, place.height() / 2});

    // The painter reads a clip region in the coordinates in force when it is set, so this precedes
    // the new transform.
    if (state->clipRegion())
        painter->setClipRegion(*state->clipRegion());
    // Cancels the device's pixel ratio: from here on one unit is one physical pixel.
    painter->setTransform(QTransform::fromScale(1 / pixels, 1 / pixels));
    painter->setOpacity(inheritedOpacity());
    painter->setRenderHint(QPainter::Antialiasing);
    painter->setPen(border > 0 ? QPen(BorderColor, border) : QPen(Qt::NoPen));
    painter->setBrush(Color);
    painter->drawRoundedRect(place, std::max(0.0, radius), std::max(0.0, radius));
}
} // namespace

RoundedRectangle::RoundedRectangle(QQuickItem* parent) : QQuickItem(parent) {
    setFlag(ItemHasContents, IsPainted());
    connect(this, &RoundedRectangle::changed, this, &QQuickItem::update);
    connect(&border_, &RoundedRectangleBorder::changed, this, &QQuickItem::update);
}

bool RoundedRectangle::IsPainted() {
    return QQuickWindow::sceneGraphBackend() == "software";
}

void RoundedRectangle::geometryChange(const QRectF& now, const QRectF& before) {
    QQuickItem::geometryChange(now, before);
    if (now.size() != before.size())
        update();
}

QSGNode* RoundedRectangle::updatePaintNode(QSGNode* old, UpdatePaintNodeData* /*data*/) {
    if (width() <= 0 || height() <= 0 || (color_.alpha() == 0 && border_.Width <= 0)) {
        // A node that is not returned has to be deleted here.
        delete old;
        return nullptr;
    }
    auto* node = static_cast<RoundedRectangleNode*>(old);
    if (!node)
        node = new RoundedRectangleNode(window());
    node->Place = boundingRect();
    node->Color = color_;
    node->Radius = radius_;
    node->BorderWidth = border_.Width;
    node->BorderColor = border_.Color;
    // Assigning the fields tells the renderer nothing; without this mark the old look could stay.
    node->markDirty(QSGNode::DirtyMaterial);
    return node;
}

} // namespace Pryx::UI

#include "moc_RoundedRectangle.cpp"
