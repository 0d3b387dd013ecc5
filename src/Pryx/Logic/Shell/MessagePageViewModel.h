/*
 * Holds the state of one message modal. Activation fills navigation_, buttons_ and the view model,
 * a button command stores result_ through CloseModal, and whoever opened the modal reads Result()
 * afterwards.
 */
#pragma once
// MessagePageViewModel: a modal with one message. Callers go through IMessageService.

#include "MessageCatalogue.h"
#include "Pryx/Logic/Navigation/ModalService.h"
#include "Pryx/Logic/Tracking/EventNames.h"
#include "ViewModelBase.h"

namespace Pryx::Logic {

class MessagePageViewModel : public Pryx::Logic::ViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    OBJECT(Pryx::Logic::MessageViewModel, MessageViewModel, messageViewModel)

public:
    struct Needs {
        Ref<PageServices> Page;
        Ref<IAccessibilityStringService> Accessibility;
        Ref<ISdkErrorsStringService> SdkErrors;
        Ref<IPconStringService> Pcon;
        Ref<IModalService> Modals;
    };
    // The base class is initialised first and reads needs.Page before needs is moved into needs_,
    // so the move cannot empty it too early.
    explicit MessagePageViewModel(Needs needs) : ViewModelBase(needs.Page), needs_(std::move(needs)) {}

    // Stays NoButtonClicked when the modal goes away without either button, so callers must handle
    // that value too.
    MessagePageResult Result() const { return result_; }

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override;

    QString PageLoadEventName() const override { return MessagePageUrns::PageActivatedUrn; }
    void TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables) override;
    Values CreateTrackingVariables(Values variables) const override;

private:
    // These two take no arguments so that each can be bound to a Ui::Command.
    void ClosePrimary() { CloseModal(MessagePageResult::PrimaryButtonClicked); }
    void CloseSecondary() { CloseModal(MessagePageResult::SecondaryButtonClicked); }
    void CloseModal(MessagePageResult result);
    void TrackAnswer(MessagePageResult result) const;
    Values DescribeButtons(Values variables = {}) const;

    const Needs needs_;
    Ref<MessageNavigation> navigation_;
    // Null until activation; TrackAnswer and DescribeButtons dereference it unchecked.
    Ref<VirtualTileContainer> buttons_;
    MessagePageResult result_ = MessagePageResult::NoButtonClicked;
};

} // namespace Pryx::Logic
