/*
 * Decides whether a title can be watched together, and after a press finds the group or makes one.
 * ShowAsync comes first: it keeps the offer that the later steps read and sets the text that
 * OpenTooltip shows. GetOrCreateNewGroupAsync tries the playhead at hand, then searches the user's
 * groups, and only then leaves those and creates a new one. Chosen tells listeners which way it
 * went.
 */
#include "TandroButtonViewModel.h"

#include "Pryx/Logic/Diagnostics/MediaExceptions.h"
#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"

#include <cmath>

namespace Pryx::Logic {

TandroButtonViewModel::TandroButtonViewModel(Needs needs) : needs_(std::move(needs)) {
    // OpenTooltip refuses while a view is open, and this hides a tip that was there before the
    // view.
    needs_.Modals->ViewOpened.Connect(this, [this] { SetIsTooltipVisible(false); });
}

// ---- The button

Task<> TandroButtonViewModel::ShowAsync(Offer offer, CancellationToken cancellation) {
    offer_ = offer;
    // An early access title needs its own switch as well. When nothing is offered, the service is
    // not asked at all.
    const bool isOffered =
        offer.Item && (!offer.IsEarlyAccess || needs_.Configuration->IsEnabledForEarlyAccess);
    const bool isEnabled = isOffered ? co_await needs_.Service->TryIsEnabledAsync(cancellation) : false;
    SetIsVisible(isEnabled);
    // Cleared before the early return, so that OpenTooltip finds no text to show for a hidden
    // button.
    SetTooltipText({});
    if (!isEnabled)
        co_return;

    const auto profile = co_await needs_.Profiles->GetActiveProfileAsync(cancellation);
    const auto playhead = needs_.Service->Api()->GetPlayhead(offer.Item->Id());
    const bool isFirstTime = profile && !needs_.Storage->TandroButtonTooltip.Contains(profile->Id);
    // The first-time tip wins: a profile that has not seen it gets it even when a group is already
    // watching, and element_ then says "start" until Choose settles it.
    const bool rejoins = playhead && !isFirstTime;
    const double runTime = std::floor(ToSeconds(offer.Item->RunTime));
    SetIsInProgress(bool(playhead));
    // A playhead at 1500 s of 3000.9 s gives 1500 / 3000 = 0.5. Rounding the run time down can
    // push the end past 1, hence the cap; an unknown run time gives 0 instead of a division by
    // zero.
    SetWatchedShare(
        playhead && runTime > 0 ? std::min(1.0, ToSeconds(playhead->CurrentPlayheadPosition()) / runTime) : 0
    );
    element_ = rejoins ? TileElementType::JoinTandroButton : TileElementType::StartTandroButton;
    if (isFirstTime)
        SetTooltipText(needs_.Strings->tandro_details_first_time_tooltip());
    else if (rejoins)
        SetTooltipText(needs_.Strings->tandro_details_rejoin_tooltip());

    const auto& spoken = needs_.AccessibilityStrings;
    const QString name = Replacer(
                             rejoins && runTime > 0 ? spoken->details_tandro_active_btn()
                                                    : spoken->details_tandro_default_btn()
    )
                             .Add("completion_percentage", QString::number(std::lrint(100 * WatchedShare())))
                             .Render();
    SetAccessibleName(TooltipText().isEmpty() ? name : name + ". " + TooltipText());
}

// The tip that a group is waiting stays until the user presses a key. The other one goes by itself.
void TandroButtonViewModel::OpenTooltip() {
    if (TooltipText().isEmpty() || needs_.Modals->HasView())
        return;
    if (!IsInProgress())
        tooltip_ =
            Timer(needs_.Configuration->CreateTandroTooltipDuration, [this] { SetIsTooltipVisible(false); });
    SetIsTooltipVisible(true);
    // Noted only when the tip really opens, not in ShowAsync, so a tip that never reached the
    // screen is offered again next time.
    const Ref<Profile> viewer = needs_.Profiles->ActiveProfile();
    if (viewer && !needs_.Storage->TandroButtonTooltip.Contains(viewer->Id))
        needs_.Storage->TandroButtonTooltip.Add(viewer->Id);
}

// ---- The group

void TandroButtonViewModel::Choose(TileElementType element) {
    // Set before the event, because listeners read Element() while it is raised.
    element_ = element;
    Chosen.Raise();
}

// A user is in one group at a time.
Task<std::optional<QUuid>> TandroButtonViewModel::GetOrCreateNewGroupAsync(CancellationToken cancellation) {
    // Needs an offer with an item, since its id is read without a test.
    const Ref<Tandro::ITandroApi> api = needs_.Service->Api();
    const Ref<VideoItemViewModel> item = offer_.Item;
    Working.Raise(true);
    if (const auto playhead = api->GetPlayhead(item->Id())) {
        Choose(TileElementType::JoinTandroButton);
        co_await api->GetGroupStateAsync(playhead->GroupId, cancellation);
        co_await api->GetPlayheadAsync(playhead->GroupId, cancellation);
        co_return playhead->GroupId;
    }

    const auto all = co_await api->GetAllGroupStatesAsync(cancellation);
    if (const auto found = co_await FindGroupAsync(all, cancellation)) {
        Choose(TileElementType::JoinTandroButton);
        co_return found;
    }
    const auto session = co_await needs_.Profiles->GetSessionAsync(cancellation);
    if (!session->IsSubscriber) { // before any group is left for one that the service refuses
        Choose(TileElementType::StartTandroButton);
        throw Media::NotEntitledException();
    }
    // With no other group there is nothing to ask, and the answer counts as yes. Working drops to
    // false for the question and stays there if the user declines; joining or creating ends with
    // it true.
    bool isWanted = true;
    if (!all->Items.empty()) {
        Working.Raise(false);
        const auto answer = co_await needs_.Messages->ShowAsync(MessageType::StartNewTandro, cancellation);
        isWanted = answer == MessagePageResult::PrimaryButtonClicked;
    }
    Choose(TileElementType::StartTandroButton);
    if (!isWanted)
        co_return std::nullopt;

    Working.Raise(true);
    const auto others = all->Items; // leaving may change the list
    // One after another, and before the new group is created: if leaving one fails, the exception
    // ends the method and no group is made.
    for (const auto& other : others)
        co_await LeaveGroupAsync(other, cancellation);
    const Tandro::NewGroup created = co_await api->CreateGroupAsync(item->Id(), item->RunTime, cancellation);
    co_return created.Group->GroupState->GroupId;
}

// Asks for one playhead at a time and stops at the first match; groups without an id are skipped.
Task<std::optional<QUuid>> TandroButtonViewModel::FindGroupAsync(
    Ref<Tandro::GroupStateResponse> all, CancellationToken cancellation
) const {
    const auto items = all->Items;
    for (const auto& item : items) {
        const QUuid id =
            MemberOf(item, &Tandro::GroupStateResponseItem::GroupState, &Tandro::GroupState::GroupId);
        if (id.isNull())
            continue;
        const auto playhead = co_await needs_.Service->Api()->GetPlayheadAsync(id, cancellation);
        if (const bool isSought = co_await IsWatchingThisAsync(playhead, cancellation); isSought)
            co_return id;
    }
    co_return std::nullopt;
}

// Without a series id the group must watch this very item. With one, the group's video is looked
// up and its series compared, so a group at episode 3 matches an offer of episode 5.
Task<bool> TandroButtonViewModel::IsWatchingThisAsync(
    Ref<Tandro::Playhead> playhead, CancellationToken cancellation
) const {
    if (!playhead || playhead->ContentId.isEmpty())
        co_return false;
    if (offer_.EncodedSeriesId.isEmpty())
        co_return playhead->ContentId.compare(offer_.Item->Id(), Qt::CaseInsensitive) == 0;
    const auto video = co_await needs_.ContentService->GetKavoVideoAsync(playhead->ContentId, cancellation);
    co_return video && video->EncodedSeriesId.compare(offer_.EncodedSeriesId, Qt::CaseInsensitive) == 0;
}

Task<> TandroButtonViewModel::LeaveGroupAsync(
    Ref<Tandro::GroupStateResponseItem> item, CancellationToken cancellation
) const {
    try {
        co_await needs_.Service->Api()->LeaveGroupAsync(
            item->GroupState->GroupId, item->GroupProfileId, cancellation
        );
    } catch (const Tandro::ProfileLeaveException& refusal) {
        // Having left already is what was wanted, so it counts as success; another refusal goes on
        // to the caller.
        if (!refusal.HasLeftAlready())
            throw;
    }
}

} // namespace Pryx::Logic

#include "moc_TandroButtonViewModel.cpp"
