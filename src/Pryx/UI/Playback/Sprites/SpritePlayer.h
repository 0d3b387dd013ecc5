#pragma once
// SpritePlayer: plays a sprite sheet, each frame filling the item. The picture is decoded and uploaded once;
// a frame costs no more than moving a rectangle in it.
//     SpritePlayer { address: "Assets/Confetti.json"; autoPlay: true; loop: true }

#include "Platform/Ui/Control.h"
#include "SpriteSheetSource.h"

#include <QImage>
#include <QVariantAnimation>

namespace Pryx::UI {

class SpritePlayer : public Ui::Control {
    Q_OBJECT
    QML_ELEMENT
    PROPERTY(Pryx::UI::SpriteSheetSource*, Source, source, nullptr)
    PROPERTY(QString, Address, address) // of a description; it sets the source
    PROPERTY(double, FrameRate, frameRate, 29.976)
    PROPERTY(bool, Loop, loop, false)
    PROPERTY(bool, AutoPlay, autoPlay, false)
    PROPERTY(bool, CanPlay, canPlay, false)
    PROPERTY(QPoint, Offset, offset) // of the shown frame in the picture

public:
    explicit SpritePlayer(QQuickItem* parent = nullptr);
    ~SpritePlayer() override;

    // None does anything before it can play; the last three only between play and the end.
    Q_INVOKABLE void play();
    Q_INVOKABLE void stop();
    Q_INVOKABLE void pause();
    Q_INVOKABLE void resume();
    Q_INVOKABLE void progress(double share);

protected:
    void OnPropertyChanged(const QString& name) override;
    void OnLoaded() override;
    void OnUnloaded() override;
    QSGNode* updatePaintNode(QSGNode* node, UpdatePaintNodeData* data) override;

private:
    void Build();
    static Task<> BuildAsync(SpritePlayer* player, SpriteSheet sheet, CancellationToken cancellation);
    void Destroy();
    void ApplyTiming();
    void ShowFrame();

    Ref<SpriteSheetSource> ownSource_;
    Connection loads_;
    Connection failures_;
    CancellationSource building_;
    QList<Sprite> sprites_;
    QImage image_;
    bool isNewImage_ = false;
    QVariantAnimation animation_;
};

} // namespace Pryx::UI
