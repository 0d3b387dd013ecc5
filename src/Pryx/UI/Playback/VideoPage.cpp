#include "VideoPage.h"

#include "MediaPlayerBehavior.h"
#include "PlayerControls.h"

namespace Pryx::UI {

void VideoPage::OnApplyTemplate() {
    Logic::VideoPageViewModel* page = ViewModel();
    if (!page || !page->Controller().IsInitialized()) // it has failed already
        return;
    WireMediaController(*findChild<Streaming::VideoView*>(), page->Controls(), page->Controller());
    findChild<PlayerControls*>()->Attach(page->MediaSessionService(), page->UserInteractedCommand());
}

void VideoPage::OnNavigatingFrom(Ui::NavigatingArgs& /*navigation*/) {
    if (ViewModel()->IsGoingUpNext())
        ViewModel()->Controller().DetachMediaPlayerElement();
}

} // namespace Pryx::UI

#include "moc_VideoPage.cpp"
