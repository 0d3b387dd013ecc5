/*
 * Enters a group, keeps the page in step with it and leads the user to its video. LoadAsync
 * follows the group, joins if this device takes no part yet, gets the play-head and loads the
 * title; only then does ContentReady let play-heads and a change of host alter the page.
 * UpdateOffer derives message, button and progress from that state. A press on the button ends in
 * IsExiting, and the view's answer to it in NavigateToVideoAsync. isLeaving_ is shared by the way
 * to the video and the leave of the device, so the first of them wins.
 */
#include "TandroRoomPageViewModel.h"

#include "Pryx/Logic/Diagnostics/Exceptions.h"
#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/PictureAddress.h"
#include "Pryx/Logic/Strings/Replacer.h"
#include "Pryx/Logic/Tracking/EventNames.h"
#include "Pryx/Logic/Tracking/TrackingKeys.h"
#include "TandroChangeEpisodePageViewModel.h"

namespace Pryx::Logic {

TandroRoomPageViewModel::TandroRoomPageViewModel(Needs needs)
    : ViewModelBase(needs.Page),
      needs_(std::move(needs)),
      callToActionContainer_(MakeContainer(TileContainerType::TandroCallToAction, {})) {
    SetTitle(needs_.Title);
    LeaveGroupCommand()->SetCondition([this] { return !IsBusy(); });
    JoinVideoPlaybackCommand()->SetCondition([this] { return CanJoinVideoPlayback(); });

    GroupFollower& group = *needs_.Group;
    // A member who joins during loading needs no slot yet, because SetupProfiles empties the slots
    // and refills them from members_. Leaving needs no such test: a member without a slot matches
    // nothing.
    group.MemberJoined.Connect(this, [this](MemberEventArgs& e) {
        if (ContentReady())
            ReplaceInSlot({}, e.Item);
    });
    group.MemberLeft.Connect(this, [this](MemberEventArgs& e) { ReplaceInSlot(e.Item, {}); });
    // UpdateOffer dereferences the play-head and the video of the title, which may both be absent
    // until the content is ready.
    group.BecameHost.Connect(this, [this] {
        if (ContentReady())
            UpdateOffer();
    });
    group.PlayheadUpdated.Connect(this, [this](Tandro::PlayheadUpdatedEventArgs& e) {
        OnPlayheadUpdated(e.Playhead);
    });
}

void TandroRoomPageViewModel::OnInitialize() {
    ViewModelBase::OnInitialize();
    // The connection is held in background_, so the handler lives from OnInitialize until
    // OnUninitialize replaces it with an empty one.
    background_ = needs_.LifeCycle->EnteredBackground.Connect([this](System::SuspendingArgs& background) {
        // The suspension is given the leave request to wait for, while NavigateAway below goes
        // ahead without its result.
        background.Defer(
            Try(LeaveWithDeviceAsync(),
                "Unable to complete a Tandro Device Leave request when entering background.")
        );
        NavigateAway();
    });
}

void TandroRoomPageViewModel::OnUninitialize() {
    background_ = {};
    ViewModelBase::OnUninitialize();
}

void TandroRoomPageViewModel::OnPropertyChanged(const QString& name) {
    ViewModelBase::OnPropertyChanged(name);
    // These are the two inputs of IsBusy, on which both commands depend. The other inputs of the
    // join command are covered by UpdateOffer, which raises the change itself.
    if (name != IsProgressIndicationEnabledProperty && name != IsChangingEpisodeProperty)
        return;
    JoinVideoPlaybackCommand()->RaiseCanExecuteChanged();
    LeaveGroupCommand()->RaiseCanExecuteChanged();
}

// ---- Entering

Task<> TandroRoomPageViewModel::OnActivateAsync(CancellationToken cancellation) {
    return LoadPageAsync([=, this] { return LoadAsync(cancellation); });
}

Task<> TandroRoomPageViewModel::LoadAsync(CancellationToken cancellation) {
    const auto navigation = Parameter().To<TandroNavigation>();
    if (!navigation)
        throw InvalidOperation("Missing or invalid navigation parameter passed to TandroRoomPageViewModel.");
    groupId_ = navigation->GroupId;
    // A former visit may have left these set: NavigateToVideoAsync keeps isLeaving_ true, and
    // IsExiting stays true after a join. Without the reset, play-heads would be ignored and the
    // video could not be opened again.
    isLeaving_ = false;
    SetIsExiting(false);
    SetContentReady(false);
    SetPhoneIconUrl(FindPictureAddress(
        needs_.Crantle->CrantlePhoneIconUrlFormat,
        needs_.Crantle->CrantleBaseUrl,
        StringService()->image_gwroom_phone_icon()
    ));

    needs_.Group->Follow(groupId_, {}, members_, cancellation);
    co_await EnterGroupAsync(navigation->RefreshGroupState, cancellation);
    // Remembers whether the stream was already running on entry. If so, OnPlayheadUpdated does not
    // take the user along, and joining is left to the button.
    initiallyLoadedPlayheadStarted_ = playhead_->HasStreamStarted();
    co_await WhenAll(
        {Title()->LoadAsync(playhead_->ContentId, cancellation), needs_.Group->ShowMembersAsync()}
    );

    SetPageLoadAccessibleText(Replacer(needs_.AccessibilityStrings->tandro_room_pageload())
                                  .Add("content_title", Title()->Name())
                                  .Render());
    SetupProfiles();
    // Needs the play-head and the loaded title, so it follows the waits above. ContentReady comes
    // after it, which keeps the event handlers from running UpdateOffer too early.
    UpdateOffer();
    SetContentReady(true);
    if (!initiallyLoadedPlayheadStarted_)
        needs_.Group->MonitorPlayhead();
    if (PageId().isEmpty())
        Alert("Unable to determine a pageId for the Tandro Room.");
}

// A device that takes no part hears nothing of the play-head, so what it knows of it is old.
Task<> TandroRoomPageViewModel::EnterGroupAsync(bool refresh, CancellationToken cancellation) {
    auto group = Api().GetGroupState(groupId_);
    // A known state is good enough unless the caller asks for a fresh one.
    if (refresh || !group)
        group = co_await Api().GetGroupStateAsync(groupId_, cancellation);
    if (!group->GroupDeviceId)
        co_await JoinAsync(cancellation);
    playhead_ = Api().GetPlayhead(groupId_);
    // group was taken before joining and is not fetched again, so a missing GroupDeviceId here
    // means that this device has only just joined. A play-head known from before is then fetched
    // anew.
    if (refresh || !playhead_ || !group->GroupDeviceId)
        playhead_ = co_await Api().GetPlayheadAsync(groupId_, cancellation);
}

// When the group has ended, the question about it fails too, with the message for the user.
Task<> TandroRoomPageViewModel::JoinAsync(CancellationToken cancellation) {
    // Settle holds a failure back so that its code can be looked at before it is thrown.
    const auto joined = co_await Settle(Api().JoinGroupAsync(groupId_, cancellation));
    const auto* refusal = joined.Failed<Tandro::JoinGroupException>();
    if (refusal && refusal->Error->Code == Tandro::JoinGroupErrorCode::GroupDoesNotExist)
        co_await Api().GetGroupStateAsync(groupId_, cancellation);
    // Throws the held failure, also when the group state could be read after all; after a
    // successful join it simply passes.
    co_await joined.Work;
}

// ---- Members

void TandroRoomPageViewModel::SetupProfiles() {
    // The list holds copies of the members, so emptying a slot does not disturb the loop.
    for (const Member& before : {Profile1(), Profile2(), Profile3(), Profile4(), Profile5(), Profile6()})
        ReplaceInSlot(before, {});
    const auto group = needs_.Group->Group();
    for (int i = 0; i < members_->Count(); ++i) {
        const Member member = (*members_)[i];
        // The user's own member goes to CurrentProfile and takes none of the six slots. Without a
        // group nobody can be recognised as the user, and each member is offered a slot.
        if (group && member->GroupProfileId() == group->GroupProfileId)
            SetCurrentProfile(member);
        else
            ReplaceInSlot({}, member);
    }
}

// Replaces the member in the first slot that holds it. An absent member stands for an empty slot.
void TandroRoomPageViewModel::ReplaceInSlot(const Member& before, const Member& now) {
    using Room = TandroRoomPageViewModel;
    const std::pair<Member, void (Room::*)(Member)> places[]{
        {Profile1(), &Room::SetProfile1},
        {Profile2(), &Room::SetProfile2},
        {Profile3(), &Room::SetProfile3},
        {Profile4(), &Room::SetProfile4},
        {Profile5(), &Room::SetProfile5},
        {Profile6(), &Room::SetProfile6},
    };
    // With slots A, empty, B, a call with {} and C gives A, C, B; a call with A and {} then gives
    // empty, C, B, so nobody moves up. When nothing matches, as for a seventh member with all
    // slots taken, the call has no effect.
    for (const auto& [member, set] : places)
        if (member == before)
            return (this->*set)(now);
}

// ---- What the user is offered

bool TandroRoomPageViewModel::CanJoinVideoPlayback() const {
    // The host may start the stream, others need one that has started. The play-head is tested for
    // null because the command can ask before loading is done.
    return !IsBusy() && !HasEnded() &&
        (IsHost() || initiallyLoadedPlayheadStarted_ || (playhead_ && playhead_->HasStreamStarted()));
}

bool TandroRoomPageViewModel::HasEnded() const { // after an episode there may be another
    return Title()->Video() && !Title()->IsSeriesEpisode() && playhead_ && playhead_->HasStreamStarted() &&
        GroupFollower::HasSeen(*Title()->Video(), *playhead_);
}

void TandroRoomPageViewModel::UpdateOffer() {
    const bool hasStarted = playhead_->HasStreamStarted();
    // Set first, since the lines below and UpdateStartJoinText read IsHost() from the property.
    SetIsHost(needs_.Group->IsHost());
    SetIsChangeEpisodeVisible(Title()->IsSeriesEpisode() && IsHost() && !hasStarted);
    // The order decides: a finished title goes before being host, and being host before a running
    // stream. The host of a finished film therefore sees the finished message, not the invitation.
    SetTandroMessage(
        HasEnded()       ? StringService()->tandro_finished_stream_message()
            : IsHost()   ? StringService()->tandro_ctv_invite_cta()
            : hasStarted ? StringService()->tandro_join_stream_message()
                         : StringService()->tandro_wait_start_stream_message()
    );
    UpdateStartJoinText();
    JoinVideoPlaybackCommand()->RaiseCanExecuteChanged();
}

void TandroRoomPageViewModel::UpdateStartJoinText() {
    const bool hasStarted = playhead_->HasStreamStarted();
    const bool starts = IsHost() && !hasStarted;
    // Requires a loaded title, as the video is not tested for null here.
    const TimeSpan length = Title()->Video()->RunTime();
    const bool hasProgress = hasStarted && length > 0s;
    const QString text =
        starts ? StringService()->tandro_start_stream_btn() : StringService()->tandro_join_stream_btn();
    // At 45 minutes of a 90 minute title this gives 0.5, which is read out as 50 percent; a
    // position of 95 minutes is capped at 1. A length of zero leaves hasProgress false, which
    // avoids the division.
    SetProgress(
        hasProgress ? std::min(ToSeconds(playhead_->CurrentPlayheadPosition()) / ToSeconds(length), 1.0) : 0
    );
    SetTandroStartJoinText(text);
    SetTandroStartJoinAccessibleText(
        !hasProgress
            ? text
            : Replacer(needs_.AccessibilityStrings->tandro_room_join_stream_btn())
                  .Add("x-application/tandro_join_stream_btn", text)
                  .Add(
                      "completion_percentage", needs_.Formatter->Format(int(std::nearbyint(Progress() * 100)))
                  )
                  .Render()
    );
    // The reported button follows the same starts value as the text, so reports match what is
    // shown.
    UpdateTrackedButton(starts ? TileElementType::StartStreamButton : TileElementType::JoinStreamButton);
}

// ---- The play-head

// A user who has waited here goes along when the group starts. One who has come later, or has come back,
// chooses when to join.
void TandroRoomPageViewModel::OnPlayheadUpdated(const Ref<Tandro::Playhead>& playhead) {
    // Before the content is ready LoadAsync gets the play-head itself, and once the page is
    // leaving a newer one must not start a second navigation.
    if (!ContentReady() || isLeaving_)
        return;
    // Compared before playhead_ is overwritten. Ids that differ only in case count as the same
    // title and cause no reload.
    const bool isOtherTitle = playhead->ContentId.compare(playhead_->ContentId, Qt::CaseInsensitive) != 0;
    playhead_ = playhead;
    if (!playhead->HasStreamStarted()) { // also the next episode, chosen while the user waits here
        // From here on even a late user counts as waiting. Someone who entered during a running
        // stream has true; a play-head that has not started makes it false, and the next one that
        // has started takes them along.
        initiallyLoadedPlayheadStarted_ = false;
        needs_.Group->MonitorPlayhead();
    } else if (!initiallyLoadedPlayheadStarted_) {
        // Returns without UpdateOffer, because the page is about to be left.
        return Detach(NavigateToVideoAsync(false), "Unable to follow the group to its video");
    }
    UpdateOffer();
    // The offer above was still made with the old title, so TryUpdateEpisodeAsync makes it again
    // once the new one is loaded.
    if (isOtherTitle) {
        const auto update = [this](CancellationToken token) { return TryUpdateEpisodeAsync(token); };
        Detach(episodeUpdate_.Run(PageToken(), update), "Unable to show the episode of the group");
    }
}

Task<> TandroRoomPageViewModel::TryUpdateEpisodeAsync(CancellationToken cancellation) {
    const auto loaded = co_await Settle(Title()->LoadAsync(playhead_->ContentId, cancellation));
    // Only missing content sends the user back; other failures are thrown on to the caller by the
    // wait below.
    if (loaded.Failed<ContentNotFoundException>()) {
        co_await TellAndGoBackAsync(loaded.Failure);
        co_return;
    }
    co_await loaded.Work;
    UpdateOffer();
}

Task<> TandroRoomPageViewModel::TellAndGoBackAsync(Caught failure) {
    // Taken before the wait, so that the test below concerns the visit in which the failure
    // occurred.
    const CancellationToken page = PageToken();
    co_await ErrorService()->HandleExceptionAsync(failure);
    if (!page.stop_requested()) // the error service may have led elsewhere
        NavigateAway();
}

// ---- What the user does

// When the service does not answer, the page goes on with what it knows, unless the group has ended.
Task<> TandroRoomPageViewModel::TryJoinVideoPlaybackAsync() {
    const CancellationToken page = PageToken();
    // The returned state is not used here. What counts afterwards is whether the request failed
    // and whether the follower still has a group.
    const auto refresh = [this, page]() -> Task<> { co_await Api().GetGroupStateAsync(groupId_, page); };
    const auto refreshed = co_await Settle(WithProgressAsync(StayDuringAsync(Async(this, refresh))));
    ThrowIfCancelled(page);
    // Both conditions are needed: a failed request with a group still present goes on to the
    // video. That way leads over IsExiting, and navigation starts only when the view runs
    // ViewExitCompleteCommand.
    if (refreshed.Failed<Tandro::GroupStateException>() && !needs_.Group->Group())
        co_await TellAndGoBackAsync(refreshed.Failure);
    else
        SetIsExiting(true);
}

Task<> TandroRoomPageViewModel::NavigateToVideoAsync(bool wasUserInitiated) {
    // A press on the button and a starting group can both lead here. The exchange lets the first
    // caller through and turns the second away.
    if (std::exchange(isLeaving_, true))
        co_return;
    const CancellationToken page = PageToken();
    // The preference is changed only if the title has such a version, the feature is on and the
    // user has not chosen it yet. A failed update does not hold up playback.
    if (Title()->Video()->HasImaxVersion() && !needs_.Profiles->PreferImaxVersion() &&
        needs_.Content->IsImaxEnabled()) // so that all see the same version
        co_await Try(
            needs_.Profiles->UpdateImaxPreferenceAsync(true, page),
            "Exception setting IMAX preference for playback"
        );
    ThrowIfCancelled(page);
    // trackedButton_ has a value here, since UpdateOffer has run before the content became ready.
    // An automatic join has its own event, whichever button is shown.
    const bool joins = trackedButton_ == TileElementType::JoinStreamButton;
    const char* event = !wasUserInitiated ? TandroRoomPageUrns::AutoJoinStreamClickedUrn
        : joins                           ? TandroRoomPageUrns::JoinStreamClickedUrn
                                          : TandroRoomPageUrns::StartStreamClickedUrn;
    TrackClick(event, callToActionContainer_, *trackedButton_);
    needs_.Group->NavigateToVideo(*playhead_);
}

Task<> TandroRoomPageViewModel::TryChangeEpisodeAsync() {
    TrackClick(
        TandroRoomPageUrns::ChangeEpisodeClickedUrn,
        callToActionContainer_,
        TileElementType::ChangeEpisodeButton
    );
    // Makes IsBusy true while the modal is open, which disables leaving and joining. Settle makes
    // sure that the flag is cleared again before a failure is thrown.
    SetIsChangingEpisode(true);
    const auto changed = co_await Settle(TryActionAsync(ChangeEpisodeAsync()));
    SetIsChangingEpisode(false);
    co_await changed.Work;
}

// The room shows the episode only when the group has it.
Task<> TandroRoomPageViewModel::ChangeEpisodeAsync() {
    const CancellationToken page = PageToken();
    const auto current = New<TandroChangeEpisodeNavigation>();
    current->EncodedSeriesId = Title()->Video()->EncodedSeriesId;
    current->InitialEpisodeId = Title()->Video()->Id();
    current->InitialSeasonId = Title()->Video()->SeasonId;
    const auto picker = co_await needs_.Modals->OpenAsync<TandroChangeEpisodePageViewModel>(
        ModalView::TandroChangeEpisodePage, current, page
    );
    const Ref<KavoVideo> episode = picker ? picker->ChosenEpisodeAsset() : nullptr;
    // Closing the modal without a choice leaves group and title as they are.
    if (!episode)
        co_return;
    const auto change = [this, episode, page]() -> Task<> {
        playhead_ = co_await Api().CreatePlayheadAsync(
            groupId_,
            playhead_->PlayheadId,
            episode->ContentId,
            episode->RunTime(),
            Tandro::PlayState::Paused,
            page
        );
        co_await Title()->ShowAsync(episode, page);
    };
    // change is a coroutine lambda whose captures live in the lambda object, so it is awaited
    // here, while that object still exists.
    co_await WithProgressAsync(StayDuringAsync(Async(this, change)));
}

Task<> TandroRoomPageViewModel::TryLeaveGroupAsync() {
    TrackClick(
        TandroRoomPageUrns::LeaveTandroClickedUrn, callToActionContainer_, TileElementType::LeaveTandroButton
    );
    // This ends the membership through the follower, after a question, unlike
    // LeaveWithDeviceAsync, which asks nothing.
    if (co_await needs_.Group->PromptUserToLeaveAsync())
        co_await TryActionAsync(WithProgressAsync(StayDuringAsync(needs_.Group->LeaveAsync())));
}

Task<bool> TandroRoomPageViewModel::OnBackRequestedAsync() {
    const CancellationToken page = PageToken();
    // A failed leave request is not passed on, so it cannot keep the user from going back.
    co_await Try(
        WithProgressAsync(StayDuringAsync(LeaveWithDeviceAsync())),
        "Unable to complete a Tandro Device Leave request."
    );
    co_return !page.stop_requested(); // hiding the window has led back already
}

// The profile stays a member, and can come back.
Task<> TandroRoomPageViewModel::LeaveWithDeviceAsync() {
    const auto group = needs_.Group->Group();
    // The exchange stands last, so isLeaving_ is set only when there is a device to take out of
    // the group.
    if (!group || !group->GroupDeviceId || std::exchange(isLeaving_, true))
        co_return;
    // Sent without the page's token, so that closing the page does not cancel it.
    const auto left = co_await Settle(Api().DeviceLeaveAsync(groupId_, *group->GroupDeviceId, {}));
    const auto* refusal = left.Failed<Tandro::DeviceLeaveException>();
    // A refusal because the group has ended counts as having left; other failures are thrown here.
    if (!refusal || !refusal->HasGroupEnded())
        co_await left.Work;
}

// ---- Reports

QString TandroRoomPageViewModel::PageLoadEventName() const {
    return TandroRoomPageUrns::PageActivatedUrn;
}

QString TandroRoomPageViewModel::ContainerViewEventName() const {
    return TandroRoomPageUrns::ContainerViewedUrn;
}

Values TandroRoomPageViewModel::CreateTrackingVariables(Values variables) const {
    variables = ViewModelBase::CreateTrackingVariables(std::move(variables));
    // Without a group the value is empty, which keeps "unknown" apart from "not the host".
    variables[TrackingKeys::IsTandroHost] = needs_.Group->Group() ? Value(needs_.Group->IsHost()) : Value();
    variables[TrackingKeys::ContentAsset] = Title()->Video();
    variables[TrackingKeys::CanJoinVideoPlayback] = CanJoinVideoPlayback();
    return variables;
}

void TandroRoomPageViewModel::TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables) {
    ViewModelBase::TrackPageLoad(startTime, loadTime, std::move(variables));
    ReportSeen(callToActionContainer_);
}

// When the user becomes the host, reports see another page.
void TandroRoomPageViewModel::UpdateTrackedButton(TileElementType button) {
    // The first call fills both elements. Later calls replace only the first, so the leave button
    // keeps its place at index 1.
    const auto before = std::exchange(trackedButton_, button);
    if (before == button)
        return;
    if (before)
        callToActionContainer_->Elements[0] = New<TileElement>(button);
    else
        callToActionContainer_->Elements = {
            New<TileElement>(button), New<TileElement>(TileElementType::LeaveTandroButton)
        };
    // A change from join to start gets a new page view id and a second page load report, with no
    // load time. The first button and a change from start to join do not.
    if (before && button == TileElementType::StartStreamButton) {
        SetPageViewId(QUuid::createUuid());
        TrackPageLoad(Clock::Now(), 0s);
    }
}

} // namespace Pryx::Logic

#include "moc_TandroRoomPageViewModel.cpp"
