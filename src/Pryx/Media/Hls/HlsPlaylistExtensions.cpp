#include "HlsPlaylistExtensions.h"

#include <algorithm>

namespace Pryx::Media::Hls {

using Audio::SupportedAudioType;

namespace {
class AudioFilter {
public:
    explicit AudioFilter(const HlsPlaylist& playlist)
        : renditions_(playlist.ItemsOf<AudioRendition>()),
          variants_(playlist.ItemsOf<Variant>()) {}

    // The groups of the best kind of sound that some variant has, from the one supported downwards.
    QStringList ChooseGroups(SupportedAudioType supported) const {
        constexpr SupportedAudioType bestFirst[] = {
            SupportedAudioType::Atmos, SupportedAudioType::MultiChannel, SupportedAudioType::TwoChannel
        };
        for (const SupportedAudioType kind : bestFirst) {
            if (kind < supported && kind != SupportedAudioType::TwoChannel)
                continue;
            const QStringList groups = GroupsOf(kind);
            const auto isUsed = [&](const Ref<Variant>& variant) {
                return groups.contains(variant->AudioGroupId(), Qt::CaseInsensitive);
            };
            if (std::ranges::any_of(variants_, isUsed))
                return groups;
        }
        return {};
    }

    bool IsWithin(const QStringList& groups) const {
        return std::ranges::all_of(renditions_, [&](const Ref<AudioRendition>& rendition) {
            return groups.contains(rendition->GroupId(), Qt::CaseInsensitive);
        });
    }

private:
    // A group is what the best of its renditions is.
    SupportedAudioType KindOf(const QString& group) const {
        SupportedAudioType kind = SupportedAudioType::Unknown;
        for (const Ref<AudioRendition>& rendition : renditions_)
            if (rendition->GroupId() == group)
                kind = std::min(kind, KindOf(*rendition));
        return kind;
    }

    static SupportedAudioType KindOf(const AudioRendition& rendition) {
        const std::optional<int> channels = rendition.NumericChannels();
        if (rendition.IsAtmos())
            return SupportedAudioType::Atmos;
        if (!channels)
            return SupportedAudioType::Unknown;
        return *channels > 2 ? SupportedAudioType::MultiChannel : SupportedAudioType::TwoChannel;
    }

    QStringList GroupsOf(SupportedAudioType kind) const {
        QStringList groups;
        for (const Ref<AudioRendition>& rendition : renditions_) {
            const QString group = rendition->GroupId();
            if (!groups.contains(group) && KindOf(group) == kind)
                groups += group;
        }
        return groups;
    }

    List<Ref<AudioRendition>> renditions_;
    List<Ref<Variant>> variants_;
};
} // namespace

Ref<HlsPlaylist> Filter(Ref<HlsPlaylist> playlist, SupportedAudioType supported) {
    const AudioFilter filter(*playlist);
    const QStringList groups = filter.ChooseGroups(supported);
    if (groups.isEmpty() || filter.IsWithin(groups))
        return playlist;
    List<Ref<HlsContent>> kept;
    for (const Ref<HlsContent>& item : playlist->Items) {
        const auto rendition = item.As<AudioRendition>();
        const auto variant = item.As<Variant>();
        const QString group = rendition ? rendition->GroupId()
            : variant                   ? variant->AudioGroupId()
                                        : QString();
        if ((!rendition && !variant) || groups.contains(group, Qt::CaseInsensitive))
            kept.Add(item);
    }
    playlist->Items = kept;
    return playlist;
}

} // namespace Pryx::Media::Hls
