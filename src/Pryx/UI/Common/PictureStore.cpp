/*
 * Loads, decodes and shares pictures for the views. `PictureStore::Get` hands out a StoredPicture
 * at once and queues it; `StartNext` takes the nearest from the queue while fewer than
 * `MostAtOnce` loads run. `LoadAsync` has `ObtainAsync` look on the disk, ask the service and
 * decode on a worker, then fills the picture in and raises `Changed`. The queue and `known_` hold
 * pictures weakly, so one that its views let go is not loaded, while `kept_` holds recent ones
 * until their images exceed `Room`.
 */
#include "PictureStore.h"

#include "PictureCache.h"
#include "Platform/System/Machine.h"
#include "Platform/System/WebAddress.h"

#include <QBuffer>
#include <QFileInfo>
#include <QImageReader>
#include <QPainter>
#include <QQuickWindow>
#include <QSGTexture>
#include <sys/mman.h>

namespace Pryx::UI {

namespace {
FAILURE(
    PictureDelayed,
    Failure,
    "The picture did not come, or not the whole of it.",
    GeneralCode,
    IsTransient = true
)

constexpr int MostAtOnce = 8;
constexpr TimeSpan Pause = 2s; // after a failure, longer each time
constexpr TimeSpan LongestPause = 30s;

struct Prepared {
    QImage Image;
    QColor Tint;
};

// Dark enough for white text, with the colour of the picture.
QColor TintOf(const QImage& image) {
    // Smooth scaling to a single pixel gives the average.
    const QColor average =
        image.scaled(1, 1, Qt::IgnoreAspectRatio, Qt::SmoothTransformation).pixelColor(0, 0);
    constexpr double Strongest = 0.8;
    constexpr double Lightness = 0.3;
    // Grey has no hue, which Qt reports as -1 and `fromHslF` would refuse. Saturation is raised up
    // to a limit: 0.4 becomes 0.56, and 0.7 would be 0.98 but stops at 0.8.
    return QColor::fromHslF(
        average.hslHueF() < 0 ? 0 : average.hslHueF(),
        float(std::min(Strongest, double(average.hslSaturationF()) * 1.4)),
        float(Lightness)
    );
}

// An image in memory pages of its own, which go back to the machine with it. On the heap, pictures that stay
// long would hold the room of all that came and went beside them.
QImage MakeLastingImage(QSize size) {
    struct Pages {
        void* Start;
        std::size_t Length;
    };
    constexpr int BytesPerPixel = 4;
    // The first factor is widened before multiplying, so that the product is not computed as an
    // int.
    const std::size_t length = std::size_t(size.width()) * size.height() * BytesPerPixel;
    void* start = mmap(nullptr, length, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
    if (start == MAP_FAILED) // NOLINT
        throw std::bad_alloc();
    // QImage calls this when the last image that shares the memory has gone.
    const auto giveBack = [](void* info) {
        const std::unique_ptr<Pages> pages(static_cast<Pages*>(info));
        munmap(pages->Start, pages->Length);
    };
    return {
        static_cast<uchar*>(start),
        size.width(),
        size.height(),
        qsizetype(size.width()) * BytesPerPixel,
        QImage::Format_ARGB32_Premultiplied,
        giveBack,
        new Pages{start, length},
    };
}

QImage Cut(const QImage& picture, const PictureKey& key) {
    const QSize size = key.IsWhole ? picture.size() : key.Size;
    // Takes the middle: from a picture of 300 by 200 for a place of 200 by 200, the corner is (149
    // - 99, 99 - 99) = (50, 0).
    const QPoint corner = QRect({0, 0}, picture.size()).center() - QRect({0, 0}, size).center();
    QImage image = MakeLastingImage(size); // transparent
    QPainter painter(&image);
    if (key.Radius == 0) {
        painter.setCompositionMode(QPainter::CompositionMode_Source);
        painter.drawImage(-corner, picture);
        return image;
    }
    painter.setRenderHint(QPainter::Antialiasing);
    // Painting the picture as a brush gives the round corners smooth edges. The brush is moved by
    // the same offset as the plain copy above.
    QBrush brush(picture);
    brush.setTransform(QTransform::fromTranslate(-corner.x(), -corner.y()));
    painter.setBrush(brush);
    painter.setPen(Qt::NoPen);
    painter.drawRoundedRect(QRect({0, 0}, key.Size), key.Radius, key.Radius);
    return image;
}

// Half a picture decodes, too: the rest is grey.
bool IsCutOff(const QByteArray& bytes) {
    constexpr int Trailer = 1024; // some files have more after their end
    // FF D8 begins a JPEG and FF D9 ends it. Other formats pass through here to the decoder.
    return bytes.startsWith("\xFF\xD8") && !bytes.right(Trailer).contains("\xFF\xD9");
}

// What is scaled to fill the place. A picture of quite another shape is cut first: all of it might take
// gigabytes. Others are not, because a whole JPEG decodes faster.
QRect PartToScale(QSize picture, const PictureKey& key) {
    // The largest part with the shape of the place. For a picture of 4000 by 500 and a square
    // place it is 500 by 500; that is less than 4000 / 4 = 1000 wide, so only the part at (1750,
    // 0) is used.
    const QSize shown = key.Size.scaled(picture, Qt::KeepAspectRatio).expandedTo({1, 1});
    const bool isMostlyHidden = shown.width() < picture.width() / 4 || shown.height() < picture.height() / 4;
    if (key.IsWhole || !isMostlyHidden)
        return {{0, 0}, picture};
    return {{(picture.width() - shown.width()) / 2, (picture.height() - shown.height()) / 2}, shown};
}

Prepared Prepare(QByteArray bytes, const PictureKey& key) {
    if (IsCutOff(bytes))
        throw PictureDelayed();
    QBuffer buffer(&bytes);
    buffer.open(QIODevice::ReadOnly);
    QImageReader reader(&buffer);
    // For a place of 100 by 100, a picture of 400 by 200 becomes 200 by 100 and `Cut` trims the
    // sides. When it is to be whole, it becomes 100 by 50.
    const auto fit = key.IsWhole ? Qt::KeepAspectRatio : Qt::KeepAspectRatioByExpanding;
    const auto scaled = [&](QSize size) { return size.scaled(key.Size, fit).expandedTo({1, 1}); };
    const QSize known = reader.size();
    // With the size known beforehand the reader can scale while it decodes, and the full picture
    // need not be held in memory.
    if (known.isValid()) {
        const QRect part = PartToScale(known, key);
        if (part.size() != known)
            reader.setClipRect(part);
        reader.setScaledSize(scaled(part.size()));
    }
    QImage picture = reader.read();
    if (picture.isNull())
        throw PictureUnreadable(reader.errorString());
    if (!known.isValid()) { // of a kind that tells its size only at the end
        const QRect part = PartToScale(picture.size(), key);
        picture =
            picture.copy(part).scaled(scaled(part.size()), Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    }
    picture.convertTo(QImage::Format_ARGB32_Premultiplied);
    // Taken before `Cut`, whose transparent corners would otherwise count in the average.
    const QColor tint = TintOf(picture);
    return {Cut(picture, key), tint};
}

Task<Prepared> ObtainAsync(
    Ref<System::IHttpClient> http,
    std::shared_ptr<PictureCache> cache,
    PictureKey key,
    CancellationToken cancellation
) {
    if (!System::IsWebAddress(key.Url))
        throw PictureUnavailable("This is no address of the web: " + key.Url.toString());
    KeptPicture copy;
    // A picture wanted anew skips the look on the disk, but what comes is still kept there below.
    if (cache && !key.IsAnew) {
        using Found = std::pair<KeptPicture, std::optional<Prepared>>; // the latter when it is still good
        // Reading the disk and decoding both block, so they share one trip to a worker.
        const Found found = co_await OnWorker([cache, key, now = Clock::Now()]() -> Found {
            KeptPicture kept;
            Guarded("Unable to look for a kept picture", [&] { kept = cache->Find(key.Url); })();
            return {kept, now < kept.Until ? std::optional(Prepare(kept.Data, key)) : std::nullopt};
        });
        if (found.second)
            co_return *found.second;
        copy = found.first;
    }
    const auto answer =
        co_await http->Send({.Url = key.Url, .Headers = copy.Conditions(), .Limit = 30s}, cancellation);
    // 304 means that the expired copy is still right. It is of use only if there is such a copy.
    if (answer->Status != 304 || copy.Data.isEmpty()) {
        if (answer->Status != 200) {
            const QString text = QStringLiteral("%1 answers %2").arg(key.Url.toString()).arg(answer->Status);
            constexpr int FirstServerFailure = 500;
            // Failures of the server may pass and are tried again by `LoadAsync`. Others, such as
            // 404, count as refused and are not.
            if (answer->Status >= FirstServerFailure)
                throw PictureDelayed(text);
            throw PictureUnavailable(text);
        }
        // Replaces the marks of the old copy too, so that `Keep` stores only those of this answer.
        copy = {.Data = co_await answer->Body(cancellation)};
    }
    // Decoding comes before `Keep`, so data that cannot be decoded is not stored.
    const Prepared prepared = co_await OnWorker([copy, key] { return Prepare(copy.Data, key); });
    // Nobody waits for this write, so the picture shows without it.
    if (cache && answer->Url == key.Url) // a redirect may lead elsewhere the next time
        (void)OnWorker([cache, copy, key, headers = answer->Headers, now = Clock::Now()] {
            cache->Keep(key.Url, copy, headers, now);
        });
    co_return prepared;
}
} // namespace

size_t qHash(const PictureKey& key, size_t seed) {
    return qHashMulti(
        seed, key.Url, key.Size.width(), key.Size.height(), key.Radius, key.IsWhole, key.IsAnew
    );
}

// Cancels a turn later: code that lets go of a picture expects nothing else to run meanwhile.
StoredPicture::~StoredPicture() {
    // The posted function has its own `loading_`, since the member is gone when it runs.
    if (!IsThere())
        Post([loading = loading_] { loading.Cancel(); });
}

bool StoredPicture::IsRefused() const {
    return failure_.As<PictureUnavailable>();
}

// `PictureStore::Keep` may have dropped the image while a view still holds the texture, and a
// texture is of use only in its own window.
bool StoredPicture::CanBeShownIn(const QQuickWindow* window) const {
    return !image_.isNull() || (window_ == window && !texture_.expired());
}

// The views own the texture and this only remembers it weakly, so it ends with the last of them.
// Views in the same window share it; another window gets one of its own, which is then the one
// remembered.
std::shared_ptr<QSGTexture> StoredPicture::TextureIn(QQuickWindow* window, const QImage& image) {
    std::shared_ptr<QSGTexture> texture = window_ == window ? texture_.lock() : nullptr;
    if (texture || image.isNull())
        return texture;
    texture.reset(window->createTextureFromImage(image, QQuickWindow::TextureHasAlphaChannel));
    window_ = window;
    texture_ = texture;
    return texture;
}

PictureStore& PictureStore::Instance() {
    static auto* instance = new PictureStore; // never destroyed: views may end after everything else
    return *instance;
}

PictureStore::PictureStore(Ref<System::IHttpClient> http) : http_(std::move(http)) {}

Ref<StoredPicture> PictureStore::Get(const PictureKey& key, const QQuickWindow* window) {
    Ref<StoredPicture> picture = key.IsAnew ? nullptr : known_.value(key).Lock();
    // A picture still loading is shared. One that was refused, or has neither image nor a texture
    // for this window, is replaced by a new one and loaded again.
    if (picture && !picture->IsRefused() && (!picture->IsThere() || picture->CanBeShownIn(window))) {
        if (!picture->image_.isNull())
            Keep(picture);
        return picture;
    }
    picture = New<StoredPicture>(key);
    known_[key] = picture;
    waiting_.push_back(picture);
    // Not at once: the caller says next where the picture is, and other views ask in the same turn.
    Post([store = Ref(this)] { store->StartNext(); });
    return picture;
}

// Failed pictures do not count, even while they wait for another try, so this turns false without
// a network too. Those without a `Distance` are left out.
bool PictureStore::IsLoadingWhatIsInSight() const {
    return std::ranges::any_of(known_, [](const Weak<StoredPicture>& known) {
        const Ref<StoredPicture> picture = known.Lock();
        return picture && !picture->IsThere() && !picture->failure_ && picture->Distance &&
            picture->Distance() == 0;
    });
}

void PictureStore::StartNext() {
    while (running_ < MostAtOnce) {
        const Ref<StoredPicture> next = TakeNearest();
        if (!next)
            return;
        // `LoadAsync` takes this back once its result is there. It gets the picture weakly, so
        // that a running load does not keep it alive.
        ++running_;
        Detach(LoadAsync(next->Key, next, next->loading_.Token()), "Unable to load a picture");
    }
}

Ref<StoredPicture> PictureStore::TakeNearest() {
    // Must come first: the loop below uses each picture without asking whether it is still there.
    std::erase_if(waiting_, [](const Weak<StoredPicture>& picture) { return !picture.Lock(); });
    auto nearest = waiting_.end();
    double least = 0;
    for (auto candidate = waiting_.begin(); candidate != waiting_.end(); ++candidate) {
        const Ref<StoredPicture> picture = candidate->Lock();
        // Asked afresh each time, as scrolling changes it. Without a `Distance` a picture counts
        // as in sight. Among equals the one that has waited longest wins: of 300, 0 and 0, the
        // second is taken.
        const double distance = picture->Distance ? picture->Distance() : 0;
        if (nearest == waiting_.end() || distance < least) {
            nearest = candidate;
            least = distance;
        }
    }
    if (nearest == waiting_.end())
        return {};
    const Ref<StoredPicture> picture = nearest->Lock();
    waiting_.erase(nearest);
    return picture;
}

// Looked up for each load, because the folder may change. Loads under way hold on to the cache
// they began with, and without a folder pictures load with no disk cache.
std::shared_ptr<PictureCache> PictureStore::Cache() {
    const Ref<System::IFolder>& folder = System::Machine::Current().Cache;
    const QString path = folder ? folder->PathOf(System::PictureFolder) : QString();
    if (path.isEmpty() || QFileInfo(path).isSymLink()) // it would lead to files that are not ours
        cache_ = {};
    else if (!cache_ || cache_->Folder != path)
        cache_ = std::make_shared<PictureCache>(path);
    return cache_;
}

Task<> PictureStore::LoadAsync(PictureKey key, Weak<StoredPicture> wanted, CancellationToken cancellation) {
    const Ref<System::IHttpClient> http = http_ ? http_ : System::Machine::Current().Http;
    const auto prepared = co_await Settle(ObtainAsync(http, Cache(), key, cancellation));
    // Before any way out of this function, or a place among the running loads would be lost for
    // good.
    --running_;
    StartNext();
    const Ref<StoredPicture> picture = wanted.Lock();
    if (!picture)
        co_return;
    if (prepared.Failure) {
        // Only the first failure raises `Changed`; repeated ones stay silent until a try succeeds.
        const Caught before = std::exchange(picture->failure_, prepared.Failure);
        if (!picture->IsRefused())
            Retry(picture);
        if (before)
            co_return;
    } else {
        const Prepared result = co_await prepared.Work;
        picture->image_ = result.Image;
        picture->size_ = result.Image.size();
        picture->tint_ = result.Tint;
        picture->failure_ = {};
        // The image must be set by now, since `Keep` counts its bytes.
        Keep(picture);
    }
    picture->Changed.Raise();
}

// The network may come back while a view still wants the picture.
void PictureStore::Retry(const Ref<StoredPicture>& picture) {
    // The pause is 2 s after the first failure, 4 s after the second, and 30 s from the fifteenth
    // on.
    const TimeSpan pause = std::min(Pause * ++picture->attempts_, LongestPause);
    Detach(
        Async(
            this,
            [this, waits = Weak(picture), pause]() -> Task<> {
                co_await Delay(pause);
                if (!waits.Lock())
                    co_return;
                // Back through the queue, so that the limit and the order by distance hold for
                // repeated tries as well.
                waiting_.push_back(waits);
                StartNext();
            }
        ),
        "Unable to ask for a picture again"
    );
}

// The list runs from the latest used to the oldest. A picture already in it only moves to the
// front, and its bytes are not counted twice.
void PictureStore::Keep(const Ref<StoredPicture>& picture) {
    const auto place = std::ranges::find(kept_, picture);
    if (place != kept_.end()) {
        kept_.splice(kept_.begin(), kept_, place);
        return;
    }
    kept_.push_front(picture);
    bytes_ += picture->image_.sizeInBytes();
    // The newest stays even when it alone is larger than `Room`. An old picture loses its image
    // here, but views that hold it can go on with their texture.
    while (bytes_ > Room && kept_.size() > 1) {
        const Ref<StoredPicture> oldest = kept_.back();
        bytes_ -= std::exchange(oldest->image_, {}).sizeInBytes();
        kept_.pop_back();
    }
    constexpr int Many = 2000;
    // Entries of pictures that have ended stay behind in `known_`, and are swept out only once
    // there are many.
    if (known_.size() > Many)
        known_.removeIf([](const auto& entry) { return !entry.value().Lock(); });
}

} // namespace Pryx::UI
