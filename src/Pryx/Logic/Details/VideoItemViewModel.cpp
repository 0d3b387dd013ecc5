#include "VideoItemViewModel.h"

namespace Pryx::Logic {

QString VideoItemViewModel::Id() const {
    if (!IsImaxVersion)
        return ContentAsset::Id();
    return ContentAsset::Id() + (*IsImaxVersion ? "_imax" : "_original");
}

double VideoItemViewModel::WatchedShare() const {
    return BookmarkPosition && RunTime > 0s ? ToSeconds(*BookmarkPosition) / ToSeconds(RunTime) : 0;
}

void VideoItemViewModel::Run(const Ref<Ui::Command>& command) {
    if (command)
        command->Execute(QVariant::fromValue<QObject*>(this));
}

void VideoItemViewModel::OnGotFocus() {
    Run(Context()->ShowDescriptionCommand);
    Run(Context()->WhenFocusedCommand);
}

void VideoItemViewModel::OnLostFocus() {
    Run(Context()->WhenUnfocusedCommand);
}

} // namespace Pryx::Logic

#include "moc_VideoItemViewModel.cpp"
