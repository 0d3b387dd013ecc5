/*
 * Serves Qt Quick's asynchronous image requests: the bytes are fetched from the main thread, then
 * decoded and cut on a worker. The response and the running task share a job, since either may end
 * first, and its lock decides whether there is still someone to tell. Encoded bytes are what is
 * kept, so the same address at another size or radius is cut again without a new fetch.
 */
#include "WebPictures.h"

#include "Platform/System/Machine.h"

#include <QBuffer>
#include <QCache>
#include <QImageReader>
#include <QMutex>
#include <QPainter>

namespace Pryx::UI {

namespace {
class Response;

// One request on its way from the reader's thread to the main thread and a worker. The response may end
// before.
struct Job : Object {
    QUrl Url;
    QSize Size;
    double Radius = 0;
    std::optional<CancellationSource> Cancellation; // main thread only

    QMutex Lock;
    Response* Target = nullptr; // null when nobody waits any more

    void Finish(const QImage& image, const QString& error = {});
};

class Response final : public QQuickImageResponse {
public:
    // No lock is needed yet: the job is handed to the main thread only after this.
    explicit Response(Ref<Job> job) : job_(std::move(job)) { job_->Target = this; }
    ~Response() override {
        // Waits for a Finish that is under way; a later one finds null and does nothing.
        const QMutexLocker locked(&job_->Lock);
        job_->Target = nullptr;
    }

    QQuickTextureFactory* textureFactory() const override {
        return QQuickTextureFactory::textureFactoryForImage(Image);
    }
    QString errorString() const override { return Error; }

    void cancel() override {
        // Captures the job, not the response, which may be gone by the time this runs.
        Post([job = job_] {
            if (job->Cancellation)
                job->Cancellation->Cancel();
        });
    }

    QImage Image;
    QString Error;

private:
    Ref<Job> job_;
};

void Job::Finish(const QImage& image, const QString& error) {
    // Held until the signal is out, so the response cannot be destroyed between the check and its
    // use.
    const QMutexLocker locked(&Lock);
    if (!Target)
        return;
    Target->Image = image;
    Target->Error = error;
    Q_EMIT Target->finished();
}

// What was shown a moment ago is there at once when the user comes back.
QCache<QUrl, QByteArray>& Kept() {
    static QCache<QUrl, QByteArray> kept(48 << 20);
    return kept;
}

Task<QByteArray> Fetch(QUrl url, CancellationToken cancellation) {
    // Copied out of the cache, which may drop the entry at a later insert.
    if (const QByteArray* kept = Kept().object(url))
        co_return *kept;
    const auto response =
        co_await System::Machine::Current().Http->Send({.Url = url, .Limit = 20s}, cancellation);
    const QByteArray data = co_await response->Body(cancellation);
    if (response->Status != 200)
        throw InvalidOperation(QString("The picture was refused with status %1.").arg(response->Status));
    // Only answers with status 200 get here, so a refused picture is asked for again. The cost is
    // the size in bytes, against a limit of 48 MB.
    Kept().insert(url, new QByteArray(data), int(data.size()));
    co_return data;
}

Task<> Run(Ref<Job> job) {
    const auto data = co_await Settle(Fetch(job->Url, job->Cancellation->Token()));
    if (data.Failure) {
        job->Finish({}, data.Failure.Text());
        co_return;
    }
    const QByteArray bytes = co_await data.Work;
    const QImage image =
        co_await OnWorker([bytes, job] { return CutPicture(bytes, job->Size, job->Radius); });
    job->Finish(image, image.isNull() ? "This is no picture." : QString());
}
} // namespace

QQuickImageResponse* WebPictures::requestImageResponse(const QString& id, const QSize& requestedSize) {
    const auto job = New<Job>();
    // An id is the radius, a slash and the percent-encoded address. A radius that is no number
    // reads as 0, which means square corners.
    job->Radius = id.section('/', 0, 0).toDouble();
    job->Url = QUrl(QUrl::fromPercentEncoding(id.section('/', 1).toUtf8()));
    job->Size = requestedSize;
    auto* response = new Response(job);
    // Posted once the response exists, so that even a quick result finds its target.
    Post([job] {
        job->Cancellation.emplace();
        Detach(Run(job), "Unable to load a picture");
    });
    return response;
}

QImage CutPicture(const QByteArray& data, QSize size, double radius) {
    QBuffer buffer;
    buffer.setData(data);
    QImageReader reader(&buffer);
    reader.setAutoTransform(true);
    const QSize whole = reader.size();
    if (whole.isEmpty())
        return {};
    // With a width alone the height follows the shape: 300 wide from 1200 x 800 gives 200. Without
    // a width the picture keeps its own size.
    if (size.width() <= 0 || size.height() <= 0)
        size = size.width() > 0 ? QSize(size.width(), size.width() * whole.height() / whole.width()) : whole;
    // The smallest size that fills the target: 1600 x 900 for 300 x 300 becomes 533 x 300, and the
    // cut starts at x = 116.
    const QSize covering = whole.scaled(size, Qt::KeepAspectRatioByExpanding);
    reader.setScaledSize(covering);
    const QImage picture = reader.read();
    if (picture.isNull())
        return {};
    const QPoint corner((covering.width() - size.width()) / 2, (covering.height() - size.height()) / 2);
    if (radius <= 0)
        return picture.copy(QRect(corner, size));

    QImage cut(size, QImage::Format_ARGB32_Premultiplied);
    cut.fill(Qt::transparent);
    QPainter painter(&cut);
    painter.setRenderHint(QPainter::Antialiasing);
    // Filling a shape with the picture as brush gives smooth corners; the shift brings its middle
    // part into the cut.
    QBrush brush(picture);
    brush.setTransform(QTransform::fromTranslate(-corner.x(), -corner.y()));
    painter.setBrush(brush);
    painter.setPen(Qt::NoPen);
    painter.drawRoundedRect(QRectF({0, 0}, size), radius, radius);
    return cut;
}

} // namespace Pryx::UI
