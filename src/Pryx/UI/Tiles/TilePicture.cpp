/*
 * Chooses the address of a title's picture, with the common source as fallback, and asks for a
 * polish when the title or its settings change.
 */
#include "TilePicture.h"

namespace Pryx::UI {

QUrl TilePicture::AddressFor(int physicalWidth) const {
    if (!followed_) // also when its title has gone and nobody has said so
        return Source();
    const QUrl own = followed_->picture(Kind(), physicalWidth, AspectRatio());
    return own.isEmpty() ? Source() : own;
}

void TilePicture::OnPropertyChanged(const QString& name) {
    PictureView::OnPropertyChanged(name);
    if (name == AssetProperty) {
        if (followed_)
            followed_->disconnect(this);
        // A QPointer turns null when the title is destroyed, which AddressFor relies on.
        followed_ = Asset();
        if (followed_)
            connect(followed_, &Logic::ContentAsset::changed, this, &QQuickItem::polish);
    }
    if (name == AssetProperty || name == KindProperty || name == AspectRatioProperty)
        polish();
}

} // namespace Pryx::UI

#include "moc_TilePicture.cpp"
