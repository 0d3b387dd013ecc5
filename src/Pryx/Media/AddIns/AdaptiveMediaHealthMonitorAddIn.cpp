#include "AdaptiveMediaHealthMonitorAddIn.h"

#include <QDateTime>

namespace Pryx::Media::AdaptiveMediaHealthMonitor {

using enum PlaybackInstabilityReason;

namespace {
constexpr int LeastHistoryCapacity = 20;

QString StatusOf(const AdaptiveDownloadResult& download) {
    return download.HttpStatusCode ? QString::number(download.HttpStatusCode) : QString("None");
}

QString AddressOf(const AdaptiveDownloadResult& download) {
    return download.ResourceUri.toString();
}

QString Join(const DownloadHistory& downloads, QString (*describe)(const AdaptiveDownloadResult&)) {
    QStringList texts;
    std::ranges::transform(downloads, std::back_inserter(texts), describe);
    return texts.join(',');
}

DateTime TimeOf(const Ref<System::HttpResponse>& response) {
    const QString header = response ? QString::fromLatin1(response->Headers.Value("Date")) : QString();
    const QDateTime date = QDateTime::fromString(QString(header).replace("GMT", "+0000"), Qt::RFC2822Date);
    return date.isValid() ? DateTime::FromUnix(std::chrono::seconds(date.toSecsSinceEpoch())) : Clock::Now();
}
} // namespace

AdaptiveMediaPlaybackInstabilityException::AdaptiveMediaPlaybackInstabilityException(
    QString message, QString errorDetails, bool hasInternetAccess, Reason reason, History history
)
    : Failure(std::move(message), history.empty() ? Caught() : history.back().ExtendedError),
      ErrorDetails(std::move(errorDetails)),
      HasInternetAccess(hasInternetAccess),
      PlaybackInstabilityReason(reason),
      DownloadHistory(std::move(history)) {
    if (Message.isEmpty())
        throw ArgumentFailure("message", "The 'message' argument should not be null or empty.");
}

void AdaptiveMediaHealthMonitorAddIn::Initialize(IMediaController& controller) {
    controller_ = &controller;
    const auto follow = [this](auto& event, auto handler) {
        connections_.push_back(event.Connect(std::move(handler)));
    };
    follow(controller.MediaPlayer()->MediaOpening, [this] { history_.clear(); });
    follow(controller.MediaPlayer()->CurrentStateChanged, [this] {
        if (IsBuffering())
            AnalyzeMediaHealth();
    });
    follow(controller.ResourceDownloaded, [this](ResourceDownloadedEventArgs& e) { OnDownloaded(e); });
    follow(connectivity_->Changed, [this] {
        if (!connectivity_->IsOnline())
            AnalyzeMediaHealth();
    });
    if (rules_.IsBufferingTimeoutDetectionEnabled)
        follow(controller.BufferingTimeoutReached, [this] {
            const QString cause = connectivity_->IsOnline() ? "" : " due to no internet connectivity";
            Report("The buffering timeout has been reached" + cause + '.', BufferingTimeoutDetected);
        });
}

void AdaptiveMediaHealthMonitorAddIn::Uninitialize() {
    connections_.clear();
    controller_ = nullptr;
    history_.clear();
}

bool AdaptiveMediaHealthMonitorAddIn::IsBuffering() const {
    const MediaPlayerState state = controller_->MediaPlayer()->CurrentState();
    return state == MediaPlayerState::Buffering || state == MediaPlayerState::Opening;
}

void AdaptiveMediaHealthMonitorAddIn::OnDownloaded(const ResourceDownloadedEventArgs& download) {
    const auto& response = download.HttpResponseMessage;
    const QString type = response ? QString::fromLatin1(response->Headers.Value("Content-Type")) : QString();
    if (download.ExtendedError.As<Cancelled>() ||
        Contains(rules_.ExcludedResourceContentTypes, type, Qt::CaseInsensitive))
        return;
    const int capacity = std::max(
        {LeastHistoryCapacity,
         rules_.ConsecutiveDownloadFailureThreshold,
         rules_.ConsecutiveSameSegmentDownloadFailuresThreshold}
    );
    if (std::ssize(history_) > capacity)
        history_.pop_front();
    const int status = response ? response->Status : 0;
    const bool isFailure = download.ExtendedError || status / 100 != 2;
    history_.push_back({isFailure, download.ResourceUri, status, download.ExtendedError, TimeOf(response)});
    if (isFailure)
        AnalyzeMediaHealth();
}

void AdaptiveMediaHealthMonitorAddIn::AnalyzeMediaHealth() {
    const MediaPlayerState state = controller_->MediaPlayer()->CurrentState();
    if (state == MediaPlayerState::Playing)
        return;
    if (rules_.IsBufferingWithNoInternetDetectionEnabled && IsBuffering() && !connectivity_->IsOnline())
        return Report(
            QString("The media player is %1 and there is no internet connection.").arg(NameOf(state)),
            BufferingWithNoInternetDetected,
            QString("Last download failure (http status code: %1)")
                .arg(history_.empty() ? QString() : StatusOf(history_.back()))
        );
    const auto ofOne = LatestFailures(rules_.ConsecutiveSameSegmentDownloadFailuresThreshold, true);
    if (rules_.IsSameResourceConsecutiveFailureDetectionEnabled && !ofOne.empty())
        return Report(
            "Repeated download failures detected for the same media segment URI.",
            SameResourceConsecutiveFailureDetected,
            QString("Resource URI: %1 (http status codes: %2)")
                .arg(AddressOf(ofOne[0]), Join(ofOne, StatusOf))
        );
    const auto ofAny = LatestFailures(rules_.ConsecutiveDownloadFailureThreshold, false);
    if (rules_.IsConsecutiveFailureDetectionEnabled && !ofAny.empty())
        Report(
            "Repeated download failures detected for multiple media segment URIs.",
            ConsecutiveFailureDetected,
            "Resource URIs: " + Join(ofAny, AddressOf)
        );
}

// The newest first.
DownloadHistory AdaptiveMediaHealthMonitorAddIn::LatestFailures(int count, bool ofOneResource) const {
    if (count <= 0 || std::ssize(history_) < count)
        return {};
    const DownloadHistory latest(history_.rbegin(), history_.rbegin() + count);
    const bool haveAllFailed = std::ranges::all_of(latest, [&](const AdaptiveDownloadResult& download) {
        return download.IsFailure && (!ofOneResource || download.ResourceUri == latest[0].ResourceUri);
    });
    return haveAllFailed ? latest : DownloadHistory();
}

void AdaptiveMediaHealthMonitorAddIn::Report(
    const QString& message, PlaybackInstabilityReason reason, const QString& details
) {
    const Ref<IMediaPlayer> player = controller_->MediaPlayer();
    player->OnFailure(std::make_exception_ptr(AdaptiveMediaPlaybackInstabilityException(
        message, details, connectivity_->IsOnline(), reason, history_
    )));
}

} // namespace Pryx::Media::AdaptiveMediaHealthMonitor
