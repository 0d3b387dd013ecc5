#pragma once
// ActivationErrorViewModel: what stands in the place of a page that cannot be shown.

#include "MessageViewModel.h"
#include "Pryx/Logic/Content/Presentation/Tiles.h"

namespace Pryx::Logic {

class ActivationErrorViewModel : public Pryx::Logic::MessageViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")

public:
    explicit ActivationErrorViewModel(
        const QString& message, TileContainerType containerType = TileContainerType::ActivationErrorMessage
    )
        : ErrorContainer(New<VirtualTileContainer>(containerType)) {
        SetMessage(message);
    }

    const Ref<VirtualTileContainer> ErrorContainer; // how reports see it
};

} // namespace Pryx::Logic
