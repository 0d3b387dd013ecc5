#pragma once
// ActivationErrorViewModel: what stands in the place of a page that cannot be shown.

#include "Platform/Ui/Command.h"
#include "Pryx/Logic/Content/Tiles.h"

namespace Pryx::Logic {

class ActivationErrorViewModel : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, Message, message)
    PROPERTY(QString, Title, title) // most have none: the message is the heading then
    PROPERTY(QUrl, ImageUri, imageUri)
    PROPERTY(QString, PrimaryButtonContent, primaryButtonContent) // without a text there is no button
    PROPERTY(QString, SecondaryButtonContent, secondaryButtonContent)
    OBJECT(Ui::Command, PrimaryButtonCommand, primaryButtonCommand)
    OBJECT(Ui::Command, SecondaryButtonCommand, secondaryButtonCommand)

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
