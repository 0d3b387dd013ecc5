/*
 * Answers each call of the media interface with an empty result: a fresh PlaybackContext, a null
 * reference, or an empty byte array or string. Nothing is opened or fetched, no argument is read
 * and no state is kept, so calls may come in any order. The methods stay virtual, so a derived
 * class can replace one answer and leave the others empty.
 */
#pragma once
// DesignTimePlaybackService: has nothing to play. A test overrides what it wants answered.

#include "Kest/Sdk/Media/MediaApi.h"

namespace Pryx::UI::DesignTime {

namespace Sdk = Kest::Sdk::Media;

struct DesignTimePlaybackService : Object, Sdk::IMediaApi {
    Ref<Sdk::PlaybackContext> InitializePlaybackContext(Sdk::PlaybackSelection) override {
        return New<Sdk::PlaybackContext>();
    }
    Task<Ref<Sdk::MediaItem>> FetchAsync(
        Sdk::MediaDescriptor, Ref<Sdk::PlaybackContext>, Sdk::PlaylistType, CancellationToken
    ) override {
        // The task completes normally with a null item rather than failing, so a caller has to
        // test the result before using it.
        co_return nullptr;
    }
    Ref<Sdk::PlaybackSession>
    CreatePlaybackSession(Ref<Sdk::IPlayerAdapter>, Ref<Kest::Sdk::CdnFallbackConfiguration>) override {
        return {};
    }
    Task<Ref<Sdk::BifThumbnailSet>> GetBifThumbnailSetAsync(
        Ref<Sdk::MediaItem>, Sdk::ThumbnailResolution, CancellationToken
    ) override {
        co_return nullptr;
    }
    Task<QByteArray> DownloadBifThumbnailAsync(Ref<Sdk::Presentation>, CancellationToken) override {
        co_return QByteArray();
    }
    Task<QString> DerivePlaybackScenarioAsync(Sdk::MediaDescriptor, CancellationToken) override {
        co_return QString();
    }
    Task<> DispatchEventsAsync(CancellationToken) override { co_return; }
};

} // namespace Pryx::UI::DesignTime
