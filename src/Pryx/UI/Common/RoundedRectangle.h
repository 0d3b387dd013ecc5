#pragma once
// RoundedRectangle: a rectangle with round corners. That of Qt Quick has rough corners, with specks in
// translucent colours, where the processor draws a scaled layout; this one is smooth at every size.
//     RoundedRectangle { anchors.fill: parent; radius: Theme.radius; color: Theme.raised; border { width: 2; color: Theme.line } }

#include <QColor>
#include <QQuickItem>

namespace Pryx::UI {

class RoundedRectangleBorder : public QObject {
    Q_OBJECT
    QML_ANONYMOUS
    Q_PROPERTY(double width MEMBER Width NOTIFY changed FINAL)
    Q_PROPERTY(QColor color MEMBER Color NOTIFY changed FINAL)

public:
    double Width = 0;
    QColor Color;

    Q_SIGNAL void changed();
};

class RoundedRectangle : public QQuickItem {
    Q_OBJECT
    QML_NAMED_ELEMENT(RoundedRectangleCode)
    Q_PROPERTY(QColor color MEMBER color_ NOTIFY changed FINAL)
    Q_PROPERTY(double radius MEMBER radius_ NOTIFY changed FINAL)
    Q_PROPERTY(Pryx::UI::RoundedRectangleBorder* border READ Border CONSTANT FINAL)
    Q_PROPERTY(bool isPainted READ IsPainted CONSTANT FINAL) // by the processor

public:
    explicit RoundedRectangle(QQuickItem* parent = nullptr);

    RoundedRectangleBorder* Border() { return &border_; }
    static bool IsPainted();

    Q_SIGNAL void changed();

protected:
    void geometryChange(const QRectF& now, const QRectF& before) override;
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData* data) override;

private:
    QColor color_ = Qt::white;
    double radius_ = 0;
    RoundedRectangleBorder border_;
};

} // namespace Pryx::UI
