#include "Ladder.h"

#include "MediaFailure.h"

namespace Streaming {

namespace {
enum class Use { Picture, Sound, Text };

struct Codec {
    const char* Name; // the start of what CODECS says
    Use Use;
    const char* Family; // null for what can not be played
};

// The first that fits. What is not here counts as a picture that can not be played.
constexpr Codec Codecs[] = {
    {"avc", Use::Picture, "H.264"},    {"hvc1", Use::Picture, "HEVC"},    {"hev1", Use::Picture, "HEVC"},
    {"mp4v", Use::Picture, "MPEG-4"},  {"mp4a.40.34", Use::Sound, "MP3"}, {"mp4a.40.33", Use::Sound, "MP2"},
    {"mp4a.6b", Use::Sound, "MP3"},    {"mp4a.69", Use::Sound, "MP3"},    {"mp4a.a5", Use::Sound, "AC-3"},
    {"mp4a.a6", Use::Sound, "E-AC-3"}, {"mp4a", Use::Sound, "AAC"},       {"mp3", Use::Sound, "MP3"},
    {"ac-3", Use::Sound, "AC-3"},      {"ec-3", Use::Sound, "E-AC-3"},    {"opus", Use::Sound, "Opus"},
    {"ac-4", Use::Sound, nullptr},     {"flac", Use::Sound, nullptr},     {"alac", Use::Sound, nullptr},
    {"dts", Use::Sound, nullptr},      {"wvtt", Use::Text, "WebVTT"},     {"stpp", Use::Text, "TTML"},
};

Codec FindCodec(const QString& name) {
    for (const Codec& codec : Codecs)
        if (name.startsWith(QLatin1StringView(codec.Name), Qt::CaseInsensitive))
            return codec;
    return {"", Use::Picture, nullptr};
}

bool IsPlayable(const Variant& variant) {
    return std::ranges::all_of(variant.Codecs, [](const QString& name) { return FindCodec(name).Family; });
}

bool HasOnlySound(const Variant& variant) {
    const auto isPicture = [](const QString& name) { return FindCodec(name).Use == Use::Picture; };
    return !variant.Codecs.isEmpty() && !variant.Resolution.isValid() &&
        std::ranges::none_of(variant.Codecs, isPicture);
}

// We read only WebVTT, and most packagers name that also where it stands by itself.
bool HaveOnlyUnreadableText(const QList<Variant>& variants) {
    QSet<QString> formats;
    for (const Variant& variant : variants)
        for (const QString& name : variant.Codecs)
            if (const Codec codec = FindCodec(name); codec.Use == Use::Text)
                formats += codec.Family;
    return formats == QSet<QString>{"TTML"};
}

// Variants of one kind fit each other.
struct Kind {
    QString Picture;
    QString Sound;
    int Channels = 0;

    bool operator==(const Kind&) const = default;
};

Kind KindOf(const Variant& variant, const QList<Rendition>& renditions) {
    Kind kind;
    for (const QString& name : variant.Codecs)
        if (const Codec codec = FindCodec(name); codec.Use != Use::Text)
            (codec.Use == Use::Picture ? kind.Picture : kind.Sound) = codec.Family;
    for (const Rendition& rendition : renditions)
        if (rendition.Kind == RenditionKind::Audio && rendition.Group == variant.AudioGroup)
            kind.Channels = std::max(kind.Channels, rendition.Channels);
    return kind;
}

// Sound that the device gives out as it is comes first, then the most steps, then what is cheapest to decode.
auto RankOf(const Kind& kind, const QList<Variant>& variants, int deviceChannels) {
    QSet<quint32> steps;
    for (const Variant& variant : variants)
        steps += variant.Bandwidth;
    const int channels = std::max(kind.Channels, 2);
    const int soundFit = channels <= deviceChannels ? channels : -channels;
    return std::tuple(soundFit, steps.size(), kind.Picture == "H.264", kind.Sound == "AAC");
}

QList<Variant> UsableVariants(QList<Variant> variants) {
    if (!std::ranges::all_of(variants, HasOnlySound))
        variants.removeIf(HasOnlySound);
    const QString offered = variants.first().Codecs.join(", ");
    variants.removeIf(std::not_fn(IsPlayable));
    if (variants.isEmpty())
        throw MediaCodecNotSupported("This device can not play " + offered + '.');
    return variants;
}
} // namespace

MasterPlaylist ChooseLadder(const MasterPlaylist& master, int deviceChannels) {
    QList<Kind> kinds;
    QList<QList<Variant>> ladders; // one for each kind
    for (const Variant& variant : UsableVariants(master.Variants)) {
        const Kind kind = KindOf(variant, master.Renditions);
        if (!kinds.contains(kind)) {
            kinds += kind;
            ladders.emplace_back();
        }
        ladders[kinds.indexOf(kind)] += variant;
    }
    const auto rank = [&](qsizetype i) { return RankOf(kinds[i], ladders[i], std::max(deviceChannels, 2)); };
    qsizetype best = 0;
    for (qsizetype i = 1; i < kinds.size(); ++i)
        if (rank(i) > rank(best))
            best = i;

    MasterPlaylist ladder = master;
    ladder.Variants = ladders[best];
    QSet<QString> groups;
    for (const Variant& variant : ladder.Variants)
        if (!variant.AudioGroup.isEmpty())
            groups += variant.AudioGroup;
    if (HaveOnlyUnreadableText(ladder.Variants))
        ladder.Renditions.removeIf([](const Rendition& rendition) {
            return rendition.Kind == RenditionKind::Subtitles;
        });
    ladder.Renditions.removeIf([&](const Rendition& rendition) {
        return rendition.Kind == RenditionKind::Audio && !groups.isEmpty() &&
            !groups.contains(rendition.Group);
    });
    // The first delivery of a track is heard, and the others only where its server fails. Of equals,
    // max_element gives the first, as ChooseVariant does.
    const QString heard = std::ranges::max_element(ladder.Variants, {}, &Variant::Bandwidth)->AudioGroup;
    std::ranges::stable_partition(ladder.Renditions, [&](const Rendition& rendition) {
        return rendition.Group == heard;
    });
    return ladder;
}

} // namespace Streaming
