#pragma once
// MessageViewModel: what is said to the user, with one or two buttons. It is shown in a modal, or in the
// place of a page: see ActivationErrorViewModel.

#include "Platform/Ui/Command.h"

#include <QUrl>

namespace Pryx::Logic {

namespace MessageButtonState {
Q_NAMESPACE
QML_ELEMENT
enum Width { Normal, Short, Long };
Q_ENUM_NS(Width)
} // namespace MessageButtonState

// Which button has the focus first, so that Return presses it.
namespace ContentDialogButton {
Q_NAMESPACE
QML_ELEMENT
enum Button { None, Primary, Secondary, Close };
Q_ENUM_NS(Button)
} // namespace ContentDialogButton

class MessageViewModel : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, Title, title) // without one, the message is the heading
    PROPERTY(QString, Message, message)
    PROPERTY(QString, Icon, icon) // what it is about
    PROPERTY(QUrl, ImageUri, imageUri)
    PROPERTY(QString, PrimaryButtonContent, primaryButtonContent) // without a text there is no button
    PROPERTY(
        QString, PrimaryButtonAccessibleName, primaryButtonAccessibleName
    ) // where the text is not enough
    PROPERTY(bool, IsPrimaryButtonDangerous, isPrimaryButtonDangerous, false)
    PROPERTY(QString, SecondaryButtonContent, secondaryButtonContent)
    PROPERTY(QString, SecondaryButtonAccessibleName, secondaryButtonAccessibleName)
    PROPERTY(
        Pryx::Logic::ContentDialogButton::Button, DefaultButton, defaultButton, ContentDialogButton::Primary
    )
    OBJECT(Ui::Command, PrimaryButtonCommand, primaryButtonCommand)
    OBJECT(Ui::Command, SecondaryButtonCommand, secondaryButtonCommand)
};

} // namespace Pryx::Logic
