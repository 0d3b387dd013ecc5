#include "TilePicture.h"

namespace Pryx::UI {

QUrl TilePicture::AddressFor(int physicalWidth) const {
    return Asset() ? Asset()->picture(Kind(), physicalWidth) : QUrl();
}

void TilePicture::OnPropertyChanged(const QString& name) {
    PictureView::OnPropertyChanged(name);
    if (name == "Asset") {
        if (followed_)
            followed_->disconnect(this);
        followed_ = Asset();
        if (followed_)
            connect(followed_, &Logic::ContentAsset::changed, this, &QQuickItem::polish);
    }
    if (name == "Asset" || name == "Kind")
        polish();
}

} // namespace Pryx::UI

#include "moc_TilePicture.cpp"
