/*
 * Loads the thumbnails of one title, stores them as files in the cache and gives them to the
 * add-in that shows them. LoadAsync clears the title before, publishes the timestamps, then
 * downloads the presentations one after another and sets the source at the end. Clear undoes all
 * this and cancels a load that is still under way. Since a load can be overtaken at each wait, it
 * checks its own token before it touches the shared fields again.
 */
#include "SessionThumbnails.h"

#include "Kest/Sdk/Media/MediaExceptions.h"
#include "Pryx/Core/EnvironmentHelper.h"

namespace Pryx::Logic {

using namespace Pryx::Media::Thumbnails;
using Kest::Sdk::Media::Presentation;

namespace {
// In the name of every file that this process writes.
const QString& MarkOfThisRun() {
    // Made at the first call and the same until the process ends, which lets DeleteLeftOversAsync
    // tell older files from current ones.
    static const QString mark = QUuid::createUuid().toString(QUuid::Id128);
    return mark;
}

// The id comes from the service, and must not choose a path.
QString NewFileName(const QString& contentId) {
    static int count = 0;
    // Dots are encoded too, so "a/../b" becomes "a%2F%2E%2E%2Fb" and stays a single name. Cutting
    // it to 100 characters may make two ids alike; the count keeps their files apart.
    const QString id = QString::fromLatin1(QUrl::toPercentEncoding(contentId, {}, ".").left(100));
    return id + '-' + MarkOfThisRun() + '-' + QString::number(++count) + ".bif";
}
} // namespace

// Sorts a copy, so the set keeps its order. Offsets of 0 and 10000 with two thumbnails each and an
// interval of 5000 give 0, 5000, 10000 and 15000. An interval that is not positive or exceeds 1000
// hours gives an empty list; too many thumbnails are cut off at the limit.
List<qint64> GetThumbnailTimestamps(const Kest::Sdk::Media::BifThumbnailSet& set) {
    constexpr std::size_t MostThumbnails = 100'000; // one a second for more than a day
    constexpr qint64 Farthest = std::chrono::milliseconds(1000h).count();
    std::vector<Ref<Presentation>> presentations(set.Presentations.begin(), set.Presentations.end());
    std::ranges::stable_sort(presentations, {}, [](auto& each) { return each->OffsetMilliseconds; });
    auto timestamps = List<qint64>::Empty();
    if (set.IntervalMilliseconds <= 0 || set.IntervalMilliseconds > Farthest)
        return timestamps;
    for (const Ref<Presentation>& presentation : presentations)
        for (int i = 0; i < presentation->ThumbnailCount && timestamps.size() < MostThumbnails; ++i)
            timestamps.Add(
                std::min(presentation->OffsetMilliseconds, Farthest) + i * set.IntervalMilliseconds
            );
    return timestamps;
}

// AddIn is declared before the private fields and therefore exists when its signal is connected
// here.
SessionThumbnails::SessionThumbnails(
    Ref<Kest::Sdk::Media::IMediaApi> mediaApi,
    Ref<System::Machine> machine,
    Ref<Config::MediaConfiguration> configuration
)
    : mediaApi_(std::move(mediaApi)),
      cache_(machine->Cache),
      configuration_(std::move(configuration)),
      failures_(AddIn->ThumbnailFailed.Connect([this](ThumbnailFailedEventArgs& e) { OnThumbnailFailed(e); })
      ) {}

Task<> SessionThumbnails::LoadAsync(QString contentId, Ref<Kest::Sdk::Media::MediaItem> item) {
    Clear();
    contentId_ = contentId;
    // Must be taken after Clear, which replaces the source: a token taken earlier would be
    // cancelled already.
    const CancellationToken cancellation = loading_.Token();
    const auto found = co_await Settle(
        mediaApi_->GetBifThumbnailSetAsync(item, Kest::Sdk::Media::ThumbnailResolution::Medium, cancellation)
    );
    ThrowIfCancelled(cancellation);
    if (found.Failed<Kest::Sdk::Media::ThumbnailsNotAvailableException>()) // many titles have none
        co_return;
    const auto set = co_await found.Work;
    timestamps_ = GetThumbnailTimestamps(*set);
    co_await Try(DeleteLeftOversAsync(), "Unable to delete old thumbnails");

    List<Ref<BifPresentation>> presentations;
    for (const Ref<Presentation>& presentation : set->Presentations) {
        // Added before its download, so a presentation that fails keeps its offset and has an
        // empty path, and the others are still shown.
        const auto local = presentations.Add(New<BifPresentation>());
        local->OffsetMilliseconds = presentation->OffsetMilliseconds;
        local->StorageFile = co_await Try(
            DownloadAsync(presentation, cancellation), "Unable to download thumbnails", QString()
        );
    }
    // Without this check, a load that was cancelled during the downloads could set its source over
    // that of the next title.
    ThrowIfCancelled(cancellation);
    // The factor is cut to a whole number of at least 1: with 2.5, a width of 320 becomes 160.
    const int scale = std::max(1, int(Core::EnvironmentHelper::ScaleFactor()));
    AddIn->SetSource(
        New<BifThumbnailSource>(presentations, set->IntervalMilliseconds),
        QSizeF(set->ThumbnailWidth, set->ThumbnailHeight) / scale
    );
}

// The add-in lets go of its source before the files are deleted. The old load is cancelled last,
// when a new source has taken its place, so whatever runs during the cancellation finds the fields
// already empty.
void SessionThumbnails::Clear() {
    AddIn->SetSource({}, {});
    timestamps_ = {};
    numberOfFailures_ = 0;
    for (const QString& name : std::exchange(files_, {}))
        Delete(name);
    std::exchange(loading_, CancellationSource()).Cancel();
}

Task<QString> SessionThumbnails::DownloadAsync(
    Ref<Presentation> presentation, CancellationToken cancellation
) {
    ThrowIfCancelled(cancellation);
    // Named before the first wait, because the next load changes the content id.
    const QString name = NewFileName(contentId_);
    const QByteArray bif = co_await mediaApi_->DownloadBifThumbnailAsync(presentation, cancellation);
    co_await cache_->WriteAsync(name, bif);
    // Clear may have run during the writing. It could not know this file, which is not in the list
    // yet, so the file has to be deleted here.
    if (cancellation.stop_requested())
        Delete(name);
    ThrowIfCancelled(cancellation);
    files_ += name;
    co_return cache_->PathOf(name);
}

// Deletes the files of runs that did not end in order. Those of this run may belong to another session.
Task<> SessionThumbnails::DeleteLeftOversAsync() {
    for (const QString& name : co_await cache_->ListAsync())
        if (name.endsWith(".bif", Qt::CaseInsensitive) && !name.contains(MarkOfThisRun()))
            Delete(name);
}

void SessionThumbnails::Delete(const QString& name) const {
    Detach(cache_->DeleteAsync(name), "Unable to delete thumbnails");
}

void SessionThumbnails::OnThumbnailFailed(const ThumbnailFailedEventArgs& failure) {
    if (failure.Exception.IsFatal())
        failure.Exception.Throw();
    // Failures beyond the limit are still counted but not logged: with a limit of 3, the fourth is
    // silent. Clear starts the count again.
    if (++numberOfFailures_ <= configuration_->MaxThumbnailFailuresLoggedPerSession)
        Alert(
            QString("Thumbnail failed to generate for Content Id: %1 Position: %2 Thumbnail: %3/%4")
                .arg(contentId_, QString::number(ToSeconds(failure.Position)))
                .arg(failure.ThumbnailIdentifier.OffsetMilliseconds)
                .arg(failure.ThumbnailIdentifier.ImageIndex),
            failure.Exception
        );
}

} // namespace Pryx::Logic
