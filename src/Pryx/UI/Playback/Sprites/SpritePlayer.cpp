/*
 * Turns a sprite sheet into an animation by moving a source rectangle over one texture. An address
 * makes a source, whose sheet starts Build; the picture is then fetched and decoded, and the
 * player becomes playable. From there the animation's value picks a sprite in ShowFrame, the
 * changed offset requests a repaint, and updatePaintNode applies it. Destroy undoes all of this
 * and comes before each new build.
 */
#include "SpritePlayer.h"

#include <QQuickWindow>
#include <QSGImageNode>

namespace Pryx::UI {

static Task<QImage> LoadImageAsync(QUrl uri, CancellationToken cancellation) {
    const QByteArray data = co_await SpriteSheetHelper::GetUriContentAsync(uri, cancellation);
    // Decoding runs on a worker to keep the interface responsive; bytes that can't be decoded give
    // a null image.
    const QImage image = co_await OnWorker([data] { return QImage::fromData(data); });
    if (image.isNull())
        throw SpriteSheetFailure(QString("Image '%1' failed to load: InvalidFormat").arg(uri.toString()));
    co_return image;
}

SpritePlayer::SpritePlayer(QQuickItem* parent) : Control(parent) {
    setFlag(ItemHasContents);
    // The value is a share of the sheet, not an index, so another number of sprites only needs a
    // new duration.
    animation_.setStartValue(0.0);
    animation_.setEndValue(1.0);
    connect(&animation_, &QVariantAnimation::valueChanged, this, &SpritePlayer::ShowFrame);
}

SpritePlayer::~SpritePlayer() {
    building_.Cancel();
}

void SpritePlayer::OnPropertyChanged(const QString& name) {
    if (name == AddressProperty) {
        // The old source is held until Source points to the new one, so the property never refers
        // to a released object.
        const auto before = std::exchange(ownSource_, SpriteSheetSource::TryCreateFromString(Address()));
        SetSource(ownSource_.Get());
    } else if (name == SourceProperty && IsLoaded()) {
        OnLoaded();
    } else if (name == FrameRateProperty || name == LoopProperty) {
        ApplyTiming();
    } else if (name == OffsetProperty) {
        update();
    }
}

void SpritePlayer::OnLoaded() {
    // Clears the connections and the picture of the former source, also when the new one is null.
    OnUnloaded();
    if (!Source())
        return;
    loads_ = Source()->SpriteSheetLoaded.Connect([this] { Build(); });
    failures_ = Source()->SpriteSheetFailed.Connect([](Caught& failure) {
        Alert("Sprite sheet failed to load", failure);
    });
    // The sheet may have been loaded before anyone listened, so it is tried at once.
    Build();
}

void SpritePlayer::OnUnloaded() {
    loads_ = {};
    failures_ = {};
    Destroy();
}

// ---- Building

void SpritePlayer::Build() {
    Destroy();
    if (const auto& sheet = Source()->LoadedSpriteSheet())
        Detach(BuildAsync(this, *sheet, building_.Token()), "Sprite player animation initialization failed");
}

Task<> SpritePlayer::BuildAsync(SpritePlayer* player, SpriteSheet sheet, CancellationToken cancellation) {
    const QImage image = co_await LoadImageAsync(sheet.ImageUri, cancellation);
    // Destroy and the destructor cancel the token, so the player must not be touched before this
    // check.
    ThrowIfCancelled(cancellation);
    player->image_ = image;
    player->isNewImage_ = true;
    player->sprites_ = sheet.Sprites;
    // Needs the new sprites, since the duration follows from their count.
    player->ApplyTiming();
    player->update();
    // Must come before play, which returns at once while CanPlay is false.
    player->SetCanPlay(true);
    if (player->AutoPlay())
        player->play();
}

void SpritePlayer::Destroy() {
    std::exchange(building_, CancellationSource()).Cancel();
    stop();
    image_ = {};
    sprites_.clear();
    SetCanPlay(false);
    update();
}

void SpritePlayer::ApplyTiming() {
    constexpr double Longest = 1e9;
    // 60 sprites at 30 a second last 2000 ms. Without a positive rate the first frame stands for
    // 1e9 ms, and the lower limit of 1 covers an empty list.
    const double milliseconds = FrameRate() > 0 ? 1000 * double(sprites_.size()) / FrameRate() : Longest;
    animation_.setDuration(int(std::clamp(milliseconds, 1.0, Longest)));
    animation_.setLoopCount(Loop() ? -1 : 1);
}

// ---- Playing

void SpritePlayer::play() {
    if (!CanPlay())
        return;
    animation_.stop();
    animation_.start();
    ShowFrame();
}

void SpritePlayer::stop() {
    animation_.stop();
    SetOffset({});
}

void SpritePlayer::pause() {
    if (animation_.state() == QAbstractAnimation::Running)
        animation_.pause();
}

void SpritePlayer::resume() {
    if (animation_.state() == QAbstractAnimation::Paused)
        animation_.resume();
}

void SpritePlayer::progress(double share) {
    // Rounding up keeps a share from falling just short of its sprite: a third of 100 ms becomes
    // 34, which shows sprite 1 of 3, where 33 would still show sprite 0.
    if (animation_.state() != QAbstractAnimation::Stopped)
        animation_.setCurrentTime(int(std::ceil(std::clamp(share, 0.0, 1.0) * animation_.duration())));
}

void SpritePlayer::ShowFrame() {
    if (sprites_.isEmpty() || animation_.state() == QAbstractAnimation::Stopped)
        return;
    const auto index = qsizetype(animation_.currentValue().toDouble() * double(sprites_.size()));
    // The end value 1.0 gives an index equal to the count, so it is held to the last sprite.
    SetOffset(sprites_[std::min(index, sprites_.size() - 1)].Frame.topLeft());
}

QSGNode* SpritePlayer::updatePaintNode(QSGNode* node, UpdatePaintNodeData* /*data*/) {
    // A new picture discards the old node and, as the node owns it, the old texture; later calls
    // reuse the node and upload nothing.
    if (image_.isNull() || std::exchange(isNewImage_, false))
        delete std::exchange(node, nullptr);
    if (image_.isNull())
        return nullptr;
    auto* picture = static_cast<QSGImageNode*>(node);
    if (!picture) {
        picture = window()->createImageNode();
        picture->setOwnsTexture(true);
        picture->setFiltering(QSGTexture::Linear);
        picture->setTexture(window()->createTextureFromImage(image_));
    }
    // Only the corner changes from frame to frame; the size is that of the first sprite.
    picture->setSourceRect(QRectF(Offset(), sprites_.isEmpty() ? size() : sprites_.first().Frame.size()));
    picture->setRect(boundingRect());
    return picture;
}

} // namespace Pryx::UI

#include "moc_SpritePlayer.cpp"
