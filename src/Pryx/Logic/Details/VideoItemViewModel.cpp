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

} // namespace Pryx::Logic

#include "moc_VideoItemViewModel.cpp"
