#pragma once
// SystemTransportControlsBehavior: decides what the desktop's media keys do while the controls are there.
// Neither can search in a film that is not ready. Under the menu, the keys rest.

#include "CustomPlayerTransportControls.h"
#include "Pryx/Logic/MediaSession/IMediaSessionService.h"
#include "Pryx/Media/AddIns/SystemTransportControlsAddIn.h"

namespace Pryx::Logic {

class SystemTransportControlsBehavior : public Object {
public:
    SystemTransportControlsBehavior(
        Ref<CustomPlayerTransportControls> controls, const IMediaSessionService& session
    );

    Event<> StopRequested; // the page is to be left

    // Where no desktop takes the media keys of a remote, they come to the window. False for any other key.
    bool PressKey(int key);

private:
    void SetTrickPlayState(bool enabled);
    void ApplyTrickPlayState();
    void OnButtonPressed(System::MediaButton button);
    void SeekTo(TimeSpan position);

    Ref<CustomPlayerTransportControls> controls_;
    Ref<Pryx::Media::IMediaController> controller_;
    Ref<Pryx::Media::SystemTransportControlsAddIn> addIn_; // may be absent
    bool isEnabled_ = false;
};

} // namespace Pryx::Logic
