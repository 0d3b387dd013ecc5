#pragma once
// ModalLayer: the place over everything else in which the modal service opens its pages.
//     ModalLayer { anchors.fill: parent }
//     ModalLayer { anchors.fill: parent; isForDevelopers: true }

#include "ModalService.h"

namespace Pryx::UI {

class ModalLayer : public Ui::ModalHost {
    Q_OBJECT
    QML_NAMED_ELEMENT(ModalLayerCode)
    PROPERTY(bool, IsForDevelopers, isForDevelopers, false)
    // Stays while one modal follows another: see IModalService. Transparent when there is none.
    PROPERTY(QColor, KeptBackground, keptBackground, Qt::transparent)
    PROPERTY(bool, AwaitsNext, awaitsNext, false) // the last has closed, the background is still there
    PROPERTY(QQuickItem*, WaitingView, waitingView, nullptr) // has keys and mouse meanwhile

public:
    using ModalHost::ModalHost;

    Logic::ModalContainer Container() const {
        return IsForDevelopers() ? Logic::ModalContainer::DebugContainer
                                 : Logic::ModalContainer::MainContainer;
    }

protected:
    void OnLoaded() override;
    void OnPropertyChanged(const QString& name) override;
};

} // namespace Pryx::UI
