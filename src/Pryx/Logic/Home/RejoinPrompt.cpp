/*
 * Asks the user whether to return to a group that they still belong to but that is not on the
 * screen. Groups from a check of the service, from a ProfileJoined event or from going to the
 * background wait in waiting_, and later events try again until MayAskNow allows the question.
 * Checks and questions run under the token of check_, so a change of profile or Stop cancels them.
 * Start has to come first, since MayAskNow calls the function that it stores.
 */
#include "RejoinPrompt.h"

#include "Platform/Foundation/Persist.h"
#include "Platform/Ui/Frame.h"
#include "Pryx/Logic/Navigation/Parameters/BrowsingParameters.h"
#include "Pryx/Logic/Navigation/Parameters/PlaybackParameters.h"
#include "Pryx/Logic/Navigation/Parameters/RoomParameters.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"

namespace Pryx::Logic {

using namespace Kest::Sdk::Socket;

void RejoinPrompt::Start(std::function<bool()> isOnContentPage) {
    isOnContentPage_ = std::move(isOnContentPage);
    const auto follow = [this](auto& event, auto handler) { connections_.push_back(event.Connect(handler)); };
    const auto retry = [this] {
        Detach(TryPromptForQueuedTandroAsync(check_.Token()), "Unable to ask about a group that has waited");
    };
    const auto leave = [this](const QUuid& groupId) {
        Detach(LeaveWithThisDeviceAsync(groupId), "Unable to leave a group that is not shown");
    };
    follow(needs_.Navigation->Navigated, [this, leave](auto& navigated) {
        // GroupOnScreen already sees the new page, so the exchange gives the group of the page
        // before. From a room of group A by a link to a page without a group, left is A and this
        // device leaves it. From A to A, nothing happens.
        const auto left = std::exchange(shownGroupId_, GroupOnScreen());
        if (left && left != shownGroupId_ && navigated.Mode == Ui::NavigationMode::New)
            leave(*left); // as by a link; on the way back, the page does it
    });
    follow(needs_.Navigation->Navigated, retry);
    follow(needs_.Modals->ViewClosed, retry);
    follow(needs_.Profiles->ActiveProfileChanged, [this] { CheckForTandroState(); });
    follow(needs_.LifeCycle->EnteredBackground, [this] { // its page leaves the group now
        // Pushed directly, because LetWait turns away a group that is on the screen. If the page
        // is still there on return, TryPromptForQueuedTandroAsync takes the group out again.
        if (const auto groupId = GroupOnScreen())
            waiting_.push_back(*groupId);
    });
    follow(needs_.LifeCycle->Resuming, [this] { CheckForTandroState(); });
    follow(needs_.LifeCycle->LeavingBackground, retry);
    follow(needs_.Socket->ConnectionStateChanged, [this, leave, retry](ConnectionStateChangedEventArgs& e) {
        if (e.State != SocketConnectionState::Connected)
            return;
        for (const QUuid& groupId : Api().GetGroupIds())
            if (groupId != GroupOnScreen()) // its page has closed without a connection
                leave(groupId);
        // The groups that the connection knows are passed on as known, so none of them leads to a
        // question here.
        Detach(
            CheckForTandroStateAsync(Api().GetGroupIds(), check_.Token()),
            "Unable to find the groups that the user has joined meanwhile"
        );
        retry();
    });
    follow(Api().ProfileJoined, [this](Tandro::ProfileJoinedEventArgs& e) {
        Detach(
            OnProfileJoinedAsync(e.ProfileJoined, check_.Token()),
            "Exception when handling profile joined event"
        );
    });
    follow(Api().ProfileLeft, [this](Tandro::ProfileLeftEventArgs& e) {
        // When the user's own profile has left, there is nothing to rejoin: the group stops
        // waiting, and an open question about it is withdrawn. Other members leaving change
        // nothing.
        if (!e.IsMyProfile)
            return;
        std::erase(waiting_, e.ProfileLeft->GroupId);
        if (askedGroupId_ == e.ProfileLeft->GroupId)
            question_.Cancel();
    });
}

void RejoinPrompt::Stop() {
    connections_.clear();
    waiting_.clear();
    // The old source is swapped out before it is cancelled, so code that runs on the cancellation,
    // or a later Start, finds a fresh one.
    std::exchange(check_, CancellationSource()).Cancel();
}

// What waits is forgotten first: it may be the group of the profile before.
void RejoinPrompt::CheckForTandroState() {
    waiting_.clear();
    std::exchange(check_, CancellationSource()).Cancel();
    // No group counts as known here, so the first one in the answer is taken.
    Detach(
        CheckForTandroStateAsync({}, check_.Token()), "Exception checking for tandro state for rejoin prompt"
    );
}

Task<> RejoinPrompt::CheckForTandroStateAsync(List<QUuid> known, CancellationToken cancellation) {
    if (!co_await needs_.Tandro->TryIsEnabledAsync(cancellation))
        co_return;
    const auto groups = co_await Api().GetAllGroupStatesAsync(cancellation);
    // One group is taken per check: with A known and the answer A, B, C, the question is about B.
    const auto found = std::ranges::find_if(groups->Items, [&](const auto& item) {
        return !Contains(known, item->GroupState->GroupId);
    });
    if (found == groups->Items.end())
        co_return;
    const QUuid groupId = (*found)->GroupState->GroupId;
    LetWait(groupId);
    co_await PromptToRejoinTandroAsync(groupId, cancellation);
}

Task<> RejoinPrompt::OnProfileJoinedAsync(Ref<Tandro::ProfileJoined> joined, CancellationToken cancellation) {
    // A group whose state is already here has been joined on this device and needs no question.
    if (!co_await needs_.Tandro->TryIsEnabledAsync(cancellation) || Api().GetGroupState(joined->GroupId))
        co_return;
    const auto asked = co_await Settle(Api().GetGroupStateAsync(joined->GroupId, cancellation));
    const auto* refusal = asked.Failed<Tandro::GroupStateException>();
    if (refusal && refusal->Error->Code == Tandro::GroupStateErrorCode::ProfileNotInGroup)
        co_return;
    // Awaiting the work throws any failure other than the refusal above. The ids differ when
    // another member has joined, and then nobody is asked.
    if ((co_await asked.Work)->GroupProfileId != joined->Profile->GroupProfileId)
        co_return;
    LetWait(joined->GroupId);
    co_await PromptToRejoinTandroAsync(joined->GroupId, cancellation);
}

Task<> RejoinPrompt::TryPromptForQueuedTandroAsync(CancellationToken cancellation) {
    if (const auto shown = GroupOnScreen())
        std::erase(waiting_, *shown);
    while (!waiting_.empty() && MayAskNow()) {
        // The group that came last is tried first. With A and B waiting, a refusal for B removes B
        // and goes on to A. The id is copied, since waiting_ may change during the wait; any
        // failure that is not a group state exception leaves the group waiting.
        const QUuid groupId = waiting_.back();
        const auto asked = co_await Settle(Api().GetGroupStateAsync(groupId, cancellation));
        if (!asked.Failed<Tandro::GroupStateException>()) {
            co_await asked.Work;
            co_return co_await PromptToRejoinTandroAsync(groupId, cancellation);
        }
        Alert(
            "Group state exception when attempting to show queued rejoin modal; suspect group no longer "
            "exists.",
            asked.Failure
        );
        std::erase(waiting_, groupId);
    }
}

// After each answer of the service, the user may have gone on, or have been asked already.
Task<> RejoinPrompt::PromptToRejoinTandroAsync(QUuid groupId, CancellationToken cancellation) {
    // Tested before the first request and again after the last. If another run has asked about the
    // group meanwhile, it no longer waits and this run ends.
    const auto isDue = [&] { return Contains(waiting_, groupId) && MayAskNow(); };
    if (!isDue())
        co_return;
    const auto playhead = co_await Api().GetPlayheadAsync(groupId, cancellation);
    const auto ask = [=, this] {
        return needs_.Content->GetKavoVideoAsync(playhead->ContentId, cancellation);
    };
    const auto video = co_await Persist(20s, ask, cancellation);
    ThrowIfCancelled(cancellation);
    if (!isDue())
        co_return;
    // Removed before the question opens, so that a parallel run does not ask twice. A group
    // without a video is forgotten as well.
    std::erase(waiting_, groupId);
    if (!video)
        co_return;
    const QString text = Replacer(needs_.Strings->tandro_rejoin_group_modal_subheader())
                             .Add("title", video->TitleOrSeriesTitle())
                             .Render();
    // Set before the question opens: LetWait then does not queue the group again, and the
    // ProfileLeft handler knows which question to withdraw.
    askedGroupId_ = groupId;
    question_ = CancellationSource(cancellation);
    const auto answer =
        co_await Settle(needs_.Messages->ShowAsync(MessageType::RejoinTandro, text, video, question_.Token())
        );
    // Reset before the answer is awaited below, as that may throw and would leave the group marked
    // as asked about.
    askedGroupId_.reset();
    if (co_await answer.Work != MessagePageResult::PrimaryButtonClicked)
        co_return co_await LeaveWithThisDeviceAsync(groupId); // a crash may have left it there
    const auto room = New<TandroNavigation>();
    room->GroupId = groupId;
    needs_.Navigation->NavigateToPage(NavigationPage::TandroRoomPage, room);
}

Value RejoinPrompt::PageOpenedWith() const {
    const Ui::Page* page = needs_.Navigation->GetCurrentPageInstance();
    return page && page->GetViewModel() ? page->GetViewModel()->Parameter() : Value();
}

std::optional<QUuid> RejoinPrompt::GroupOnScreen() const {
    const Value openedWith = PageOpenedWith();
    if (const auto room = openedWith.To<TandroNavigation>())
        return room->GroupId;
    const auto video = openedWith.To<VideoNavigation>();
    return video ? video->GroupId : std::nullopt;
}

void RejoinPrompt::LetWait(const QUuid& groupId) {
    if (needs_.Profiles->IsInKidsMode())
        return Alert("Suppressing prompt to rejoin a Tandro on kids mode profile");
    // Removing before adding prevents duplicates and moves the group to the end, where it is asked
    // about first: A, B with A again becomes B, A.
    std::erase(waiting_, groupId);
    if (askedGroupId_ != groupId && GroupOnScreen() != groupId)
        waiting_.push_back(groupId);
}

bool RejoinPrompt::MayAskNow() const {
    const auto home = PageOpenedWith().To<HomeNavigation>();
    // A home page opened with a modal still to show goes first; its closing then triggers another
    // try.
    const bool isModalDue = home && home->ModalState != ModalState::None;
    return !needs_.Profiles->IsInKidsMode() && needs_.LifeCycle->IsAnybodyThere() && isOnContentPage_() &&
        !needs_.Modals->HasView() && !isModalDue;
}

Task<> RejoinPrompt::LeaveWithThisDeviceAsync(QUuid groupId) const {
    const auto group = Api().GetGroupState(groupId);
    if (!group || !group->GroupDeviceId)
        co_return;
    // The empty token keeps the leaving independent of check_, so a change of profile does not
    // break it off.
    const auto left = co_await Settle(Api().DeviceLeaveAsync(groupId, *group->GroupDeviceId, {}));
    if (!left.Failed<Tandro::DeviceLeaveException>()) // else it has left already
        co_await left.Work;
}

} // namespace Pryx::Logic
