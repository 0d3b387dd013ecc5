#pragma once
// ISystemMediaTransportControls: what plays, as the desktop shows it, and the media keys that act on it. Here
// that is MPRIS on the session bus.

#include "Platform/Foundation/Foundation.h"

#include <QUrl>

namespace System {

ENUM(MediaPlaybackStatus, Closed, Changing, Stopped, Playing, Paused)
ENUM(MediaButton, Play, Pause, PlayPause, Stop, FastForward, Rewind, Next, Previous)

struct NowPlaying {
    bool IsEnabled = false; // else the desktop knows of no player
    bool IsFastForwardEnabled = true;
    bool IsRewindEnabled = true;
    bool IsPreviousEnabled = false;
    bool IsNextEnabled = false;
    MediaPlaybackStatus Status = MediaPlaybackStatus::Closed;
    QString Title;
    QString Subtitle;
    QUrl Picture;
    std::optional<TimeSpan> Length; // none for live streams
    double Volume = 1;

    bool operator==(const NowPlaying&) const = default;
};

class ISystemMediaTransportControls {
public:
    virtual ~ISystemMediaTransportControls() = default;

    Event<MediaButton> ButtonPressed;
    Event<TimeSpan> PositionChangeRequested; // possibly outside the media
    Event<double> VolumeChangeRequested;     // 0 to 1

    virtual void Show(const NowPlaying& nowPlaying) = 0;
    virtual void SetPosition(TimeSpan position, bool hasJumped) = 0;
};

// Of several that are enabled, the desktop talks to the newest. Without a session bus nothing happens.
Ref<ISystemMediaTransportControls> MakeSystemMediaTransportControls(const QString& applicationName);

} // namespace System
