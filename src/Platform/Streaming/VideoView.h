#pragma once
// VideoView: shows a player's picture in QML, through OpenGL when the scene is drawn with it.
//     VideoView { anchors.fill: parent; player: page.vm.player }
// A player that goes from one view to another while it plays takes its picture along, and misses no frame.

#include "Player.h"

#include <QQuickItem>

namespace Streaming {

class VideoView : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(Streaming::Player* player READ GetPlayer WRITE SetPlayer NOTIFY playerChanged FINAL)

public:
    explicit VideoView(QQuickItem* parent = nullptr) : QQuickItem(parent) {}
    ~VideoView() override;

    Player* GetPlayer() const { return player_.Get(); }
    void SetPlayer(Player* player);
    Q_SIGNAL void playerChanged();

protected:
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    void geometryChange(const QRectF& newGeometry, const QRectF& oldGeometry) override;

private:
    void MakePicture();
    void LeavePicture();
    void TakeOverPicture();
    void UpdatePictureWanted();

    Ref<Player> player_;
    QQuickItem* picture_ = nullptr; // a child, made for this player and this window
    bool pictureIsReady_ = false;
    QMetaObject::Connection windowConnection_;
};

} // namespace Streaming
