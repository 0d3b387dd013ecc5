#include "ItemCopy.h"

#include "Platform/Foundation/MainThread.h"

#include <QCoreApplication>
#include <QQuickItemGrabResult>

namespace Pryx::UI {

void TakeCopy(
    QQuickItem& item, int shrinking, QObject* receiver, std::function<void(const QImage& copy)> take
) {
    using Grab = QQuickItemGrabResult;
    const auto grab = item.grabToImage((item.size() / shrinking).toSize().expandedTo({1, 1}));
    if (!grab)
        return;
    QObject::connect(grab.get(), &Grab::ready, receiver, [take, own = grab.get()] { take(own->image()); });
    // The window's thread draws into the copy until that is ready, even when the receiver has ended before.
    const auto letGo = [grab] { Post([grab] {}); };
    QObject::connect(grab.get(), &Grab::ready, qApp, letGo, Qt::SingleShotConnection);
}

} // namespace Pryx::UI
