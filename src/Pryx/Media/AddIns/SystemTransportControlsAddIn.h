#pragma once
// SystemTransportControlsAddIn: shows the desktop what the controller plays, and follows its media keys.

#include "Platform/System/SystemMediaTransportControls.h"
#include "Pryx/Media/IMediaController.h"

namespace Pryx::Media {

class SystemTransportControlsAddIn : public Object, public IMediaAddIns {
public:
    explicit SystemTransportControlsAddIn(
        Ref<System::ISystemMediaTransportControls> controls, bool isEnabled = true
    );

    void Initialize(IMediaController& controller) override;
    void Uninitialize() override;

    // Where a seek is asked for, which is left to the transport controls.
    System::ISystemMediaTransportControls& SystemMediaTransportControls() const { return *controls_; }

    // Its handler decides what a press does. Without one, the player obeys.
    Event<System::MediaButton> ButtonPressed; // while it is enabled
    void Press(System::MediaButton button);   // as the desktop does

    bool IsEnabled() const { return isEnabled_ && !isBlocked_; }
    void Enable() { Set(isEnabled_, true); }
    void Disable() { Set(isEnabled_, false); }
    void SetIsBlocked(bool blocked) { Set(isBlocked_, blocked); } // the transport controls' own switch
    void SetIsFastForwardEnabled(bool enabled) { Set(state_.IsFastForwardEnabled, enabled); }
    void SetIsRewindEnabled(bool enabled) { Set(state_.IsRewindEnabled, enabled); }
    void SetIsPreviousEnabled(bool enabled) { Set(state_.IsPreviousEnabled, enabled); }
    void SetIsNextEnabled(bool enabled) { Set(state_.IsNextEnabled, enabled); }
    void SetTitle(const QString& title, const QString& subtitle, const QUrl& picture);

private:
    void Set(bool& flag, bool value);
    void Show();
    void OnCurrentStateChanged();
    void Obey(System::MediaButton button);

    Ref<System::ISystemMediaTransportControls> controls_;
    System::NowPlaying state_;
    bool isEnabled_;
    bool isBlocked_ = false;
    IMediaController* controller_ = nullptr;
    std::vector<Connection> connections_;
};

} // namespace Pryx::Media
