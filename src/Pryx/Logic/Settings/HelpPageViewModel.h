#pragma once
// HelpPageViewModel: says where help is to be found.

#include "Pryx/Logic/Shell/ViewModelBase.h"

namespace Pryx::Logic {

class HelpPageViewModel : public Pryx::Logic::ViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, LoadedNarrationString, loadedNarrationString)

public:
    explicit HelpPageViewModel(const Ref<PageServices>& services) : ViewModelBase(services) {}

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override;
};

} // namespace Pryx::Logic
