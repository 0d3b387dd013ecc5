#include "AssetOf.h"

#include <QQuickItem>

namespace Pryx::UI {

Ref<Logic::ContentAsset> AssetOf(const QQuickItem& element) {
    return Ref(element.property(AssetOfControl).value<Logic::ContentAsset*>());
}

} // namespace Pryx::UI
