#pragma once
// UpNextPage: what comes after a video, beside the rest of it in a small player.

#include "Platform/Streaming/VideoView.h"
#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Playback/UpNextPageViewModel.h"

namespace Pryx::UI {

class UpNextPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Playback, UpNextPage)
    VIEW_MODEL(Pryx::Logic::UpNextPageViewModel)
    PROPERTY(Streaming::VideoView*, VideoView, videoView, nullptr)

protected:
    void OnApplyTemplate() override;
    void OnNavigatingFrom(Ui::NavigatingArgs& navigation) override;
};

} // namespace Pryx::UI
