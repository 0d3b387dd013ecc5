/*
 * Reduces a playlist to one class of sound. AudioFilter first rates each audio group by its
 * renditions, then picks the groups of the best rating that the device supports and a variant
 * uses. Filter drops the renditions and variants outside those groups and changes the given
 * playlist itself.
 */
#include "HlsPlaylistExtensions.h"

#include <algorithm>
#include <map>

namespace Pryx::Media::Hls {

using Audio::SupportedAudioType;

namespace {
using Groups = QSet<QString>; // their names in lower case

bool Contains(const Groups& groups, const QString& name) {
    return groups.contains(name.toLower());
}

SupportedAudioType KindOf(const AudioRendition& rendition) {
    const std::optional<int> channels = rendition.NumericChannels();
    // Asked before the channel count, because a value such as "16/JOC" is no number and would
    // otherwise end as Unknown. Counts of 1 and 2 give TwoChannel, 6 gives MultiChannel.
    if (rendition.IsAtmos())
        return SupportedAudioType::Atmos;
    if (!channels)
        return SupportedAudioType::Unknown;
    return *channels > 2 ? SupportedAudioType::MultiChannel : SupportedAudioType::TwoChannel;
}

class AudioFilter {
public:
    explicit AudioFilter(const HlsPlaylist& playlist)
        : renditions_(playlist.ItemsOf<AudioRendition>()),
          variants_(playlist.ItemsOf<Variant>()) {
        for (const Ref<AudioRendition>& rendition : renditions_) {
            auto& kind = kinds_.try_emplace(rendition->GroupId(), SupportedAudioType::Unknown).first->second;
            // Needs the enumerators to run from the best kind to Unknown: a group with "2" and "6"
            // becomes MultiChannel, as the smaller value wins.
            kind = std::min(kind, KindOf(*rendition));
        }
    }

    // The groups of the best kind of sound that some variant has, from the one supported downwards.
    Groups ChooseGroups(SupportedAudioType supported) const {
        constexpr SupportedAudioType BestFirst[] = {
            SupportedAudioType::Atmos, SupportedAudioType::MultiChannel, SupportedAudioType::TwoChannel
        };
        for (const SupportedAudioType kind : BestFirst) {
            // Two channels are tried whatever the device supports. With MultiChannel supported,
            // Atmos is passed over and the other two are tried in turn.
            if (kind < supported && kind != SupportedAudioType::TwoChannel)
                continue;
            const Groups groups = GroupsOf(kind);
            const auto isUsed = [&](const Ref<Variant>& variant) {
                return Contains(groups, variant->AudioGroupId());
            };
            // Groups that no variant names are passed over, since Filter would then remove every
            // variant.
            if (std::ranges::any_of(variants_, isUsed))
                return groups;
        }
        return {};
    }

    bool IsWithin(const Groups& groups) const {
        return std::ranges::all_of(renditions_, [&](const Ref<AudioRendition>& rendition) {
            return Contains(groups, rendition->GroupId());
        });
    }

private:
    Groups GroupsOf(SupportedAudioType kind) const {
        Groups groups;
        for (const auto& [name, kindOfGroup] : kinds_)
            if (kindOfGroup == kind)
                groups += name.toLower();
        return groups;
    }

    List<Ref<AudioRendition>> renditions_;
    List<Ref<Variant>> variants_;
    std::map<QString, SupportedAudioType> kinds_; // a group is what the best of its renditions is
};
} // namespace

Ref<HlsPlaylist> Filter(Ref<HlsPlaylist> playlist, SupportedAudioType supported) {
    const AudioFilter filter(*playlist);
    const Groups groups = filter.ChooseGroups(supported);
    if (groups.isEmpty() || filter.IsWithin(groups))
        return playlist;
    List<Ref<HlsContent>> kept;
    for (const Ref<HlsContent>& item : playlist->Items) {
        const auto rendition = item.As<AudioRendition>();
        const auto variant = item.As<Variant>();
        const QString group = rendition ? rendition->GroupId()
            : variant                   ? variant->AudioGroupId()
                                        : QString();
        // Other tags and plain lines stay. A variant is judged by its AUDIO group, so with only
        // "surround" chosen, one that names "stereo" goes.
        if ((!rendition && !variant) || Contains(groups, group))
            kept.Add(item);
    }
    playlist->Items = kept;
    return playlist;
}

} // namespace Pryx::Media::Hls
