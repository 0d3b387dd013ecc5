#include "Pryx/Logic/MediaSession/MainContentMediaResource.h"
#include "Viewer.h"

using namespace Pryx::Logic;
using Pryx::Media::TimedTextTrack;
using Testing::Viewer;

namespace {
// The playlist names its tracks in small letters, the catalogue in capitals.
struct Title {
    explicit Title(const Viewer& viewer) {
        Resource->SuppressedAudioLanguages = {"RU"};
        QList<Streaming::Rendition> sounds{{.Name = "unknown", .Language = "it"}};
        for (const auto& [name, type] :
             {std::pair(QString("en"), AudioTrackType::Primary),
              {"fr-described", AudioTrackType::DescriptiveAudio},
              {"fr", AudioTrackType::Primary},
              {"de-described", AudioTrackType::DescriptiveAudio},
              {"ru", AudioTrackType::Primary}}) {
            sounds += {.Name = name, .Language = name.left(2)};
            const auto known = Resource->KnownAudioTracks.Add(New<AudioTrackModel>());
            known->RenditionName = name.toUpper();
            known->TrackType = type;
            if (name == "en")
                known->Features = {AudioTrackFeature::DolbyAtmos};
        }
        Audio = viewer.Tracks->TryCreateAudioTracks(Resource, sounds);

        const auto known = Resource->KnownTimedTextTracks.Add(New<TimedTextTrackModel>());
        known->RenditionName = "EN-SDH";
        known->TrackType = TimedTextTrackType::Sdh;
        for (const QString name : {"en-sdh", "en", "fr--FORCED--", "de"})
            Text.Add(
                viewer.Tracks->TryCreateTimedTextTrack(Resource, {.Name = name, .Language = name.left(2)}, 0)
            );
    }

    const Ref<MainContentMediaResource> Resource = New<MainContentMediaResource>();
    List<Ref<Pryx::Media::AudioTrack>> Audio;
    List<Ref<TimedTextTrack>> Text;
};
} // namespace

TEST(TrackSelection, BeginsWithWhatTheUserPrefers) {
    const struct {
        const char* Audio;
        const char* Text; // empty: off
        bool PrefersAccessible;
        const char* Chosen;
    } cases[]{
        {"fr", "", false, "fr fr--FORCED--"},
        {"FR", "en", true, "fr-described en-sdh"},
        {"en", "en", false, "en en"},
        {"en", "", true, "en "},
        {"de", "fr", false, "fr de"}, // both from the fallback: neither descriptions nor forced ones stand in
        {"it", "de", true, "fr de"},  // the catalogue does not know it
        {"ru", "de", false, "fr de"},
    };
    for (const auto& each : cases) {
        const Viewer viewer;
        const Title title(viewer);
        const auto& user = viewer.Preferences;
        user->SetAudioLanguage(each.Audio);
        user->SetAreCaptionsEnabled(*each.Text);
        user->SetTimedTextLanguage(each.Text);
        user->SetPreferDescriptiveAudio(each.PrefersAccessible);
        user->SetPreferSdh(each.PrefersAccessible);
        List<Ref<Pryx::Media::Rendition>> sounds;
        for (const auto& track : title.Audio)
            sounds.Add(track);
        const auto audio = viewer.Tracks->GetPreferredAudioTrack(sounds, {"de", "fr"}, user);
        const auto text = viewer.Tracks->GetPreferredTimedTextTrack(title.Text, audio, {"de"}, user);
        EXPECT_EQ(audio->Name + ' ' + text->Name, each.Chosen);
    }

    const Viewer viewer;
    const Title title(viewer);
    viewer.Preferences->SetAreCaptionsEnabled(true);
    viewer.Preferences->SetTimedTextLanguage("en");
    const auto begunWith = [&](const List<Ref<TimedTextTrack>>& tracks) {
        return viewer.Tracks->GetPreferredTimedTextTrack(tracks, {}, {"de"}, viewer.Preferences)->Name;
    };
    EXPECT_EQ(begunWith({title.Text[3], title.Text[0]}), "en-sdh") << "the language goes before the kind";
}

TEST(TrackSelection, KeepsChoicesAndReloadsOnlyAcrossSpatialSound) {
    for (const auto device : {Viewer::AudioType::Atmos, Viewer::AudioType::TwoChannel}) {
        const Viewer viewer(device);
        const Title title(viewer);
        const auto& user = viewer.Preferences;
        EXPECT_EQ(
            viewer.Tracks->UpdateUserAudioSettings(user, title.Audio[0], title.Audio[1]),
            device != Viewer::AudioType::Atmos
        );
        EXPECT_EQ(user->AudioLanguage(), "fr");
        EXPECT_TRUE(user->PreferDescriptiveAudio());

        constexpr auto Subtitles = Pryx::Media::TimedTextSupportMode::Subtitles;
        viewer.Tracks->UpdateUserTimedTextSettings(user, title.Text[0], Subtitles);
        viewer.Tracks->UpdateUserTimedTextSettings(user, TimedTextTrack::Off(), Subtitles);
        EXPECT_FALSE(user->AreCaptionsEnabled());
        EXPECT_TRUE(user->PreferSdh() && user->TimedTextLanguage() == "en")
            << "switching off forgets the choice";
        EXPECT_FALSE(viewer.Tracks->IsTimedTextTrackSelectable(title.Text[2]));
    }
}

TEST(TrackSelection, CaptionsThatNoPlaylistNamesHaveANameAndBeginByThemselves) {
    const struct {
        QStringList Known; // languages in the catalogue
        const char* Label;
        bool BeginsInGerman;
    } cases[]{
        {{}, "Closed Caption", true}, {{"en"}, "en text", false}, {{"en", "de"}, "Closed Caption", true}
    };
    for (const auto& [languages, label, beginsInGerman] : cases) {
        const Viewer viewer;
        const auto title = New<MainContentMediaResource>();
        title->TimedTextSupportMode = Pryx::Media::TimedTextSupportMode::ClosedCaptions;
        for (const QString& language : languages) {
            const auto known = title->KnownTimedTextTracks.Add(New<TimedTextTrackModel>());
            known->Language = language;
            known->Name = language + " text";
        }
        const auto track = viewer.Tracks->TryCreateTimedTextTrack(
            title, {.Kind = Streaming::RenditionKind::ClosedCaptions}, 0
        );
        EXPECT_EQ(track->Label, label);
        viewer.Preferences->SetAreCaptionsEnabled(true);
        viewer.Preferences->SetTimedTextLanguage("en");
        EXPECT_TRUE(viewer.Tracks->IsPreferredClosedCaptionTrack(track, viewer.Preferences));
        viewer.Preferences->SetTimedTextLanguage("de");
        EXPECT_EQ(viewer.Tracks->IsPreferredClosedCaptionTrack(track, viewer.Preferences), beginsInGerman);
    }
}
