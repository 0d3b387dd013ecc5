/*
 * Declares the page that ties a video view and its controls to the view model.
 */
#pragma once
// VideoPage: one title over the whole window.

#include "Platform/Streaming/VideoView.h"
#include "PlayerControls.h"
#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Playback/VideoPageViewModel.h"

namespace Pryx::UI {

class VideoPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Playback, VideoPage)
    VIEW_MODEL(Pryx::Logic::VideoPageViewModel)
    PROPERTY(Streaming::VideoView*, VideoView, videoView, nullptr)
    PROPERTY(Pryx::UI::PlayerControls*, PlayerControls, playerControls, nullptr)

protected:
    // Wires nothing without a view model or an initialized controller.
    void OnApplyTemplate() override;
    // Releases the controls' window first; the film window then rests, stays or returns to its own
    // form, depending on the target.
    void OnNavigatingFrom(Ui::NavigatingArgs& navigation) override;
};

} // namespace Pryx::UI
