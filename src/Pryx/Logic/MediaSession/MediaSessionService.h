/*
 * Joins the parts of a playback on a controller that the owner has initialized beforehand.
 * LoadMediaAsync ends what was there, fills a new Playback step by step and hands its resource to
 * the controller; the handlers for what the player reports then work on playback_. Dispose ends
 * the last title and the controller with it. The add-ins of one title are attached during its load
 * and removed when it ends, while the system controls and thumbnails serve the whole session.
 */
#pragma once
// MediaSessionService: see IMediaSessionService. All that belongs to one title is in its Playback, which ends
// with the next load: a step that comes back from a wait finds its token cancelled, and never the next title.

#include "CustomMediaController.h"
#include "IMediaSessionService.h"
#include "MainContentMediaResource.h"
#include "PlaybackDescriber.h"
#include "PlaybackFailureHandler.h"
#include "PlaybackMilestones.h"
#include "PlaybackPlace.h"
#include "PlaybackService.h"
#include "PlaylistFilterService.h"
#include "ProfileTrackPreferences.h"
#include "Pryx/Config/PlaybackConfiguration.h"
#include "Pryx/Media/AddIns/SystemTransportControlsAddIn.h"
#include "SessionThumbnails.h"

namespace Pryx::Logic {

// Declared only, as this header holds no more than references to them; the source file includes
// their headers.
class AdvisoryBeforeFilm;
class AssetPictures;
class ITandroPlayback;
class LastBookmarkService;

class MediaSessionService : public Object, public IMediaSessionService {
    using MediaItem = Kest::Sdk::Media::MediaItem;
    using Playlist = Kest::Sdk::Media::Playlist;

public:
    // Only the last three may be left empty. The constructor already uses Controller,
    // Configuration and Thumbnails without a check.
    struct Needs {
        Ref<CustomMediaController> Controller;
        Ref<Pryx::Media::IPreferredMediaTrackProvider> Tracks;
        Ref<SessionThumbnails> Thumbnails;
        Ref<System::ISystemMediaTransportControls> SystemControls;
        Ref<Kest::Sdk::Media::IMediaApi> MediaApi;
        Ref<PlaybackService> Fetcher;
        Ref<PlaybackDescriber> Describer;
        Ref<PlaylistFilterService> PlaylistFilter;
        Ref<PlaybackFailureHandler> Failures;
        Ref<CustomMediaCapabilitiesProvider> Capabilities;
        Ref<UserMediaPreferencesStorageService> Preferences;
        Ref<ProfileTrackPreferences> ProfilePreferences;
        Ref<LastBookmarkService> LastBookmark;
        Ref<AdvisoryBeforeFilm> Advisory;
        Ref<System::IHttpClient> Http;
        Ref<Config::MediaConfiguration> Configuration;
        Ref<Config::MediaPlaybackConfiguration> PlaybackConfiguration;
        Ref<Config::TandroConfiguration> TandroConfiguration;
        Ref<ITandroPlayback> Tandro;     // may be absent
        Ref<IFerrixService> Experiments; // likewise
        Ref<AssetPictures> Pictures;     // likewise
    };

    explicit MediaSessionService(Needs needs);

    Ref<Pryx::Media::IMediaController> MediaController() const override { return needs_.Controller; }
    QString ViewerId() const override { return viewerId_; }
    // Null before the first load and again after Dispose, when playback_ is an empty Playback.
    // During a load it is already the new title.
    Ref<KavoMedia> Media() const override { return playback_->Request.Media; }
    bool IsTandroSession() const override { return playback_->Request.IsTandroSession(); }
    // Empty until LoadAsync has got a playback context, and it stays so if there is none.
    QString PlaybackSessionId() const override { return playback_->SessionId; }
    // Refers to the list inside Thumbnails, which EndPlayback clears. Copy it to keep it beyond
    // the title.
    const List<qint64>& ThumbnailTimestamps() const override { return needs_.Thumbnails->Timestamps(); }

