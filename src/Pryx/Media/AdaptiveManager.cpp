#include "AdaptiveManager.h"

namespace Pryx::Media {

namespace {
// Names the application in every request.
class NamedClient final : public Object, public System::IHttpClient {
public:
    NamedClient(Ref<System::IHttpClient> http, const QString& userAgent)
        : http_(std::move(http)),
          userAgent_(userAgent.toLatin1()) {}

    Task<Ref<System::HttpResponse>> Send(
        System::HttpRequest request, CancellationToken cancellation, System::Until until
    ) override {
        request.Headers.Add("User-Agent", userAgent_);
        return http_->Send(std::move(request), std::move(cancellation), until);
    }

private:
    Ref<System::IHttpClient> http_;
    QByteArray userAgent_;
};

bool IsAdaptive(const QString& contentType) {
    const QString type = contentType.section(';', 0, 0).trimmed().toLower();
    return type == "application/vnd.apple.mpegurl" || type == "application/x-mpegurl" ||
        type == "audio/mpegurl";
}

quint32 ClosestTo(quint32 target, const QList<quint32>& bitrates) {
    auto distance = [=](quint32 bitrate) { return std::abs(qint64(bitrate) - target); };
    return *std::ranges::min_element(bitrates, {}, distance);
}
} // namespace

AdaptiveManager::AdaptiveManager(
    Ref<IMediaPlayer> mediaPlayer, const Config::MediaConfiguration& settings, Ref<System::IHttpClient> http
)
    : mediaPlayer_(std::move(mediaPlayer)),
      http_(std::move(http)),
      initialTargetBitrate_(settings.InitialTargetBitrate),
      desiredLiveOffset_(settings.DesiredLiveOffset),
      insideLiveThreshold_(settings.InsideLiveThreshold.value_or(25s)),
      outsideLiveThreshold_(settings.OutsideLiveThreshold.value_or(10s)),
      leftEdgeThreshold_(settings.LeftEdgeThreshold.value_or(30s)),
      outsideLeftEdgeThreshold_(settings.OutsideLeftEdgeThreshold.value_or(10s)) {
    if (!settings.UserAgent.isEmpty())
        http_ = New<NamedClient>(http_, settings.UserAgent);
    connections_.push_back(mediaPlayer_->MediaOpened.Connect([this] { OnMediaOpened(); }));
    connections_.push_back(mediaPlayer_->MediaClosed.Connect([this] { OnMediaClosed(); }));
}

void AdaptiveManager::Dispose() {
    connections_.clear();
    positions_ = {};
    ranges_ = {};
    isOpen_ = false;
    if (source_)
        source_->Close();
}

// ---- Opening

Task<Ref<MediaSourceResult>> AdaptiveManager::CreateMediaSourceAsync(
    Ref<MediaResource> resource, CancellationToken cancellation
) {
    Require("mediaResource", resource);
    if (!IsAdaptive(resource->ContentType))
        co_return New<MediaSourceResult>(resource);

    AdaptiveManifest manifest{resource->SourceUri, {}};
    Caught failure;
    try {
        if (resource->FetchAdaptiveManifestAsync)
            manifest = co_await resource->FetchAdaptiveManifestAsync(resource->SourceUri, cancellation);
        ThrowIfCancelled(cancellation);
        const auto source = New<Streaming::AdaptiveSource>(manifest.Uri, http_);
        source->Earlier = Earlier;
        source->HasSubstitute = resource->HasSubstitute;
        source->IgnoresSubtitleStyles = resource->RemoveTimedTextStyle;
        source->MayHaveCaptions = resource->TimedTextSupportMode == TimedTextSupportMode::ClosedCaptions;
        source_ = source;
        co_await source->OpenAsync(
            cancellation, manifest.Manifest ? manifest.Manifest->AsStream() : QByteArray()
        );
    } catch (const Cancelled&) {
        throw;
    } catch (const Failure&) {
        failure = Caught::Current();
    }
    if (failure)
        throw MediaSourceCreationFailureException(failure);

    if (initialTargetBitrate_)
        source_->Limits.Initial = ClosestTo(*initialTargetBitrate_, source_->AvailableBitrates());
    if (desiredLiveOffset_)
        source_->SetLiveOffset(*desiredLiveOffset_);
    SetBitrateLimits(minimumBitrate_, maximumBitrate_);
    if (manifest.Manifest)
        co_return New<AdaptiveMediaSourceWithManifestResult>(resource, source_, manifest.Manifest);
    co_return New<AdaptiveMediaSourceResult>(resource, source_);
}

void AdaptiveManager::SetBitrateLimits(std::optional<quint32> minimum, std::optional<quint32> maximum) {
    minimumBitrate_ = minimum;
    maximumBitrate_ = maximum;
    if (source_) { // which takes limits beyond what it has for its lowest and its highest
        source_->Limits.Minimum = minimum;
        source_->Limits.Maximum = maximum;
    }
}

quint32 AdaptiveManager::Bitrate() const {
    const auto source = OpenSource();
    if (!source)
        return 0;
    const quint32 bitrate = source->BandwidthAt(mediaPlayer_->Position());
    return bitrate > 0 ? bitrate : bitrate_; // the target of a seek has none at first
}

Ref<Streaming::AdaptiveSource> AdaptiveManager::OpenSource() const {
    const auto adaptive = mediaPlayer_->CurrentSource().As<AdaptiveMediaSourceResult>();
    return adaptive ? adaptive->AdaptiveMediaSource : Ref<Streaming::AdaptiveSource>();
}

// ---- While it plays

TimeSpan AdaptiveManager::Clamp(TimeSpan position) const {
    return std::max(std::min(position, maximumTime_), MinimumTime);
}

void AdaptiveManager::Set(bool& flag, bool value, const Event<>& changed) {
    if (std::exchange(flag, value) != value)
        changed.Raise();
}

void AdaptiveManager::OnMediaOpened() {
    const Ref<AdaptiveManager> self(this);
    const auto source = OpenSource();
    isOpen_ = true;
    isLive_ = source && source->IsLive();
    bitrate_ = Bitrate();
    UpdateWindow();
    // Live, a start at 0 means the edge.
    const bool atEdge = isLive_ && StartupPosition == TimeSpan();
    currentTime_ = Clamp(atEdge ? maximumTime_ : StartupPosition);
    positions_ = mediaPlayer_->Player()->PositionChanged.Connect([this] { OnPositionChanged(); });
    if (isLive_)
        ranges_ = source->SeekableRangeChanged.Connect([this] { OnSeekableRangeChanged(); });
    IsLiveChanged.Raise();
    if (!isOpen_ || !isLive_)
        return;
    Set(isInsideLiveThreshold_,
        currentTime_ >= maximumTime_ - insideLiveThreshold_,
        IsInsideLiveThresholdChanged);
    Set(isInsideLeftEdgeThreshold_,
        isOpen_ && currentTime_ - MinimumTime <= leftEdgeThreshold_,
        IsInsideLeftEdgeThresholdChanged);
}

void AdaptiveManager::OnMediaClosed() {
    const Ref<AdaptiveManager> self(this);
    positions_ = {};
    ranges_ = {};
    isOpen_ = false;
    isLive_ = false;
    Set(isOutsideLeftEdge_, false, IsOutsideLeftEdgeChanged);
    Set(isInsideLiveThreshold_, false, IsInsideLiveThresholdChanged);
    Set(isInsideLeftEdgeThreshold_, false, IsInsideLeftEdgeThresholdChanged);
}

void AdaptiveManager::UpdateWindow() {
    if (!isLive_) {
        MinimumTime = {};
        maximumTime_ = maximumPerceivableTime_ = mediaPlayer_->Duration().value_or(TimeSpan());
        return;
    }
    const Streaming::TimeRange range = mediaPlayer_->GetSeekableRange();
    MinimumTime = range.Start;
    maximumTime_ = range.End;
    maximumPerceivableTime_ = range.End + mediaPlayer_->GetLiveOffset().value_or(TimeSpan());
}

// A flag is set close to the edge, and cleared only further away from it.
void AdaptiveManager::UpdateFlags() {
    const TimeSpan toLive = isInsideLiveThreshold_ ? insideLiveThreshold_ : outsideLiveThreshold_;
    const TimeSpan toLeftEdge = isInsideLeftEdgeThreshold_ ? leftEdgeThreshold_ : outsideLeftEdgeThreshold_;
    const bool isOutside = currentTime_ < MinimumTime;
    const bool isNearLive = maximumTime_ - currentTime_ <= toLive;
    const bool isNearLeftEdge = currentTime_ - MinimumTime <= toLeftEdge;
    Set(isOutsideLeftEdge_, isOutside, IsOutsideLeftEdgeChanged);
    if (isOpen_)
        Set(isInsideLiveThreshold_, isNearLive, IsInsideLiveThresholdChanged);
    if (isOpen_)
        Set(isInsideLeftEdgeThreshold_, isNearLeftEdge, IsInsideLeftEdgeThresholdChanged);
}

void AdaptiveManager::OnPositionChanged() {
    const Ref<AdaptiveManager> self(this);
    currentTime_ = mediaPlayer_->Position();
    if (const auto duration = mediaPlayer_->Duration(); duration && !isLive_) // a playlist's may be rounded
        maximumTime_ = maximumPerceivableTime_ = *duration;
    const quint32 bitrate = Bitrate();
    if (std::exchange(bitrate_, bitrate) != bitrate)
        BitrateChanged.Raise();
    if (isOpen_ && isLive_)
        UpdateFlags();
    if (isOpen_)
        CurrentTimeChanged.Raise({currentTime_});
}

void AdaptiveManager::OnSeekableRangeChanged() {
    const Ref<AdaptiveManager> self(this);
    const bool hasEnded = !OpenSource()->IsLive();
    UpdateWindow();
    UpdateFlags();
    if (isOpen_)
        SeekableRangeChanged.Raise();
    if (isOpen_ && hasEnded) {
        ranges_ = {};
        Set(isLive_, false, IsLiveChanged);
    }
}

void AdaptiveManager::Skip(TimeSpan delta) {
    mediaPlayer_->SkipTo(Clamp(currentTime_ + delta), delta);
    if (delta < 0s && isLive_)
        Set(isInsideLiveThreshold_, false, IsInsideLiveThresholdChanged); // at once
}

void AdaptiveManager::SeekToLive() {
    mediaPlayer_->ScrubTo(maximumTime_, SeekReason::GoToLive);
}

} // namespace Pryx::Media
