#pragma once
// MotionPicture: the short film of a title, silent, while the user dwells on it. It begins where it was left.
// One player serves all tiles, so that focus that moves on costs nothing, and another one all pages.
//     MotionPicture { anchors.fill: picture; asset: item; source: item.videoUri; isDwelledOn: tile.isLit }

#include "Platform/Streaming/Player.h"
#include "Platform/Ui/Control.h"
#include "Pryx/Logic/Content/Presentation/ContentAsset.h"
#include "Pryx/Logic/Tracking/BackgroundVideoMetadata.h"

namespace Pryx::UI {

class MotionPicture : public Ui::Control {
    Q_OBJECT
    QML_NAMED_ELEMENT(MotionPictureCode)
    PROPERTY(Pryx::Logic::ContentAsset*, Asset, asset, nullptr) // a film that plays once needs none
    PROPERTY(QString, Source, source)
    PROPERTY(bool, IsDwelledOn, isDwelledOn, false)
    PROPERTY(bool, PlaysOnce, playsOnce, false) // from the start, and then the picture is back
    PROPERTY(int, StartDelay, startDelay, 250)  // in milliseconds, as the next
    PROPERTY(int, EndDelay, endDelay, 350)
    PROPERTY(bool, IsPlaying, isPlaying, false)
    OBJECT(Streaming::Player, Player, player)

public:
    using Control::Control;
    ~MotionPicture() override;

    Event<Ref<Logic::BackgroundVideoMetadata>> Started;
    Event<> Ended; // also where another place has taken the player
    Event<> Failed;

protected:
    void OnPropertyChanged(const QString& name) override;

private:
    void StartWhenLoaded();
    void Start();
    void Stop();
    void Open(bool isProgressive);
    static Task<> DownloadAsync(MotionPicture* picture, TimeSpan start, CancellationToken cancellation);
    bool IsSeen() const;
    void OnOpened();
    void OnFailed(const Streaming::PlaybackFailed& failure);
    void End();
    void GiveBackPlayer();

    Timer next_; // a start or a stop: the newer one counts
    Timer timeout_;
    DateTime playbackIntentStart_;
    Ref<Logic::ContentAsset> playing_;
    bool isProgressive_ = false;
    CancellationSource downloading_;
    std::vector<Connection> playerConnections_;
};

} // namespace Pryx::UI
