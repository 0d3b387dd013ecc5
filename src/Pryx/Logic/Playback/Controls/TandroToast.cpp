#include "TandroToast.h"

#include "Narration.h"
#include "Pryx/Core/CompositeFormat.h"
#include "Pryx/Core/Logger.h"
#include "Pryx/Logic/CoViewing/TandroProfileItemViewModel.h"
#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/DisplayFormatter.h"
#include "Pryx/Logic/Strings/PictureAddress.h"
#include "Pryx/Logic/Strings/Replacer.h"
#include "Pryx/Logic/Strings/StringServices.h"

namespace Pryx::Logic {

using Pryx::Media::Tandro::TandroNotification;
using Pryx::Media::Tandro::TandroNotificationKind;

namespace {
enum Urgency { Seeks, PlaysAndPauses, Reactions, Profiles };

struct Treatment {
    Urgency Queue;
    const char* TextKey;
};

Treatment TreatmentOf(TandroNotificationKind kind) {
    using enum TandroNotificationKind;
    switch (kind) {
    case SeekForward:
    case SeekBackward: return {Seeks, "tandro_player_event_seek"};
    case Play: return {PlaysAndPauses, "tandro_player_event_play"};
    case Pause: return {PlaysAndPauses, "tandro_player_event_pause"};
    case Reaction: return {Reactions, "tandro_player_reaction_receive"};
    case ProfileJoined: return {Profiles, "tandro_player_event_join"};
    case ProfileLeft: break;
    }
    return {Profiles, "tandro_player_event_leave"};
}

QString TextOf(const TandroNotification& notification, const QString& name) {
    const QString position = DisplayFormatter::GetMediaTimelineText(notification.Position);
    return Replacer(StringServices::Current().App->GetResource(TreatmentOf(notification.Kind).TextKey))
        .Add("new_playhead", position.rightJustified(5, u'0'))
        .Add("profile_name", name)
        .Render();
}

QString Shortened(const QString& name) {
    constexpr int Longest = 30;
    if (name.size() <= Longest)
        return name;
    return name.first(name[Longest].isLowSurrogate() ? Longest - 1 : Longest) + u'…';
}
} // namespace

void TandroToast::Queue(const TandroNotification& notification) {
    Ref<TandroProfileItemViewModel> member;
    for (int i = 0; TandroProfiles && i < TandroProfiles->Count() && !member; ++i)
        if (const auto each = (*TandroProfiles)[i];
            each->GroupProfile && each->GroupProfileId() == notification.GroupProfileId)
            member = each;
    if (!member) {
        Core::Logger::Current()->Log(
            "Unable to queue notification. Profile is missing.", "DevAlert", Core::LogLevel::Warning
        );
        return;
    }
    const Urgency urgency = TreatmentOf(notification.Kind).Queue;
    if (urgency == Seeks) { // they belong to the place that has been left
        queues_[Reactions].clear();
        queues_[PlaysAndPauses].clear();
    }
    if (urgency <= PlaysAndPauses)
        showing_.Cancel();
    const QUrl avatar = urgency == Reactions ? QUrl() : member->AvatarUri();
    queues_[urgency].push_back({notification, member->GroupProfile->Name, avatar});
    if (!showing_.IsRunning())
        ShowNext();
}

void TandroToast::ShowNext() {
    const auto hasItems = [](const auto& queue) { return !queue.empty(); };
    SetIsShown(false);
    const auto queue = std::ranges::find_if(queues_, hasItems);
    if (queue == queues_.end())
        return;
    const QueuedTandroNotification item = queue->front();
    queue->pop_front();
    const bool isSeek = queue == queues_.begin() + Seeks;
    const TimeSpan duration = std::ranges::any_of(queues_, hasItems) ? 1165ms : isSeek ? 3015ms : 1850ms;
    showing_.Start(duration, [this] { ShowNext(); }, [this] { SetIsShown(false); });
    try {
        Show(item);
    } catch (const Failure&) { // a format of the configuration is broken
        Alert("Unable to show a notification of the group", Caught::Current());
    }
}

void TandroToast::Show(const QueuedTandroNotification& item) {
    const TandroNotification& notification = item.Notification;
    const bool isReaction = notification.Kind == TandroNotificationKind::Reaction;
    SetKind(notification.Kind);
    SetText(TextOf(notification, Shortened(item.Name)));
    SetAvatarUri(item.AvatarUri);
    SetReactionUri(isReaction ? FindReactionUri(notification.ReactionId) : QUrl());
    Narration::Narrate(SpokenText(item));
    SetIsShown(true);
}

QString TandroToast::SpokenText(const QueuedTandroNotification& item) const {
    const TandroNotification& notification = item.Notification;
    const auto& spoken = Narration::Spoken();
    const Urgency urgency = TreatmentOf(notification.Kind).Queue;
    if (urgency == Reactions) {
        const QString key = Core::Format(TandroReactionAccessibilityTemplate, {notification.ReactionId});
        return Replacer(spoken.GetResource(key)).Add("profile_name", item.Name).Render();
    }
    if (urgency != Seeks)
        return TextOf(notification, item.Name);
    return Replacer(spoken.tandro_player_event_seek())
        .Add("minutes", QString::number(notification.Position / 1min))
        .Add("seconds", QString::number(notification.Position % 1min / 1s))
        .Add("profile_name", item.Name)
        .Render();
}

QUrl TandroToast::FindReactionUri(const QString& reactionId) const {
    if (TandroReactionUrlFormat.isEmpty() || TandroReactionImageTemplate.isEmpty())
        return {};
    const QString key = Core::Format(TandroReactionImageTemplate, {reactionId});
    const QString imageId = StringServices::Current().App->GetResource(key);
    return FindPictureAddress(TandroReactionUrlFormat, CrantleBaseUrl, imageId);
}

} // namespace Pryx::Logic

#include "moc_TandroToast.cpp"
