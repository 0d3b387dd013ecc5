#pragma once
// BlockingVisualStateManager: changes the visual states of groups, except of those that somebody holds still.
// Of what is asked of such a group, the last is carried out when it is let go.

#include "Platform/Foundation/Foundation.h"

#include <QHash>

namespace Pryx::Media {

class BlockingVisualStateManager {
public:
    using GoToState = std::function<bool(const QString& group, const QString& state)>;
    explicit BlockingVisualStateManager(GoToState goToState) : goToState_(std::move(goToState)) {}

    void AddBlock(const QString& group) { blocks_[group] = {}; } // also forgets what was waiting
    void RemoveBlock(const QString& group);
    bool GoToStateCore(const QString& group, const QString& state); // false when it has not changed

private:
    GoToState goToState_;
    QHash<QString, std::optional<QString>> blocks_; // with the state that waits
};

} // namespace Pryx::Media
