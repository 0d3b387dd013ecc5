#include "ConnectedAnimations.h"

#include "Element.h"

#include <QMatrix4x4>
#include <QPropertyAnimation>

namespace Ui {

namespace {
constexpr TimeSpan Lifetime = 3s;
constexpr int Milliseconds = 450;

// Draws an item in another place, while its geometry stands still.
class Displacement : public QQuickTransform {
public:
    explicit Displacement(QQuickItem* item) : QQuickTransform(item), size_(item->size()) {
        appendToItem(item);
    }

    void MoveTo(const QRectF& place) {
        place_ = place;
        update();
    }
    void applyTo(QMatrix4x4* matrix) const override {
        matrix->translate(float(place_.x()), float(place_.y()));
        matrix->scale(float(place_.width() / size_.width()), float(place_.height() / size_.height()));
    }

private:
    const QSizeF size_;
    QRectF place_;
};
} // namespace

void ConnectedAnimations::prepare(const QString& key, QQuickItem* source) {
    if (source)
        prepared_[key] = {SceneRect(source), Clock::Now()};
}

bool ConnectedAnimations::tryStart(
    const QString& key, QQuickItem* destination, const QVariantList& coordinated
) {
    const Origin origin = prepared_.take(key);
    if (origin.Place.isEmpty() || !Clock::IsWithin(Lifetime, origin.Left) || !destination ||
        destination->size().isEmpty())
        return false;
    const QRectF from = destination->mapRectFromScene(origin.Place);
    auto* displacement = new Displacement(destination);
    displacement->MoveTo(from);
    auto* motion = new QVariantAnimation(displacement);
    motion->setStartValue(from);
    motion->setEndValue(destination->boundingRect());
    motion->setDuration(Milliseconds);
    motion->setEasingCurve(QEasingCurve::OutCubic);
    connect(motion, &QVariantAnimation::valueChanged, displacement, [displacement](const QVariant& place) {
        displacement->MoveTo(place.toRectF());
    });
    connect(motion, &QVariantAnimation::finished, displacement, &QObject::deleteLater);
    motion->start();
    for (const QVariant& each : coordinated) {
        auto* fade = new QPropertyAnimation(each.value<QObject*>(), "opacity", each.value<QObject*>());
        fade->setStartValue(0.0);
        fade->setEndValue(1.0);
        fade->setDuration(Milliseconds);
        fade->start(QAbstractAnimation::DeleteWhenStopped);
    }
    return true;
}

} // namespace Ui

#include "moc_ConnectedAnimations.cpp"
