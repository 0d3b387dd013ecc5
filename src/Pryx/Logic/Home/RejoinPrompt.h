#pragma once
// RejoinPrompt: asks the user to join a group that the profile is in, and this device perhaps not: after
// sleep, when the window was hidden with the group on it, or when the profile has joined on another
// device, perhaps while the event socket was closed. A group waits until its question is on the screen: where
// that would disturb, for the next page, for a modal to close, or for the user or the connection to come
// back. It also takes this device out of groups that are on no page any more.

#include "Platform/System/LifeCycle.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Account/QuendaSocketService.h"
#include "Pryx/Logic/Content/Api/ContentService.h"
#include "Pryx/Logic/CoViewing/ITandroService.h"
#include "Pryx/Logic/Navigation/ModalService.h"
#include "Pryx/Logic/Navigation/NavigationService.h"
#include "Pryx/Logic/Shell/IMessageService.h"
#include "Pryx/Logic/Strings/Forward.h"

namespace Pryx::Logic {

class RejoinPrompt : public Object {
public:
    struct Needs {
        Ref<ITandroService> Tandro;
        Ref<IProfileService> Profiles;
        Ref<IContentService> Content;
        Ref<INavigationService> Navigation;
        Ref<IModalService> Modals;
        Ref<IMessageService> Messages;
        Ref<IAppStringService> Strings;
        Ref<System::ILifeCycle> LifeCycle;
        Ref<IQuendaSocketService> Socket;
    };
    explicit RejoinPrompt(Needs needs) : needs_(std::move(needs)) {}

    // For as long as the main page is there, which knows its content pages.
    void Start(std::function<bool()> isOnContentPage);
    void Stop();

    void CheckForTandroState(); // by itself after a change of the profile, and on resuming

private:
    Tandro::ITandroApi& Api() const { return *needs_.Tandro->Api(); }

    Task<> CheckForTandroStateAsync(List<QUuid> known, CancellationToken cancellation);
    Task<> OnProfileJoinedAsync(Ref<Tandro::ProfileJoined> joined, CancellationToken cancellation);
    Task<> TryPromptForQueuedTandroAsync(CancellationToken cancellation);
    Task<> PromptToRejoinTandroAsync(QUuid groupId, CancellationToken cancellation);
    void LetWait(const QUuid& groupId);
    Task<> LeaveWithThisDeviceAsync(QUuid groupId) const;
    Value PageOpenedWith() const;
    std::optional<QUuid> GroupOnScreen() const; // whose room, film or up-next page the user sees
    bool MayAskNow() const;

    const Needs needs_;
    std::function<bool()> isOnContentPage_;
    std::vector<Connection> connections_;
    CancellationSource check_;          // a newer check ends all that is under way
    CancellationSource question_;       // closes the one that is open
    std::vector<QUuid> waiting_;        // the latest is asked about first
    std::optional<QUuid> askedGroupId_; // while the question is open
    std::optional<QUuid> shownGroupId_; // on the page that was opened last
};

} // namespace Pryx::Logic
