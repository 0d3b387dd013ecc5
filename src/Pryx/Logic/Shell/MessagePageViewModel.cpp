/*
 * Runs one message from its opening to its answer and reports both. Activation turns the
 * navigation parameter into a view model and a container of buttons, then tracks the page load;
 * either button ends in CloseModal, which reports the answer, keeps it and closes the view. The
 * reports read navigation_ and buttons_, so both have to be set before anything about the message
 * is tracked.
 */
#include "MessagePageViewModel.h"

#include "Pryx/Logic/Content/Model/KavoAsset.h"
#include "TrackingHelper.h"

namespace Pryx::Logic {

Task<> MessagePageViewModel::OnActivateAsync(CancellationToken /*cancellation*/) {
    navigation_ = Parameter().To<MessageNavigation>();
    // The lines below dereference navigation_, so they rely on this call to throw.
    if (!navigation_)
        ErrorService()->ThrowActivationException(
            Caught(std::make_exception_ptr(InvalidOperation("A message was opened without its kind.")))
        );
    const auto message = MakeMessage(
        navigation_->MessageType,
        navigation_->OverriddenMessage,
        MessageTexts{StringService(), needs_.Accessibility, needs_.SdkErrors, needs_.Pcon},
        New<Ui::Command>(this, &MessagePageViewModel::ClosePrimary),
        New<Ui::Command>(this, &MessagePageViewModel::CloseSecondary)
    );
    // Must come before TrackPageLoad, which leaves out the report on the container while buttons_
    // is null.
    buttons_ = message.Buttons;
    SetMessageViewModel(message.ViewModel);
    // The loading time is zero because nothing was awaited to build the message.
    TrackPageLoad(Clock::Now(), 0s, {});
    co_return;
}

void MessagePageViewModel::CloseModal(MessagePageResult result) {
    TrackAnswer(result);
    // Set before the view closes, because MessageService reads Result() once the modal is done.
    result_ = result;
    needs_.Modals->CloseView(Ref<Ui::PageViewModel>(this));
}

// ---- Reports

void MessagePageViewModel::TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables) {
    ViewModelBase::TrackPageLoad(startTime, loadTime, std::move(variables));
    if (buttons_)
        TrackingService()->TrackEvent(MessagePageUrns::ContainerViewedUrn, DescribeButtons());
}

void MessagePageViewModel::TrackAnswer(MessagePageResult result) const {
    const bool isPrimary = result == MessagePageResult::PrimaryButtonClicked;
    const std::size_t index = isPrimary ? 0 : 1;
    // A container with a single OkButton has no index 1, so a secondary answer goes unreported
    // there.
    if (buttons_->Elements.size() <= index)
        return;
    const auto element = buttons_->Elements[index].As<TileElement>();
    TrackingService()->TrackEvent(
        isPrimary ? MessagePageUrns::PrimaryClickedUrn : MessagePageUrns::SecondaryClickedUrn,
        DescribeButtons({{TrackingKeys::TileElementType, element->TileElementType}})
    );
}

Values MessagePageViewModel::CreateTrackingVariables(Values variables) const {
    variables = ViewModelBase::CreateTrackingVariables(std::move(variables));
    // Until activation has set navigation_, the variables of the base class stand alone.
    if (!navigation_)
        return variables;
    const std::optional<NavigationPage> page = NavigationService()->GetCurrentPage();
    variables[TrackingKeys::MessageType] = navigation_->MessageType;
    variables[TrackingKeys::OriginatingPage] = page ? Value(*page) : Value();
    // The context may be of another type or empty; the asset is added just when the cast succeeds.
    if (const auto asset = Ref<Object>(navigation_->Context.Owner()).As<KavoAsset>())
        variables[TrackingKeys::ContentAsset] = asset;
    return variables;
}

Values MessagePageViewModel::DescribeButtons(Values variables) const {
    variables = CreateTrackingVariables(std::move(variables));
    Value::Items elements;
    for (const Ref<ITile>& element : buttons_->Elements) {
        // The size before adding is the position: 0 for the first button, 1 for the second. This
        // changes the shared tile itself, although the method is const.
        element->PositionIndex = int(elements.size());
        elements.Add(element);
    }
    variables[TrackingKeys::Container] = buttons_;
    variables[TrackingKeys::VisibleElements] = elements;
    variables[TrackingKeys::FirstVisibleIndex] = 0;
    // Two buttons give 1; an empty container would give -1.
    variables[TrackingKeys::LastVisibleIndex] = int(elements.size()) - 1;
    return variables;
}

} // namespace Pryx::Logic

#include "moc_MessagePageViewModel.cpp"
