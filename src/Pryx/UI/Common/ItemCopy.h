#pragma once
// TakeCopy: hands over a small picture of an item once it has been drawn, unless the receiver has ended.
//     TakeCopy(*Source(), Shrinking, this, [this](const QImage& copy) { … });

#include <functional>
#include <QImage>
#include <QQuickItem>

namespace Pryx::UI {

void TakeCopy(
    QQuickItem& item, int shrinking, QObject* receiver, std::function<void(const QImage& copy)> take
);

} // namespace Pryx::UI
