#pragma once
// ContentAssetContainerGroup: the rows of a page that stand under one heading.
//     const auto groups = ContentAssetContainerGroup::ByTitle(rows);

#include "ContentAssetContainer.h"

namespace Pryx::Logic {

class ContentAssetContainerGroup : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, Key, key) // the heading
    LIST(Pryx::Logic::ContentAssetContainer, Items, items)

public:
    // In the order in which their titles first appear. A row without a title stands alone.
    static List<Ref<ContentAssetContainerGroup>> ByTitle(const List<Ref<ContentAssetContainer>>& rows);
};

} // namespace Pryx::Logic
