#pragma once
// ModalService: opens modals in the layers that the window has for them.

#include "Platform/Ui/ModalHost.h"
#include "Pryx/Core/UI/PageTable.h"
#include "Pryx/Logic/Navigation/ModalService.h"

#include <map>

namespace Pryx::UI {

class ModalLayer;

class ModalService : public Object, public Logic::IModalService {
    using ModalContainer = Logic::ModalContainer;
    using Layer = std::optional<ModalContainer>;

public:
    explicit ModalService(Ref<Core::UI::PageTable> pages) : pages_(std::move(pages)) {}

    void Use(ModalLayer* layer); // until the layer ends

    Task<Ref<Ui::PageViewModel>> OpenViewAsync(
        ModalContainer container,
        Logic::ModalView view,
        Value parameter,
        Logic::ModalViewOptions options,
        CancellationToken cancellation
    ) override;
    bool CloseView(const Ref<Ui::PageViewModel>& viewModel) override;
    bool CloseCurrentView(Layer layer) override;
    bool CloseAllViews(Layer layer) override;
    Ref<Ui::PageViewModel> GetCurrentView(Layer layer) const override;
    List<Ref<Ui::PageViewModel>> GetAllViews(Layer layer) const override;
    Task<> WaitForAllViewsToCloseAsync(CancellationToken cancellation) override;
    bool IsPersistentBackgroundMode() const override { return isBackgroundPersistent_; }
    void SetIsPersistentBackgroundMode(bool isOn) override;

private:
    ModalLayer* Find(ModalContainer container) const; // null when the window has none now
    std::vector<ModalLayer*> Find(Layer layer) const; // the lowest first
    void NarrateTopmost() const;
    void KeepBackground(Ui::Page& page) const;

    Ref<Core::UI::PageTable> pages_;
    std::map<ModalContainer, QPointer<ModalLayer>> layers_;
    bool isBackgroundPersistent_ = false;
};

} // namespace Pryx::UI
