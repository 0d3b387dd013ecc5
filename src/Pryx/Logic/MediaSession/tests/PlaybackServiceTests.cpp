#include "Pryx/Logic/MediaSession/PlaybackService.h"

#include "Kest/Sdk/Media/MediaExceptions.h"
#include "Platform/Testing/Testing.h"
#include "Pryx/Testing/DesignTimePlaybackService.h"

using namespace Kest::Sdk::Media;
using namespace Pryx::Logic;

namespace {
struct RefusingMedia : Pryx::UI::DesignTime::DesignTimePlaybackService {
    std::vector<MediaNotAllowedError> Errors;

    Task<Ref<MediaItem>> FetchAsync(MediaDescriptor, Ref<PlaybackContext>, PlaylistType, CancellationToken)
        override {
        MediaNotAllowedException refused(Refused::Payload, {});
        refused.Errors = Errors;
        throw refused;
        co_return nullptr;
    }
};
} // namespace

TEST(PlaybackService, SaysWhatARefusalMeans) {
    using enum MediaNotAllowedErrors;
    const struct {
        std::vector<MediaNotAllowedError> Errors;
        QString Name;
        QStringList Descriptions;
    } cases[] = {
        {{{Blackout, "one"}, {NotEntitled, ""}}, "NotEntitledException", {}},
        {{{Blackout, "one"}, {KidsModeEnabled, "no"}, {Blackout, "two"}}, "BlackoutException", {"one", "two"}
        },
        {{{ProfileMissing, ""}}, "UserProfileNotFoundException", {}},
        {{{AgeNotVerified, ""}}, "MediaNotAllowedException", {}},
    };
    const auto media = New<RefusingMedia>();
    const auto service = New<PlaybackService>(media);
    for (const auto& each : cases) {
        media->Errors = each.Errors;
        const auto fetched = RunToEnd(Settle(service->FetchMediaAsync({}, {}, PlaylistType::Complete, {})));
        ASSERT_TRUE(fetched.Failure);
        EXPECT_EQ(fetched.Failure->Name(), each.Name);
        const auto* blackout = fetched.Failed<Pryx::Logic::Media::BlackoutException>();
        EXPECT_EQ(blackout ? blackout->Descriptions : QStringList(), each.Descriptions);
    }
}
