#include "UpNextPage.h"

#include "MediaPlayerBehavior.h"

namespace Pryx::UI {

void UpNextPage::OnApplyTemplate() {
    if (ViewModel() && ViewModel()->HasLoadedMedia())
        WireMediaController(*VideoView(), {}, ViewModel()->Controller());
}

void UpNextPage::OnNavigatingFrom(Ui::NavigatingArgs& /*navigation*/) {
    if (ViewModel()->IsReturningToVideo())
        ViewModel()->Controller().DetachMediaPlayerElement();
}

} // namespace Pryx::UI

#include "moc_UpNextPage.cpp"
