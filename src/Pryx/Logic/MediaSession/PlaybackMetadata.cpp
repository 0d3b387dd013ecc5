/*
 * Derives from a title's type and metadata the link to play, the stream type as text and the
 * playback intent that are given to the service and its reports.
 */
#include "PlaybackMetadata.h"

namespace Pryx::Logic {

PlaybackMetadata GetPlaybackMetadata(const KavoMedia& media) {
    const auto links = MemberOf(media.MediaMetadata, &MediaMetadata::PlaybackUrls);
    const auto type = MemberOf(media.MediaMetadata, &MediaMetadata::ProductType);
    if (type == MediaProductType::Live) {
        // The kind is the outer loop, so its order beats that of the links: with links "linear"
        // and "event", the event link is returned and IsLinear stays false.
        for (const QString kind : {"video", "event", "linear"})
            for (const Ref<HypermediaLink>& link : links)
                if (link->Rel.compare(kind, Qt::CaseInsensitive) == 0)
                    return {link->Href, kind == "linear"};
    } else if (type != MediaProductType::Vod) {
        Alert(QString("Unhandled ProductType of type %1. Falling back to first item.").arg(NameOf(type)));
    }
    // Also reached by a live title with none of the three kinds; its first link then counts as not
    // linear.
    return {links.empty() ? QString() : links[0]->Href};
}

QString GetStreamType(const KavoMedia& media) {
    // Airings are settled first, so a non-linear one is "event" whether or not it is a live
    // broadcast.
    if (const auto* airing = dynamic_cast<const Airing*>(&media))
        return !airing->IsLinear() ? "event" : airing->IsLiveBroadcast ? "linear" : "linearReair";
    if (!dynamic_cast<const KavoVideo*>(&media))
        return "";
    return media.ProgramType == ProgramType::Sports || media.IsStudioShow() ? "eventReplay" : "SVOD";
}

Kest::Sdk::PlaybackIntent GetPlaybackIntent(MediaPlaybackIntent intent) {
    using Kest::Sdk::PlaybackIntent;
    switch (intent) {
    case MediaPlaybackIntent::AutoPlay: return PlaybackIntent::Autoplay;
    case MediaPlaybackIntent::AutoAdvance: return PlaybackIntent::AutoAdvance;
    case MediaPlaybackIntent::Restart: return PlaybackIntent::UserActionRestartButton;
    case MediaPlaybackIntent::FeedSwitch: return PlaybackIntent::FeedSwitch;
    // Intents without a case of their own are reported as a plain user action.
    default: return PlaybackIntent::UserAction;
    }
}

} // namespace Pryx::Logic
