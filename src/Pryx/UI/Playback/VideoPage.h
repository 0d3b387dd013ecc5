#pragma once
// VideoPage: one title over the whole window.

#include "MediaPlayerBehavior.h"
#include "PlayerControls.h"
#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Playback/VideoPageViewModel.h"

namespace Pryx::UI {

class VideoPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Playback, VideoPage)
    VIEW_MODEL(Pryx::Logic::VideoPageViewModel)

protected:
    void OnApplyTemplate() override {
        WireMediaController(
            *findChild<Streaming::VideoView*>(), ViewModel()->Controls(), ViewModel()->Controller()
        );
        findChild<PlayerControls*>()->Attach(Ref(&ViewModel()->Session()));
    }
};

} // namespace Pryx::UI
