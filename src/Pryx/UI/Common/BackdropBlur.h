#pragma once
// BackdropBlur: shows another item blurred and tinted. It is computed by the processor from a small copy, so
// it needs no GPU, and its amount can be animated. The copy is taken when it becomes visible, and on
// refresh().
//     BackdropBlur { anchors.fill: artwork; source: artwork; blurAmount: scroller.contentY / 10 }

#include "Platform/Ui/Control.h"

#include <QColor>
#include <QImage>

namespace Pryx::UI {

class BackdropBlur : public Ui::Control {
    Q_OBJECT
    QML_ELEMENT
    PROPERTY(QQuickItem*, Source, source, nullptr)
    PROPERTY(double, BlurAmount, blurAmount, 0)       // the standard deviation, in pixels
    PROPERTY(QColor, TintColor, tintColor, Qt::black) // lightens the picture
    PROPERTY(bool, IsReady, isReady, false)           // it shows the item as it was at the last refresh

public:
    explicit BackdropBlur(QQuickItem* parent = nullptr);

    Q_INVOKABLE void refresh();

protected:
    void OnPropertyChanged(const QString& name) override;
    void OnLoaded() override { refresh(); }
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData* data) override;

private:
    QImage copy_;
    int refreshes_ = 0;
};

QImage Blurred(QImage image, double deviation, const QColor& tint);

} // namespace Pryx::UI
