/*
 * Declares what the room page binds to and the state behind it. Commands from the view, events of
 * the group follower and calls from the shell all end in the private methods, which share
 * playhead_, isLeaving_ and the flags behind IsBusy. Most visible properties are derived from
 * these and are rewritten when the group changes, so change the source and run UpdateOffer rather
 * than setting them one by one.
 */
#pragma once
// TandroRoomPageViewModel: the room in which a group gathers. The host chooses the episode and starts;
// users who wait here are then taken along, and those who come later join by the same button.

#include "Platform/System/LifeCycle.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/CoViewing/GroupFollower.h"
#include "Pryx/Logic/Navigation/ModalService.h"
#include "Pryx/Logic/Navigation/Parameters/RoomParameters.h"
#include "Pryx/Logic/Shell/ViewModelBase.h"
#include "RoomTitleViewModel.h"

namespace Pryx::Logic {

class TandroRoomPageViewModel : public Pryx::Logic::ViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    OBJECT(Pryx::Logic::RoomTitleViewModel, Title, title)
    OBJECT(Pryx::Logic::TandroProfileItemViewModel, CurrentProfile, currentProfile)
    OBJECT(Pryx::Logic::TandroProfileItemViewModel, Profile1, profile1) // the others keep their places
    OBJECT(Pryx::Logic::TandroProfileItemViewModel, Profile2, profile2)
    OBJECT(Pryx::Logic::TandroProfileItemViewModel, Profile3, profile3)
    OBJECT(Pryx::Logic::TandroProfileItemViewModel, Profile4, profile4)
    OBJECT(Pryx::Logic::TandroProfileItemViewModel, Profile5, profile5)
    OBJECT(Pryx::Logic::TandroProfileItemViewModel, Profile6, profile6)
    PROPERTY(bool, ContentReady, contentReady, false)
    PROPERTY(bool, IsHost, isHost, false)
    PROPERTY(QString, TandroMessage, tandroMessage)
    PROPERTY(QUrl, PhoneIconUrl, phoneIconUrl)
    PROPERTY(QString, PageLoadAccessibleText, pageLoadAccessibleText)
    PROPERTY(QString, TandroStartJoinText, tandroStartJoinText)
    PROPERTY(QString, TandroStartJoinAccessibleText, tandroStartJoinAccessibleText)
    PROPERTY(double, Progress, progress, 0) // of the group in its title, 0 to 1
    PROPERTY(bool, IsChangeEpisodeVisible, isChangeEpisodeVisible, false)
    PROPERTY(bool, IsChangingEpisode, isChangingEpisode, false)
    PROPERTY(bool, IsExiting, isExiting, false) // the view fades out, and then says so
    COMMAND(LeaveGroupCommand, leaveGroupCommand, &TandroRoomPageViewModel::TryLeaveGroupAsync)
    COMMAND(
        JoinVideoPlaybackCommand,
        joinVideoPlaybackCommand,
        &TandroRoomPageViewModel::TryJoinVideoPlaybackAsync
    )
    COMMAND(ChangeEpisodeCommand, changeEpisodeCommand, &TandroRoomPageViewModel::TryChangeEpisodeAsync)
    COMMAND(
        ViewExitCompleteCommand,
        viewExitCompleteCommand,
        &TandroRoomPageViewModel::HandleViewExitCompleteCallbackAsync
    )

public:
    // Group is the source of both the group's state and the API, and Title becomes the bound Title
    // object, so the page works on the same instances as needs_.
    struct Needs {
        Ref<PageServices> Page;
        Ref<GroupFollower> Group;
        Ref<RoomTitleViewModel> Title;
        Ref<IModalService> Modals;
        Ref<IProfileService> Profiles;
        Ref<IAccessibilityStringService> AccessibilityStrings;
        Ref<DisplayFormatter> Formatter;
        Ref<System::ILifeCycle> LifeCycle;
        Ref<Config::CrantleConfiguration> Crantle;
        Ref<Config::ContentConfiguration> Content;
    };
    explicit TandroRoomPageViewModel(Needs needs);

    // Comes from the title, which LoadAsync loads; an id that is still empty after loading raises
    // an alert there.
    QString PageId() const override { return Title()->PageId(); }
    QString PageKey() const override { return PageId(); }
    Task<bool> OnBackRequestedAsync() override;

protected:
    void OnInitialize() override;
    void OnUninitialize() override;
    Task<> OnActivateAsync(CancellationToken cancellation) override;
    void OnPropertyChanged(const QString& name) override;

    QString PageLoadEventName() const override;
    QString ContainerViewEventName() const override;
    Values CreateTrackingVariables(Values variables = {}) const override;
    void TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables = {}) override;

private:
    using Member = Ref<TandroProfileItemViewModel>;

    Tandro::ITandroApi& Api() const { return *needs_.Group->Api(); }
    // Two flags are needed because the episode modal can be open while no request is showing
    // progress.
    bool IsBusy() const { return IsChangingEpisode() || IsProgressIndicationEnabled(); }
    bool CanJoinVideoPlayback() const;
    bool HasEnded() const;

    Task<> LoadAsync(CancellationToken cancellation);
    Task<> EnterGroupAsync(bool refresh, CancellationToken cancellation);
    Task<> JoinAsync(CancellationToken cancellation);
    void SetupProfiles();
    // An absent before looks for a free slot, and an absent now frees one.
    void ReplaceInSlot(const Member& before, const Member& now);
    // Call only with a play-head and a loaded title; it dereferences both.
    void UpdateOffer();
    void UpdateStartJoinText();
    void UpdateTrackedButton(TileElementType button);

    void OnPlayheadUpdated(const Ref<Tandro::Playhead>& playhead);
    Task<> TryUpdateEpisodeAsync(CancellationToken cancellation);
    Task<> TellAndGoBackAsync(Caught failure);

    Task<> TryJoinVideoPlaybackAsync();
    // Reached by the user's press once the view has faded out, hence true; a group that starts by
    // itself passes false.
    Task<> HandleViewExitCompleteCallbackAsync() { return NavigateToVideoAsync(true); }
    Task<> NavigateToVideoAsync(bool wasUserInitiated);
    Task<> TryChangeEpisodeAsync();
    Task<> ChangeEpisodeAsync();
    Task<> TryLeaveGroupAsync();
    Task<> LeaveWithDeviceAsync();

    const Needs needs_;
    // Created once and handed to the follower on each load. The reference is fixed, but the
    // contents change, and SetupProfiles reads them after ShowMembersAsync.
    const Ref<GroupFollower::Members> members_ = New<GroupFollower::Members>();
    const Ref<VirtualTileContainer> callToActionContainer_;
    // Empty until the first UpdateOffer, which UpdateTrackedButton uses to tell the first button
    // from a later change.
    std::optional<TileElementType> trackedButton_; // to start or to join
    Connection background_;

    QUuid groupId_;
    // Null until EnterGroupAsync has run. Later it is replaced by updates from the group and by
    // the host's own change of episode.
    Ref<Tandro::Playhead> playhead_;
    // True only while the stream that was running on entry goes on; a play-head that has not
    // started clears it.
    bool initiallyLoadedPlayheadStarted_ = false;
    // Cleared by LoadAsync, so a return to the room begins afresh.
    bool isLeaving_ = false; // for the video, or back
    // Runs the title updates for new play-heads, bound to the token of the page.
    LatestOnly episodeUpdate_;
};

} // namespace Pryx::Logic
