#pragma once
// ThumbnailView: shows the picture that a timeline has for the place under the thumb, with round corners. The
// old one stays until the new one is there.

#include "Platform/Ui/Control.h"
#include "Pryx/Media/Controls/TimelineSlider.h"

namespace Pryx::UI {

class ThumbnailView : public Ui::Control {
    Q_OBJECT
    QML_ELEMENT
    PROPERTY(Pryx::Media::TimelineSlider*, Slider, slider, nullptr)
    PROPERTY(double, Radius, radius, 0)
    PROPERTY(bool, HasImage, hasImage, false)

public:
    explicit ThumbnailView(QQuickItem* parent = nullptr);

protected:
    void OnPropertyChanged(const QString& name) override;
    QSGNode* updatePaintNode(QSGNode* node, UpdatePaintNodeData* data) override;

private:
    void Show();
    QImage Rounded() const;

    QImage image_;
    Connection changed_;
    bool isNewImage_ = false;
};

} // namespace Pryx::UI
