#pragma once
// ConnectedAnimations: something on a page that is left seems to move to its place on the next one.
//     ConnectedAnimations.prepare("film", player)           // before the navigation
//     ConnectedAnimations.tryStart("film", smallPlayer)     // on the next page, when it is ready

#include "ViewModel.h"

#include <QQuickItem>

namespace Ui {

class ConnectedAnimations : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    Q_INVOKABLE void prepare(const QString& key, QQuickItem* source);
    // False when nothing was prepared, or too long ago. The coordinated items fade in meanwhile.
    Q_INVOKABLE bool tryStart(
        const QString& key, QQuickItem* destination, const QVariantList& coordinated = {}
    );

private:
    struct Origin {
        QRectF Place; // in the scene
        DateTime Left;
    };
    QHash<QString, Origin> prepared_;
};

} // namespace Ui
