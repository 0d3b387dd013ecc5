#pragma once
// TilePicture: the picture that a title shows in some place, asked for at the width that it has on the
// screen. Where the title has none, `source` stands in.
//     TilePicture { asset: tile.item; kind: Picture.Tile; radius: Theme.radius }

#include "Pryx/Logic/Content/Presentation/ContentAsset.h"
#include "Pryx/UI/Common/PictureView.h"

namespace Pryx::UI {

class TilePicture : public Pryx::UI::PictureView {
    Q_OBJECT
    QML_ELEMENT
    PROPERTY(Pryx::Logic::ContentAsset*, Asset, asset, nullptr)
    PROPERTY(Pryx::Logic::Picture::Kind, Kind, kind, Pryx::Logic::Picture::Tile)
    PROPERTY(double, AspectRatio, aspectRatio, 0) // of a tile; 0: as its row is laid out

public:
    using PictureView::PictureView;

protected:
    QUrl AddressFor(int physicalWidth) const override;
    void OnPropertyChanged(const QString& name) override;

private:
    QPointer<Logic::ContentAsset> followed_;
};

} // namespace Pryx::UI
