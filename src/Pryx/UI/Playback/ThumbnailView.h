#pragma once
// ThumbnailView: shows a picture that lies in memory, with round corners. The old one stays until the new one
// is there.

#include "Platform/Ui/Control.h"

#include <QImage>

namespace Pryx::UI {

class ThumbnailView : public Ui::Control {
    Q_OBJECT
    QML_ELEMENT
    PROPERTY(QImage, Image, image)
    PROPERTY(double, Radius, radius, 0)
    PROPERTY(bool, HasImage, hasImage, false)

public:
    explicit ThumbnailView(QQuickItem* parent = nullptr);

protected:
    void OnPropertyChanged(const QString& name) override;
    QSGNode* updatePaintNode(QSGNode* node, UpdatePaintNodeData* data) override;

private:
    QImage Rounded() const;

    bool isNewImage_ = false;
};

} // namespace Pryx::UI
