/*
 * Translates the events of one media controller into calls on an analytics session. A load starts
 * a session unless one runs, the loaded event attaches the player, and bitrate, seek, error and ad
 * calls feed it until StopMonitoring lets it go. StartSession sets session_ and contentInfo_ and
 * StopMonitoring clears both, so a check of session_ also covers contentInfo_. The flag for the
 * CDN fallback keeps a session alive across a failure, while the two suspension flags decide when
 * a new one may start after a sleep.
 */
#include "ConvivaAddIn.h"

#include "Platform/System/Machine.h"

namespace Pryx::Media::Conviva {

ConvivaAddIn::ConvivaAddIn(
    Ref<Config::ConvivaConfiguration> config,
    Ref<System::IHttpClient> http,
    QString defaultViewerId,
    Dict<QString> initialConvivaTrackingInfo
)
    : config_(std::move(config)),
      http_(std::move(http)),
      defaultViewerId_(std::move(defaultViewerId)),
      initialTags_(std::move(initialConvivaTrackingInfo)) {}

void ConvivaAddIn::Initialize(IMediaController& controller) {
    // Returning here leaves controller_ null and no handler connected, so no session starts; the
    // ad and error calls then do nothing.
    if (!config_ || !config_->IsEnabled || config_->CustomerKey.isEmpty())
        return;
    controller_ = &controller;
    FollowController();
    if (config_->StartSessionOnInitialize) // so that the time and the failures before the stream count too
        StartSession();
}

void ConvivaAddIn::Uninitialize() {
    // The session ends first, and the connections go before the pointer, because the handlers
    // dereference controller_ without a check.
    StopMonitoring();
    connections_.clear();
    controller_ = nullptr;
}

// ---- What the application tells

void ConvivaAddIn::UpdateContentInfo() {
    if (!session_)
        throw InvalidOperation("Cannot update the content info as there isn't a valid session.");
    session_->UpdateContentInfo(*contentInfo_);
}

void ConvivaAddIn::UpdateTrackingInformation(const ConvivaEnabledMediaResource& resource) {
    if (!session_)
        throw InvalidOperation("Cannot update the tracking info as there isn't a valid session.");
    contentInfo_->StreamUrl = resource.SourceUri.toString();
    contentInfo_->IsLive = resource.IsLive;
    // Describe adds to the tags already there, so the initial ones remain unless the resource has
    // a tag of the same name.
    Describe(resource.ConvivaTrackingInfo);
    UpdateContentInfo();
}

void ConvivaAddIn::ReportError(const Caught& error, ErrorSeverity severity) {
    // A media failure brings its own message, which is preferred to the general text of the error.
    const auto* ofMedia = error.As<IMediaFailedException>();
    if (session_)
        session_->ReportError(ofMedia ? ofMedia->GetErrorMessage() : error.Text(), severity);
}

void ConvivaAddIn::AdStart() {
    if (session_)
        session_->AdStart();
}

void ConvivaAddIn::AdEnd() {
    if (session_)
        session_->AdEnd();
}

// ---- What the controller tells

void ConvivaAddIn::FollowController() {
    // Keeps each connection in connections_, so that Uninitialize can drop them together.
    const auto follow = [this](auto& event, auto handler) {
        connections_.push_back(event.Connect(std::move(handler)));
    };
    IMediaPlayer& player = *controller_->MediaPlayer();
    follow(controller_->MediaLoading, [this] { OnMediaLoading(); });
    follow(controller_->MediaLoaded, [this] {
        if (session_ && Resource())
            session_->AttachPlayer(controller_->MediaPlayer());
    });
    follow(controller_->MediaReady, [this] { ReportBitrate(); });
    follow(controller_->BitrateChanged, [this] { ReportBitrate(); });
    follow(controller_->BeforeSeek, [this](SeekEventArgs& e) {
        if (session_)
            session_->SetSeekStart(e.To);
    });
    // The wait for another language is the user's doing, like that after a seek.
    follow(player.SelectedAudioTrackChanged, [this](SelectedAudioTrackChangedEventArgs& e) {
        // Without an old track this is a first choice and no switch, so no wait is reported.
        if (session_ && e.OldValue)
            session_->SetSeekStart(controller_->MediaPlayer()->Position());
    });
    follow(controller_->MediaError, [this](MediaErrorEventArgs& e) { OnMediaError(e); });
    follow(controller_->MediaEnded, [this] { StopMonitoring(); });
    follow(controller_->MediaClosed, [this] {
        // During a fallback the close is only a step on the way to another network, and the
        // session has to outlast it.
        if (!isCdnFallbackRequested_ && Resource())
            StopMonitoring();
    });
    follow(controller_->Suspending, [this] {
        // Two flags, as the end of the sleep is not enough to report again. If the player is
        // paused at Resuming, only isMediaControllerSuspended_ is cleared; a later change to
        // Playing then passes the test in TryResumeMonitoring and starts the session.
        isMediaControllerSuspended_ = isMonitoringSuspended_ = true;
        StopMonitoring();
    });
    follow(controller_->Resuming, [this] {
        isMediaControllerSuspended_ = false;
        TryResumeMonitoring();
    });
    follow(player.CurrentStateChanged, [this] { TryResumeMonitoring(); });
}

void ConvivaAddIn::OnMediaLoading() {
    const auto resource = Resource();
    // In a fallback the running session and its content info stay as they are. After a suspension
    // the start is left to TryResumeMonitoring.
    if (isCdnFallbackRequested_ || isMonitoringSuspended_ || !resource)
        return;
    if (!session_) // also after a reload, which has closed the one before
        StartSession();
    UpdateTrackingInformation(*resource);
}

void ConvivaAddIn::OnMediaError(const MediaErrorEventArgs& error) {
    if (!Resource())
        return;
    // Set before the report, which takes its severity from it, and kept for the MediaClosed
    // handler. A fatal error is reported before StopMonitoring, since afterwards there is no
    // session to take it.
    isCdnFallbackRequested_ = error.IsCdnFallbackRequested;
    ReportError(error.Source, isCdnFallbackRequested_ ? ErrorSeverity::Warning : ErrorSeverity::Fatal);
    if (!isCdnFallbackRequested_)
        StopMonitoring();
}

// Runs at Resuming and at each change of the player's state, and returns at once unless a
// suspension is still pending. A paused or stopped player starts nothing.
void ConvivaAddIn::TryResumeMonitoring() {
    using enum MediaPlayerState;
    const auto resource = Resource();
    const MediaPlayerState state = controller_->MediaPlayer()->CurrentState();
    const bool isActive = state == Opening || state == Buffering || state == Playing;
    if (!isMonitoringSuspended_ || isMediaControllerSuspended_ || !isActive || !resource)
        return;
    isMonitoringSuspended_ = false;
    StartSession();
    UpdateTrackingInformation(*resource);
    // The media may have been loaded before this session existed, so what MediaLoaded and
    // MediaReady would have told it is told here.
    session_->AttachPlayer(controller_->MediaPlayer());
    ReportBitrate();
}

// ---- The session

Ref<ConvivaEnabledMediaResource> ConvivaAddIn::Resource() const {
    // Null for a resource of another type, which the handlers take as the sign to leave it alone.
    return controller_->CurrentResource().As<ConvivaEnabledMediaResource>();
}

void ConvivaAddIn::StartSession() {
    // The content info must exist and be described before the session is made: Describe writes
    // into it, and the session turns it into JSON at once. Later changes reach the session only
    // through UpdateContentInfo.
    contentInfo_ = New<Conviva::ContentInfo>();
    Describe(initialTags_);
    const Gateway gateway{http_, QUrl(config_->GatewayUrl), config_->CustomerKey};
    session_ = New<VideoAnalyticsSession>(gateway, *contentInfo_);
}

void ConvivaAddIn::StopMonitoring() {
    isCdnFallbackRequested_ = false;
    contentInfo_ = nullptr;
    // Letting go of the session ends the viewing, as its destructor adds the end event and sends
    // what is left.
    session_ = nullptr;
}

// Fills contentInfo_ from the tags. An asset or CDN name that is missing from them leaves the
// earlier value in place.
void ConvivaAddIn::Describe(const Dict<QString>& tags) {
    const auto take = [&](const char* name, QString& field) {
        if (const QString* value = tags.Find(name))
            field = *value;
    };
    Conviva::ContentInfo& info = *contentInfo_;
    info.PlayerName = config_->PlayerName;
    // The order sets the precedence: the default, then c3.viewer.id, then userid. With
    // c3.viewer.id "a" and userid "b", the viewer is "b".
    info.ViewerId = defaultViewerId_;
    take("assetName", info.AssetName);
    take("cdnName", info.DefaultCdn);
    take("c3.viewer.id", info.ViewerId);
    take("userid", info.ViewerId);
    for (const auto& [name, value] : tags)
        info.Tags[name] = value;
    // Written after the loop, so it replaces a tag "ver" that came with the others.
    info.Tags["ver"] = System::Machine::Current().Package.Version.ToText();
}

void ConvivaAddIn::ReportBitrate() {
    // A bitrate of zero or less is not reported. The division by 1024 turns 2048000 into 2000.
    if (session_ && controller_->Bitrate() > 0)
        session_->SetBitrate(int(controller_->Bitrate() / 1024));
}

} // namespace Pryx::Media::Conviva
