#pragma once
// PictureStore: the pictures of the service, ready to be drawn. Each is fetched once, cut to size on a
// worker, round corners included, and kept while there is room. What is in sight comes first.
//     const auto picture = PictureStore::Instance().Get({url, {320, 180}, 12});
//     if (!picture->IsThere()) picture->Changed.Connect(this, [this] { … });

#include "Platform/System/HttpClient.h"

#include <QColor>
#include <QImage>

class QQuickWindow;
class QSGTexture;

namespace Pryx::UI {

class PictureCache;

FAILURE(PictureUnavailable, Failure, "The picture is not there.")
FAILURE(PictureUnreadable, PictureUnavailable, "The picture cannot be read.")

struct PictureKey {
    QUrl Url;
    QSize Size; // in physical pixels
    int Radius = 0;
    bool IsWhole = false; // it fits into the size; otherwise it fills it and is cut
    bool IsAnew = false;  // whatever is kept of it, here and on the disk

    bool operator==(const PictureKey&) const = default;
};
size_t qHash(const PictureKey& key, size_t seed = 0);

// One picture at one size. Holding it asks for it: a picture that no view holds any more is not fetched.
class StoredPicture : public Object {
public:
    explicit StoredPicture(PictureKey key) : Key(std::move(key)) {}
    ~StoredPicture() override;

    const PictureKey Key;
    bool IsThere() const { return !size_.isEmpty(); }
    QSize Size() const { return size_; }
    QImage Image() const { return image_; }            // goes when room is short: keep it while you need it
    QColor Tint() const { return tint_; }              // a dark colour that suits it
    const Caught& Failure() const { return failure_; } // until it comes after all
    Event<> Changed;

    // What a window draws, one for all places where it does; made of the image when there is none, and null
    // without an image. Only for `updatePaintNode`, whose node holds it.
    std::shared_ptr<QSGTexture> TextureIn(QQuickWindow* window, const QImage& image);

    // How far it is from what the user sees; 0 in sight. The newest viewer knows.
    std::function<double()> Distance;

private:
    friend class PictureStore;

    bool IsRefused() const; // asking again is of no use
    bool CanBeShownIn(const QQuickWindow* window) const;

    QImage image_;
    QSize size_;
    QColor tint_;
    const QQuickWindow* window_ = nullptr; // that of the texture
    std::weak_ptr<QSGTexture> texture_;
    Caught failure_;
    int attempts_ = 0;
    CancellationSource loading_;
};

class PictureStore : public Object {
public:
    static PictureStore& Instance();
    explicit PictureStore(Ref<System::IHttpClient> http = {}); // without one, that of the machine

    // Its image comes or is there, unless this window draws it already.
    Ref<StoredPicture> Get(const PictureKey& key, const QQuickWindow* window = nullptr);
    bool IsLoadingWhatIsInSight() const;

    // Bytes of the images that are kept, the last ones asked for. Home and the details of a title take 40 MB
    // at 1920 x 1080: with less, the pictures would fade in again on the way back.
    qint64 Room = 48LL << 20;

private:
    void StartNext();
    Ref<StoredPicture> TakeNearest();
    Task<> LoadAsync(PictureKey key, Weak<StoredPicture> wanted, CancellationToken cancellation);
    std::shared_ptr<PictureCache> Cache();
    void Retry(const Ref<StoredPicture>& picture);
    void Keep(const Ref<StoredPicture>& picture);

    Ref<System::IHttpClient> http_;
    std::shared_ptr<PictureCache> cache_; // that of the machine
    QHash<PictureKey, Weak<StoredPicture>> known_;
    std::vector<Weak<StoredPicture>> waiting_;
    std::list<Ref<StoredPicture>> kept_; // the newest first
    qint64 bytes_ = 0;
    int running_ = 0;
};

} // namespace Pryx::UI
