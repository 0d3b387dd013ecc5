#include "Pryx/Logic/MediaSession/PlaybackService.h"

#include "Kest/Sdk/Media/MediaExceptions.h"
#include "Platform/Testing/Testing.h"

using namespace Kest::Sdk::Media;
using namespace Pryx::Logic;

namespace {
struct RefusingMedia : Object, IMediaApi {
    std::vector<MediaNotAllowedError> Errors;

    Task<Ref<MediaItem>> FetchAsync(MediaDescriptor, Ref<PlaybackContext>, PlaylistType, CancellationToken)
        override {
        MediaNotAllowedException refused(Refused::Payload, {});
        refused.Errors = Errors;
        throw refused;
        co_return nullptr;
    }
    Ref<PlaybackContext> InitializePlaybackContext(PlaybackSelection) override { return {}; }
    Ref<PlaybackSession> CreatePlaybackSession(Ref<IPlayerAdapter>, Ref<Kest::Sdk::CdnFallbackConfiguration>)
        override {
        return {};
    }
    Task<Ref<BifThumbnailSet>> GetBifThumbnailSetAsync(Ref<MediaItem>, ThumbnailResolution, CancellationToken)
        override {
        co_return nullptr;
    }
    Task<QByteArray> DownloadBifThumbnailAsync(Ref<Presentation>, CancellationToken) override {
        co_return QByteArray();
    }
    Task<QString> DerivePlaybackScenarioAsync(MediaDescriptor, CancellationToken) override {
        co_return QString();
    }
    Task<> DispatchEventsAsync(CancellationToken) override { co_return; }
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
