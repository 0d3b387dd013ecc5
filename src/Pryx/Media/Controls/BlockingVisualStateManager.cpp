/*
 * An entry in blocks_ marks a group as held, and its value is the state that waits.
 */
#include "BlockingVisualStateManager.h"

namespace Pryx::Media {

void BlockingVisualStateManager::RemoveBlock(const QString& group) {
    // Without a block or a waiting state this is empty, and nothing is carried out.
    if (const auto waiting = blocks_.take(group))
        goToState_(group, *waiting);
}

bool BlockingVisualStateManager::GoToStateCore(const QString& group, const QString& state) {
    const auto block = blocks_.find(group);
    if (block == blocks_.end())
        return goToState_(group, state);
    *block = state;
    return false;
}

} // namespace Pryx::Media
