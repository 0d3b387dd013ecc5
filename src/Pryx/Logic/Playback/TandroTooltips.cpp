/*
 * Takes two hints through the same steps: OfferTo makes them due, Open shows one and ends its
 * turn, Close takes it down. One waits for the ratings overlay to close, the other for the user to
 * interact.
 */
#include "TandroTooltips.h"

namespace Pryx::Logic {

void TandroTooltips::OfferTo(const QString& profileId) {
    profileId_ = profileId;
    reactions_.IsDue = controls_.IsDue = !storage_->TandroPlayerTooltips.Contains(profileId);
}

void TandroTooltips::OnRatingsOverlayControlClosed() {
    if (reactions_.IsDue)
        Open(reactions_);
}

void TandroTooltips::OnUserInteracted() {
    CloseActiveNotifications();
    if (!controls_.IsDue)
        return;
    Open(controls_);
    // Stored only here, so a profile that has not interacted is offered both hints again.
    storage_->TandroPlayerTooltips.Add(profileId_);
}

void TandroTooltips::CloseActiveNotifications() {
    Close(reactions_);
    Close(controls_);
}

void TandroTooltips::Open(Tooltip& tooltip) {
    tooltip.IsDue = false;
    tooltip.Shown = notifications_->OpenNotification(tooltip.Type);
}

void TandroTooltips::Close(Tooltip& tooltip) {
    // Emptied in the same step, so a second Close does nothing.
    if (const auto shown = std::exchange(tooltip.Shown, {}))
        notifications_->CloseNotification(shown);
}

} // namespace Pryx::Logic
