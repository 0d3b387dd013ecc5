#pragma once
// AdvisoryBeforeFilm: the note on negative stereotypes that stands before some old titles.

#include "IMediaSessionService.h"
#include "Pryx/Config/ContentConfiguration.h"
#include "Pryx/Config/PlaybackConfiguration.h"

namespace Pryx::Logic {

class IModalService;
class INavigationService;

class AdvisoryBeforeFilm : public Object {
public:
    struct Needs {
        Ref<IModalService> Modals;
        Ref<INavigationService> Navigation;
        Ref<Config::ContentConfiguration> Content;
        Ref<Config::MediaPlaybackConfiguration> Playback;
    };

    explicit AdvisoryBeforeFilm(Needs needs) : needs_(std::move(needs)) {}

    bool IsFor(const PlaybackRequest& request) const;
    bool IsDue(const PlaybackRequest& request, TimeSpan start) const; // nobody sees it in the middle

    // False when the user has turned back, which leads away from the player.
    Task<bool> ShowAsync(CancellationToken cancellation);

private:
    const Needs needs_;
};

} // namespace Pryx::Logic
