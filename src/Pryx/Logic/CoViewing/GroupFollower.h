#pragma once
// GroupFollower: what the room, the video page and the up-next page all do about their group. Each page has
// its own, from the table of services.
//     group->MovedOn.Connect(this, [this](auto& e) { group->NavigateToVideo(*e.Playhead, video); });
//     group->Follow(groupId, playheadId, TandroProfiles(), PageToken());
//     co_await group->ShowMembersAsync();
// It tells the user by itself of having left the group, with the way back, and of having become its host, and
// keeps the display on while friends wait for each other.

#include "ITandroService.h"
#include "Pryx/Logic/Navigation/Parameters/PlaybackParameters.h"
#include "TandroProfileItemViewModel.h"

namespace System {
class IKeepAwake;
}

namespace Pryx::Logic {

class AssetPictures;
struct Avatar;
class IContentService;
class IMessageService;
class INavigationService;
class INotificationService;
class IQuendaSocketService;
struct KavoMedia;

struct MemberEventArgs {
    QUuid GroupProfileId;
    Ref<TandroProfileItemViewModel> Item; // absent for a member who leaves without having been shown
};

class GroupFollower : public Object {
public:
    using Members = Ui::ObservableList<TandroProfileItemViewModel>;

    struct Needs {
        Ref<ITandroService> Tandro;
        Ref<IContentService> Content;
        Ref<AssetPictures> Pictures;
        Ref<INavigationService> Navigation;
        Ref<INotificationService> Notifications;
        Ref<IMessageService> Messages;
        Ref<IQuendaSocketService> Socket;
        Ref<System::IKeepAwake> KeepAwake;
    };
    explicit GroupFollower(Needs needs);
    ~GroupFollower() override;

    Event<MemberEventArgs> MemberJoined; // it is in the list now
    Event<MemberEventArgs> MemberLeft;   // another than the user; it is still in the list
    Event<> BecameHost;
    Event<Tandro::PlayheadUpdatedEventArgs> MovedOn;         // to another play-head; once for each
    Event<Tandro::PlayheadUpdatedEventArgs> PlayheadUpdated; // created, played, paused, sought, or checked

    // Until the token is cancelled or the page has left. Without a play-head id, the first play-head that
    // comes is new.
    void Follow(QUuid groupId, std::optional<QUuid> playheadId, Ref<Members> members, CancellationToken page);

    const Ref<Tandro::ITandroApi>& Api() const { return needs_.Tandro->Api(); }
    Ref<Tandro::GroupStateResponseItem> Group() const { return Api()->GetGroupState(groupId_); } // or absent
    bool IsHost() const { return Group() && Group()->IsHost(); }

    // Fills the list from what the API knows, in the order of joining. The user is one of them.
    Task<> ShowMembersAsync();
    void MonitorPlayhead(); // for pages where no player does; once is enough

    // Whether the group has come to the end of the story, or nearly: players in step are never quite at the
    // same place.
    static bool HasSeen(const KavoMedia& media, const Tandro::Playhead& playhead);

    // True when the user wants to. The last member is told that this ends the group.
    Task<bool> PromptUserToLeaveAsync();
    Task<> LeaveAsync(); // not being in the group any more is no failure

    // Only the first call leads anywhere. The page makes way for the film unless it is the room, which has no
    // film before.
    void NavigateToVideo(const Tandro::Playhead& playhead, const Ref<VideoNavigation>& before = {});

private:
    bool Concerns(const QUuid& groupId) const;
    void StayAwake();
    int IndexOf(const QUuid& groupProfileId) const;
    Ref<TandroProfileItemViewModel> Add(
        const Ref<Tandro::GroupProfile>& profile, const List<Ref<Avatar>>& avatars, const QString& caller
    );

    Task<> TryAddTandroProfileAsync(Ref<Tandro::GroupProfile> profile);
    void OnProfileLeft(const Tandro::ProfileLeftEventArgs& e);
    void Remove(const QUuid& groupProfileId);
    Task<> UpdateAsync();
    void OnPlayhead(const Ref<Tandro::Playhead>& playhead);
    void NotifyLeftGroupAndNavigateBack();

    const Needs needs_;
    QUuid groupId_;
    std::optional<QUuid> playheadId_;
    Ref<Members> members_;
    CancellationToken page_;
    AnyRef awake_;
    Timer break_; // which does not last for ever
    bool isMonitoring_ = false;
    bool hasNavigated_ = true; // and before there is a group to follow
};

} // namespace Pryx::Logic
