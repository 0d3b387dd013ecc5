#pragma once
// IModalService: opens modals over the page. The task ends when the modal has closed, with its view model,
// which holds the answer.
//     const auto pin = co_await modals->OpenAsync<ProfilePinPageViewModel>(ModalView::ProfilePinPage, parameter);
//     if (pin->IsVerified()) …

#include "NavigationPages.h"
#include "Platform/Ui/ModalOptions.h"
#include "Platform/Ui/PageViewModel.h"

namespace Pryx::Logic {

using ModalViewOptions = Ui::ModalOptions;

struct ModalViewArgs {
    ModalContainer Container;
    Ref<Ui::PageViewModel> ViewModel; // with the parameter that it was opened with
};

class IModalService {
    using Layer = std::optional<ModalContainer>; // none: all of them, the uppermost first

public:
    virtual ~IModalService() = default;

    Event<ModalViewArgs> ViewOpened;
    Event<ModalViewArgs> ViewClosed; // before the waiting caller goes on

    virtual Task<Ref<Ui::PageViewModel>> OpenViewAsync(
        ModalContainer container,
        ModalView view,
        Value parameter = {},
        ModalViewOptions options = {},
        CancellationToken cancellation = {} // closes it
    ) = 0;

    // ViewModel may also be the small interface that stands beside the parameter, such as IKidProofExit.
    template <class ViewModel>
    Task<Ref<ViewModel>> OpenAsync(
        ModalView view, Value parameter = {}, CancellationToken cancellation = {}
    ) {
        return Typed<ViewModel>(
            OpenViewAsync(ModalContainer::MainContainer, view, std::move(parameter), {}, cancellation)
        );
    }

    // These answer whether there was anything to close.
    virtual bool CloseView(const Ref<Ui::PageViewModel>& viewModel) = 0;
    virtual bool CloseCurrentView(Layer layer = {}) = 0;
    virtual bool CloseAllViews(Layer layer = {}) = 0; // the newest first

    virtual Ref<Ui::PageViewModel> GetCurrentView(Layer layer = {}) const = 0;    // absent without one
    virtual List<Ref<Ui::PageViewModel>> GetAllViews(Layer layer = {}) const = 0; // the oldest first
    bool HasView(Layer layer = {}) const { return !GetAllViews(layer).empty(); }
    virtual Task<> WaitForAllViewsToCloseAsync(CancellationToken cancellation) = 0;

    // While on, the background of a modal stays when it closes, so that the next one of a series appears on
    // it.
    virtual bool IsPersistentBackgroundMode() const = 0;
    virtual void SetIsPersistentBackgroundMode(bool isOn) = 0;

private:
    template <class ViewModel>
    static Task<Ref<ViewModel>> Typed(Task<Ref<Ui::PageViewModel>> closed) {
        const Ref<Ui::PageViewModel> viewModel = co_await closed;
        co_return viewModel.As<ViewModel>();
    }
};

} // namespace Pryx::Logic
