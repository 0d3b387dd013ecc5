#pragma once
// Effects that the processor paints from a small copy of another item, so that they need no GPU. The copy is
// taken when the effect becomes visible, when a size changes, and on refresh().

#include "Platform/Ui/Control.h"

#include <QColor>
#include <QImage>

namespace Pryx::UI {

class PaintedCopy : public Ui::Control {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QQuickItem*, Source, source, nullptr)

public:
    explicit PaintedCopy(QQuickItem* parent = nullptr);

    Q_INVOKABLE void refresh() { polish(); }

protected:
    static constexpr int Shrinking = 4;

    virtual QImage Paint(const QImage& copy) const = 0;
    virtual QRectF PaintedRect() const { return boundingRect(); }

    void OnPropertyChanged(const QString& name) override;
    void updatePolish() override;
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData* data) override;

private:
    QImage painted_;
};

// The part of a background that lies behind it, opaque at one edge and clear at the other: what scrolls
// between the two seems to fade.
//     BackgroundOpacityMask { width: parent.width; height: 32; source: background; edge: Qt.TopEdge }
class BackgroundOpacityMask : public Pryx::UI::PaintedCopy {
    Q_OBJECT
    QML_ELEMENT
    PROPERTY(Qt::Edge, Edge, edge, Qt::TopEdge)
    PROPERTY(QObject*, MaskGradient, maskGradient, nullptr) // a Gradient from that edge on; null: an even one

public:
    using PaintedCopy::PaintedCopy;

protected:
    QImage Paint(const QImage& copy) const override;
};

// A soft shadow in the shape of a text or a picture. What is a rectangle takes the cheaper Shadow.
//     ContentShadow { anchors.fill: logo; source: logo; visible: logo.isReady }
class ContentShadow : public Pryx::UI::PaintedCopy {
    Q_OBJECT
    QML_ELEMENT
    PROPERTY(QColor, Color, color, Qt::black)
    PROPERTY(double, BlurRadius, blurRadius, 9)
    PROPERTY(double, OffsetX, offsetX, 0)
    PROPERTY(double, OffsetY, offsetY, 0)

public:
    using PaintedCopy::PaintedCopy;

protected:
    QImage Paint(const QImage& copy) const override;
    QRectF PaintedRect() const override;

private:
    int Margin() const { return int(std::ceil(2 * BlurRadius() / Shrinking)); } // in pixels of the copy
};

} // namespace Pryx::UI
