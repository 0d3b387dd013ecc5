#include "ModalService.h"

#include "ModalLayer.h"
#include "Pryx/Core/UI/PageBase.h"

namespace Pryx::UI {

using Logic::ModalContainer;
using Ui::PageViewModel;

void ModalService::Use(ModalLayer* layer) {
    layers_[layer->Container()] = layer;
    const ModalContainer container = layer->Container();
    layer->Opened.Connect(this, [this, container](Ui::Page& page) {
        if (isBackgroundPersistent_)
            KeepBackground(page);
        NarrateTopmost();
        ViewOpened.Raise({container, page.GetViewModel()});
    });
    layer->Closed.Connect(this, [this, container](Ui::Page& page) {
        NarrateTopmost();
        ViewClosed.Raise({container, page.GetViewModel()});
    });
}

void ModalService::NarrateTopmost() const {
    const Ref<PageViewModel> topmost = GetCurrentView({});
    for (const ModalLayer* layer : Find(Layer()))
        for (Ui::Page* page : layer->Pages())
            if (auto* narrated = qobject_cast<Core::UI::PageBase*>(page))
                narrated->SetIsNarrationEnabled(page->GetViewModel() == topmost);
}

ModalLayer* ModalService::Find(ModalContainer container) const {
    const auto found = layers_.find(container);
    return found == layers_.end() ? nullptr : found->second.data();
}

std::vector<ModalLayer*> ModalService::Find(Layer layer) const {
    std::vector<ModalLayer*> layers;
    for (const auto& [container, each] : layers_)
        if (each && layer.value_or(container) == container)
            layers.push_back(each);
    return layers;
}

Task<Ref<PageViewModel>> ModalService::OpenViewAsync(
    ModalContainer container,
    Logic::ModalView view,
    Value parameter,
    Logic::ModalViewOptions options,
    CancellationToken cancellation
) {
    const QString page = pages_->Modals.Find(int(view));
    if (page.isNull())
        throw ArgumentFailure("view", "There is no modal " + NameOf(view) + '.');
    ModalLayer* layer = Find(container);
    if (!layer)
        throw InvalidOperation("The window has no place for modals: " + NameOf(container));
    co_return co_await layer->OpenAsync(Ui::PageStackEntry{page, parameter}, cancellation, options);
}

// ---- What is open

List<Ref<PageViewModel>> ModalService::GetAllViews(Layer layer) const {
    List<Ref<PageViewModel>> views;
    for (const ModalLayer* each : Find(layer))
        for (const Ui::Page* page : each->Pages())
            views.Add(page->GetViewModel());
    return views;
}

Ref<PageViewModel> ModalService::GetCurrentView(Layer layer) const {
    const auto views = GetAllViews(layer);
    return views.empty() ? nullptr : views[views.size() - 1];
}

Task<> ModalService::WaitForAllViewsToCloseAsync(CancellationToken cancellation) {
    while (HasView())
        co_await ViewClosed.Next(cancellation);
}

// ---- Closing

bool ModalService::CloseView(const Ref<PageViewModel>& viewModel) {
    REQUIRE(viewModel);
    return std::ranges::any_of(Find(Layer()), [&](ModalLayer* layer) {
        return layer->Close(viewModel.Get());
    });
}

bool ModalService::CloseCurrentView(Layer layer) {
    const auto current = GetCurrentView(layer);
    return current && CloseView(current);
}

bool ModalService::CloseAllViews(Layer layer) {
    const bool wasOpen = CloseCurrentView(layer);
    while (CloseCurrentView(layer)) {}
    return wasOpen;
}

// ---- The background of a series of modals

void ModalService::KeepBackground(Ui::Page& page) const {
    auto* modal = qobject_cast<Core::UI::PageBase*>(&page);
    ModalLayer* layer = Find(ModalContainer::MainContainer);
    if (!layer || !modal)
        return;
    if (modal->ModalBackground().alpha() == 0) {
        if (layer->KeptBackground().alpha() == 0)
            Alert("A modal has no background to keep.");
        return;
    }
    layer->SetKeptBackground(modal->ModalBackground());
    modal->SetModalBackground(Qt::transparent); // the layer shows it now
}

void ModalService::SetIsPersistentBackgroundMode(bool isOn) {
    isBackgroundPersistent_ = isOn;
    ModalLayer* layer = Find(ModalContainer::MainContainer);
    if (layer && !isOn)
        layer->SetKeptBackground(Qt::transparent);
}

} // namespace Pryx::UI