    Task<> LoadMediaAsync(PlaybackRequest request, CancellationToken cancellation) override;
    void TryEnterBackground() override;
    Task<> SuspendAsync(CancellationToken cancellation) override;
    void EnableSystemTransportControls() override { systemControls_->Enable(); }
    void DisableSystemTransportControls() override { systemControls_->Disable(); }
    void Dispose(Pryx::Media::MediaClosedReason reason) override;

private:
    // Counted by reference: a coroutine that holds one can finish its step after playback_ has
    // moved on to the next title.
    struct Playback : Object {
        PlaybackRequest Request; // as it was given
        PlaybackPlace Place;
        // Cancelled once, by EndPlayback. The next title gets a source of its own, so a late step
        // cannot mistake its token for the new one.
        CancellationSource Life;
        QString SessionId;
        Ref<Kest::Sdk::Media::PlaybackSession> Session; // the service client's
        // Assigning an empty one disconnects the handler.
        Connection UpdateFailures;
        Ref<MainContentMediaResource> Resource;
        // Null until LoadAsync has the first tags, so a failure before that is not reported to it.
        Ref<Pryx::Media::Conviva::ConvivaAddIn> Analytics;
        Ref<Pryx::Media::IMediaAddIns> TandroAddIn;
        PlaybackMilestones Milestones;
        // Absent when no advisory is due. Anyone who waits for it has to check that first, as the
        // callback in JoinGroup does.
        std::optional<Task<bool>> Advisory; // true when the title may start
        // Set by LoadAsync once the service client has prepared the item; null before that.
        Ref<Playlist> Networks;
        // OpenOnAnyNetworkAsync takes it out as it uses it, so a value here always means an
        // attempt still to be made.
        Ref<Playlist> CdnFallback; // the same, moved on to a network that is still to be tried
        Caught MediaUpdateFailure;
        bool HasStarted = false;
        bool HasNewPlace = false; // it has played since its place was told
        bool HasEnded = false;
        bool HasReportedAudioLanguage = false;
        bool HasUnheardSound = false; // chosen a moment ago
    };

    // Loading
    Task<> LoadAsync(Ref<Playback> playback, CancellationToken cancellation);
    // Has to run before the load waits for anything else only in the sense that it leaves Advisory
    // to be looked up later; it does nothing for a title played alone.
    void JoinGroup(Playback& playback);
    void OpenClientSession(Playback& playback);
    Task<bool> ShowNegativeContentAdvisoryAsync(Ref<Playback> playback);
    Ref<MainContentMediaResource> BuildMediaResource(
        const KavoMedia& media, const MediaItem& item, const Ref<Playlist>& playlist
    ) const;
    // Needs Resource and Analytics to be set. Returns once the controller has opened the title,
    // and throws the last failure when no further network is named.
    Task<> OpenOnAnyNetworkAsync(Ref<Playback> playback, CancellationToken cancellation);
    void EndPlayback(Pryx::Media::MediaClosedReason reason);
    void Attach(const Ref<Pryx::Media::IMediaAddIns>& addIn);
    void Remove(const Ref<Pryx::Media::IMediaAddIns>& addIn);

    // What the player reports
    void FollowController();
    void FollowPlayer();
    void FollowTrackChoices();
    // Takes the reference by value, as the other coroutines here do, so that the playback outlives
    // each wait.
    Task<> StartAsync(Ref<Playback> playback);
    Task<> FallBackAsync(Ref<Playback> playback);
    void StoreLanguageThatPlays();
    Ref<SoundChoice> SoundAfter(const Playback& failed) const;
    Task<> FailAsync(Ref<Playback> playback, Caught failure);
    void FailPlayer(const Pryx::Media::MediaFailedException& failure);
    void OnMediaReadyTimeoutReached();
    void OnMediaUpdateFailed(const Caught& failure);
    void OnPositionChanged(TimeSpan position);
    void Raise(const PlaybackMilestones::Reached& milestone, TimeSpan position);
    void TrySendCurrentBookmark();
    void ReportAudioLanguage(const QString& language);
    void DispatchEvents();

    // Stays above systemControls_: members are initialized in the order of declaration, and that
    // one is built from needs_.
    Needs needs_;
    Ref<Pryx::Media::SystemTransportControlsAddIn> systemControls_;
    // One id for each service, shared by the analytics of all its titles. Dispose empties it.
    QString viewerId_ = QUuid::createUuid().toString(QUuid::WithoutBraces);
    // Replaced by EndPlayback and not set to null, because the getters above use it without a
    // check.
    Ref<Playback> playback_ = New<Playback>(); // without media when nothing is loaded
    std::optional<Completion<>> resuming_;     // while a title that has not started waits for the machine
    // Set before the last playback is cancelled; LoadMediaAsync reads it to end quietly in that
    // case.
    bool isDisposed_ = false;
};

} // namespace Pryx::Logic
