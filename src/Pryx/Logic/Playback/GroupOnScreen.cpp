#include "GroupOnScreen.h"

#include "Pryx/Config/CrantleConfiguration.h"
#include "Pryx/Config/PlaybackConfiguration.h"
#include "TandroTooltips.h"

namespace Pryx::Logic {

GroupOnScreen::GroupOnScreen(Needs needs) : needs_(std::move(needs)) {}

void GroupOnScreen::Show(
    const Ref<GroupFollower>& group,
    const VideoNavigation& video,
    const Ref<CustomPlayerTransportControls>& controls,
    const QString& profileId,
    const CancellationToken& page
) {
    using namespace Tandro;
    const auto tell = [controls = Weak(controls)](const TandroNotification& notification) {
        if (const auto player = controls.Lock())
            player->QueueTandroNotification(notification);
    };
    connections_.clear();
    connections_.push_back(group->MemberJoined.Connect([tell](MemberEventArgs& e) {
        tell(ProfileJoinedNotification(e.GroupProfileId));
    }));
    connections_.push_back(group->MemberLeft.Connect([tell](MemberEventArgs& e) {
        tell(ProfileLeftNotification(e.GroupProfileId));
    }));
    connections_.push_back(controls->Closed.Connect([this] { needs_.Tooltips->OnTransportControlsClosed(); })
    );
    connections_.push_back(controls->RatingsOverlayControlClosed.Connect([this, page] {
        if (!page.stop_requested()) // leaving the page closes the rating, too
            needs_.Tooltips->OnRatingsOverlayControlClosed();
    }));

    TandroToast& toast = *controls->Toast();
    toast.TandroProfiles = New<GroupFollower::Members>();
    toast.TandroReactionIds = needs_.Configuration->ReactionIds;
    toast.TandroReactionImageTemplate = needs_.Configuration->ReactionImageTemplate;
    toast.TandroReactionAccessibilityTemplate = needs_.Configuration->ReactionAccessibilityTemplate;
    toast.TandroReactionUrlFormat = needs_.Crantle->TandroReactionUrlFormat;
    toast.CrantleBaseUrl = needs_.Crantle->CrantleBaseUrl;
    group->Follow(*video.GroupId, video.PlayheadId, toast.TandroProfiles, page);
    Detach(group->ShowMembersAsync(), "Unable to show the members of the group");
    if (!profileId.isEmpty())
        needs_.Tooltips->OfferTo(profileId);
}

void GroupOnScreen::OnUserInteracted() {
    needs_.Tooltips->OnUserInteracted();
}

void GroupOnScreen::CloseHints() {
    needs_.Tooltips->CloseActiveNotifications();
}

} // namespace Pryx::Logic
