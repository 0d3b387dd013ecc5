/*
 * Connects the small player to the running controller, and on leaving decides what to let go.
 */
#include "UpNextPage.h"

#include "MediaPlayerBehavior.h"
#include "VideoPage.h"

#include <QQuickWindow>

namespace Pryx::UI {

void UpNextPage::OnApplyTemplate() {
    if (ViewModel() && ViewModel()->HasLoadedMedia())
        WireMediaController(*VideoView(), {}, ViewModel()->Controller());
}

void UpNextPage::OnNavigatingFrom(Ui::NavigatingArgs& navigation) {
    // The film window is kept only for a video page; the player is detached only on a return to
    // the video.
    if (navigation.Target.Page != VideoPage::QmlName)
        Media::FilmWindow::Of(*window()).Forget();
    if (ViewModel()->IsReturningToVideo())
        ViewModel()->Controller().DetachMediaPlayerElement();
}

} // namespace Pryx::UI

#include "moc_UpNextPage.cpp"
