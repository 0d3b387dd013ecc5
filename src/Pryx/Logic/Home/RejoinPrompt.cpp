#include "RejoinPrompt.h"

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
    follow(needs_.Navigation->Navigated, retry);
    follow(needs_.Modals->ViewClosed, retry);
    follow(needs_.Profiles->ActiveProfileChanged, [this] { CheckForTandroState(); });
    follow(needs_.LifeCycle->EnteredBackground, [this] { // its page leaves the group now
        if (const auto groupId = GroupOnScreen())
            queuedRejoinGroupId_ = groupId;
    });
    follow(needs_.LifeCycle->Resuming, [this] { CheckForTandroState(); });
    follow(needs_.LifeCycle->LeavingBackground, retry);
    follow(needs_.Socket->ConnectionStateChanged, [this](ConnectionStateChangedEventArgs& e) {
        if (e.State == SocketConnectionState::Connected)
            Detach(
                CheckForTandroStateAsync(Api().GetGroupIds(), check_.Token()),
                "Unable to find the groups that the user has joined meanwhile"
            );
    });
    follow(Api().ProfileJoined, [this](Tandro::ProfileJoinedEventArgs& e) {
        Detach(
            OnProfileJoinedAsync(e.ProfileJoined, check_.Token()),
            "Exception when handling profile joined event"
        );
    });
    follow(Api().ProfileLeft, [this](Tandro::ProfileLeftEventArgs& e) {
        if (!e.IsMyProfile)
            return;
        if (queuedRejoinGroupId_ == e.ProfileLeft->GroupId)
            queuedRejoinGroupId_.reset();
        if (askedGroupId_ == e.ProfileLeft->GroupId)
            std::exchange(check_, CancellationSource()).Cancel(); // closes the question
    });
}

void RejoinPrompt::Stop() {
    connections_.clear();
    queuedRejoinGroupId_.reset();
    std::exchange(check_, CancellationSource()).Cancel();
}

// What waits is forgotten first: it may be the group of the profile before.
void RejoinPrompt::CheckForTandroState() {
    queuedRejoinGroupId_.reset();
    std::exchange(check_, CancellationSource()).Cancel();
    Detach(
        CheckForTandroStateAsync({}, check_.Token()), "Exception checking for tandro state for rejoin prompt"
    );
}

Task<> RejoinPrompt::CheckForTandroStateAsync(List<QUuid> known, CancellationToken cancellation) {
    if (!co_await needs_.Tandro->TryIsEnabledAsync(cancellation))
        co_return;
    const auto groups = co_await Api().GetAllGroupStatesAsync(cancellation);
    const auto found = std::ranges::find_if(groups->Items, [&](const auto& item) {
        return !Contains(known, item->GroupState->GroupId);
    });
    if (found != groups->Items.end())
        co_await PromptToRejoinTandroAsync((*found)->GroupState->GroupId, cancellation);
}

Task<> RejoinPrompt::OnProfileJoinedAsync(Ref<Tandro::ProfileJoined> joined, CancellationToken cancellation) {
    if (!co_await needs_.Tandro->TryIsEnabledAsync(cancellation) || Api().GetGroupState(joined->GroupId))
        co_return;
    const auto asked = co_await Settle(Api().GetGroupStateAsync(joined->GroupId, cancellation));
    const auto* refusal = asked.Failed<Tandro::GroupStateException>();
    if (refusal && refusal->Error->Code == Tandro::GroupStateErrorCode::ProfileNotInGroup)
        co_return;
    if ((co_await asked.Work)->GroupProfileId == joined->Profile->GroupProfileId)
        co_await PromptToRejoinTandroAsync(joined->GroupId, cancellation);
}

Task<> RejoinPrompt::TryPromptForQueuedTandroAsync(CancellationToken cancellation) {
    const auto groupId = std::exchange(queuedRejoinGroupId_, std::nullopt);
    if (!groupId || !MayAskNow(*groupId))
        co_return;
    const auto asked = co_await Settle(Api().GetGroupStateAsync(*groupId, cancellation));
    if (asked.Failed<Tandro::GroupStateException>()) {
        Alert(
            "Group state exception when attempting to show queued rejoin modal; suspect group no longer "
            "exists.",
            asked.Failure
        );
        co_return;
    }
    co_await asked.Work;
    co_await PromptToRejoinTandroAsync(*groupId, cancellation);
}

Task<> RejoinPrompt::PromptToRejoinTandroAsync(QUuid groupId, CancellationToken cancellation) {
    if (!MayAskNow(groupId))
        co_return;
    const auto playhead = co_await Api().GetPlayheadAsync(groupId, cancellation);
    const auto video = co_await needs_.Content->GetKavoVideoAsync(playhead->ContentId, cancellation);
    ThrowIfCancelled(cancellation);
    if (!video || !MayAskNow(groupId)) // the user may have gone on meanwhile
        co_return;
    const QString text = Replacer(needs_.Strings->tandro_rejoin_group_modal_subheader())
                             .Add("title", video->TitleOrSeriesTitle())
                             .Render();
    askedGroupId_ = groupId;
    const auto answer =
        co_await Settle(needs_.Messages->ShowAsync(MessageType::RejoinTandro, text, video, cancellation));
    askedGroupId_.reset();
    if (co_await answer.Work != MessagePageResult::PrimaryButtonClicked)
        co_return;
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

// When it is only the wrong moment, the question about the group waits for a better one.
bool RejoinPrompt::MayAskNow(const QUuid& groupId) {
    if (needs_.Profiles->IsInKidsMode()) {
        Alert("Suppressing prompt to rejoin a Tandro on kids mode profile");
        return false;
    }
    if (askedGroupId_ == groupId || GroupOnScreen() == groupId)
        return false;
    const auto home = PageOpenedWith().To<HomeNavigation>();
    const bool isModalDue = home && home->ModalState != ModalState::None;
    if (needs_.LifeCycle->IsAnybodyThere() && isOnContentPage_() && !needs_.Modals->HasView() && !isModalDue)
        return true;
    queuedRejoinGroupId_ = groupId;
    return false;
}

} // namespace Pryx::Logic
