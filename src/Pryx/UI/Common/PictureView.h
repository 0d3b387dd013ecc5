#pragma once
// PictureView: shows a picture of the service. One that is there already appears with its place, a later one
// fades in. Without one, `isMissing` says so, and something else takes its place:
//     PictureView { id: picture; width: 320; height: 180; source: item.picture; radius: Theme.radius }
//     Label { visible: picture.isMissing; text: item.title }
// Its opacity is its own: set that of an item around it.

#include "PictureStore.h"
#include "Platform/Ui/Control.h"

#include <QPropertyAnimation>

namespace Pryx::UI {

class PictureView : public Ui::Control {
    Q_OBJECT
    QML_ELEMENT
    PROPERTY(QUrl, Source, source)
    PROPERTY(QUrl, NoCacheSource, noCacheSource) // in its place: fetched, whatever is kept of it
    PROPERTY(double, Radius, radius, 0)
    PROPERTY(bool, IsWhole, isWhole, false)                        // it fits in; otherwise it fills the place
    PROPERTY(Qt::Alignment, Alignment, alignment, Qt::AlignCenter) // of one that fits in
    PROPERTY(bool, IsReady, isReady, false)
    PROPERTY(bool, IsMissing, isMissing, false) // there is none, or it cannot be had
    PROPERTY(QColor, Tint, tint)                // dark, and suits the picture
    PROPERTY(QSizeF, PaintedSize, paintedSize)
    PROPERTY(bool, IsExpected, isExpected, false) // a failure to fetch it is an alert

public:
    explicit PictureView(QQuickItem* parent = nullptr);

protected:
    // At the width that it has on the screen.
    virtual QUrl AddressFor(int /*physicalWidth*/) const { return Source(); }

    void OnPropertyChanged(const QString& name) override;
    void OnLoaded() override;
    void geometryChange(const QRectF& now, const QRectF& before) override;
    void updatePolish() override;
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData* data) override;

private:
    double PixelRatio() const;
    double DistanceFromSight() const;
    void Show();
    void AskAgain();
    void ShowNothing(bool isMissing);
    QRectF PaintedRect() const;
    QRectF SeenPart() const; // of the picture, in its pixels

    Ref<StoredPicture> picture_; // the one that is wanted
    Connection changed_;
    Ref<StoredPicture> shown_;
    QImage image_; // of the one shown, until the window has it
    bool isNew_ = false;
    QPropertyAnimation fade_;
};

} // namespace Pryx::UI
