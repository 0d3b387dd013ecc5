#pragma once
// GroupOnScreen: the group over a film that it watches together: who comes and goes, their reactions, and
// hints for those who do that for the first time.

#include "Controls/CustomPlayerTransportControls.h"
#include "Pryx/Logic/CoViewing/GroupFollower.h"

namespace Pryx::Config {
struct CrantleConfiguration;
}

namespace Pryx::Logic {

class TandroTooltips;

class GroupOnScreen : public Object {
public:
    struct Needs {
        Ref<TandroTooltips> Tooltips;
        Ref<Config::TandroConfiguration> Configuration;
        Ref<Config::CrantleConfiguration> Crantle;
    };

    explicit GroupOnScreen(Needs needs);

    // In the player's controls, until the token is cancelled. Without a profile there are no hints.
    void Show(
        const Ref<GroupFollower>& group,
        const VideoNavigation& video,
        const Ref<CustomPlayerTransportControls>& controls,
        const QString& profileId,
        const CancellationToken& page
    );
    void OnUserInteracted();
    void CloseHints();

private:
    const Needs needs_;
    std::vector<Connection> connections_;
};

} // namespace Pryx::Logic
