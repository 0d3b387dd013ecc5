#include "VideoPage.h"

#include "MediaPlayerBehavior.h"

#include <QQuickWindow>

namespace Pryx::UI {

void VideoPage::OnApplyTemplate() {
    Logic::VideoPageViewModel* page = ViewModel();
    if (!page || !page->Controller().IsInitialized()) // it has failed already
        return;
    WireMediaController(*VideoView(), page->Controls(), page->Controller());
    PlayerControls()->Attach(page->MediaSessionService(), page->UserInteractedCommand());
}

// The next film has the window as this one, and between them the user has it.
void VideoPage::OnNavigatingFrom(Ui::NavigatingArgs& navigation) {
    Media::FilmWindow& film = Media::FilmWindow::Of(*window());
    ViewModel()->Controls()->UseWindow(nullptr);
    if (ViewModel()->IsGoingUpNext()) {
        film.Rest();
        ViewModel()->Controller().DetachMediaPlayerElement();
    } else if (navigation.Target.Page != QmlName) {
        film.Take(Media::WindowForm::Own);
    }
}

} // namespace Pryx::UI

#include "moc_VideoPage.cpp"
