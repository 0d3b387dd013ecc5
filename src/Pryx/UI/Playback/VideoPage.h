#pragma once
// VideoPage: one title over the whole window.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Playback/VideoPageViewModel.h"

namespace Pryx::UI {

class VideoPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Playback, VideoPage)
    VIEW_MODEL(Pryx::Logic::VideoPageViewModel)

protected:
    void OnApplyTemplate() override;
    void OnNavigatingFrom(Ui::NavigatingArgs& navigation) override;
};

} // namespace Pryx::UI
