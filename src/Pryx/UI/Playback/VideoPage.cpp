#include "VideoPage.h"

#include "MediaPlayerBehavior.h"

namespace Pryx::UI {

void VideoPage::OnApplyTemplate() {
    Logic::VideoPageViewModel* page = ViewModel();
    if (!page || !page->Controller().IsInitialized()) // it has failed already
        return;
    WireMediaController(*VideoView(), page->Controls(), page->Controller());
    PlayerControls()->Attach(page->MediaSessionService(), page->UserInteractedCommand());
}

void VideoPage::OnNavigatingFrom(Ui::NavigatingArgs& /*navigation*/) {
    if (ViewModel()->IsGoingUpNext())
        ViewModel()->Controller().DetachMediaPlayerElement();
}

} // namespace Pryx::UI

#include "moc_VideoPage.cpp"
