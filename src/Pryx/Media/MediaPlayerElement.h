/*
 * Declares how a player is attached to a place on the screen, and the adapter that does it with a
 * VideoView and optional transport controls. The adapter shares the controls and the player
 * through Refs but only observes the view. AttachMediaPlayer supplies the player whose state
 * FastForward and Rewind depend on, and DetachMediaPlayer drops it.
 */
#pragma once
// IMediaPlayerElement: the place on the screen where a player is shown, with the transport controls over it.

#include "MediaPlayer.h"
#include "Platform/Streaming/VideoView.h"
#include "TransportControls.h"

#include <QPointer>

namespace Pryx::Media {

class IMediaPlayerElement {
public:
    virtual ~IMediaPlayerElement() = default;
    virtual Ref<IMediaTransportControls> TransportControls() const = 0; // absent without any

    virtual bool IsFullScreen() const = 0;
    virtual void EnterFullScreen() = 0;
    virtual void ExitFullScreen() = 0;
    virtual void FastForward() = 0;
    virtual void Rewind() = 0;

    virtual void AttachMediaPlayer(const Ref<IMediaPlayer>& player) = 0;
    virtual void DetachMediaPlayer() = 0;
};

class MediaPlayerElementAdapter final : public Object, public IMediaPlayerElement {
public:
    explicit MediaPlayerElementAdapter(
        Streaming::VideoView* view, Ref<IMediaTransportControls> transportControls = {}
    );

    Ref<IMediaTransportControls> TransportControls() const override { return transportControls_; }

    bool IsFullScreen() const override;
    void EnterFullScreen() override;
    void ExitFullScreen() override;
    void FastForward() override;
    void Rewind() override;

    void AttachMediaPlayer(const Ref<IMediaPlayer>& player) override;
    void DetachMediaPlayer() override;

private:
    void StartTrickPlay(TrickPlayDirection direction);

    // A QPointer becomes null when the view is destroyed elsewhere, so it has to be tested before
    // each use.
    QPointer<Streaming::VideoView> view_;
    Ref<IMediaTransportControls> transportControls_;
    Ref<IMediaPlayer> player_;
};

} // namespace Pryx::Media
