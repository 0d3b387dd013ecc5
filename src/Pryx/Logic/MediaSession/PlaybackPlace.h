#pragma once
// PlaybackPlace: where a title begins, and where it goes on at the next attempt. A film has a position, a
// broadcast a moment of its programme; without one it plays live.

#include "PlaybackRequest.h"

namespace Kest::Sdk::Media {
struct MediaPlayhead;
}
namespace Pryx::Config {
struct TandroConfiguration;
}
namespace Pryx::Media {
class IMediaController;
}

namespace Pryx::Logic {

class ITandroPlayback;

class PlaybackPlace {
public:
    struct Sources { // that know more than the request
        Ref<ILastBookmarkService> LastBookmark;
        Ref<ITandroPlayback> Tandro; // may be absent
        Ref<Config::TandroConfiguration> TandroConfiguration;
    };

    PlaybackPlace() = default;
    explicit PlaybackPlace(const PlaybackRequest& request)
        : resumeFrom_(request.ResumeFrom),
          resumeFromPdt_(request.ResumeFromPdt) {}

    // For the first attempt. The bookmark is the service's, and may be absent.
    std::optional<TimeSpan> GetStartupPosition(
        const PlaybackRequest& request,
        const Ref<Kest::Sdk::Media::MediaPlayhead>& bookmark,
        const Sources& sources
    ) const;

    // After an error: another attempt goes on there, from whichever network.
    void Keep(const PlaybackRequest& request, const Pryx::Media::IMediaController& controller);
    // While a broadcast is opened again, the player does not know its moment: that of its closing counts.
    void KeepMoment(const Pryx::Media::IMediaController& controller);

    const std::optional<TimeSpan>& ResumeFrom() const { return resumeFrom_; }
    const std::optional<DateTime>& ResumeFromPdt() const { return resumeFromPdt_; }
    // To be sought before the first picture, and not again after a reload.
    std::optional<DateTime> TakeMoment() { return std::exchange(resumeFromPdt_, {}); }

private:
    std::optional<TimeSpan> resumeFrom_;
    std::optional<DateTime> resumeFromPdt_; // still to be sought
    std::optional<DateTime> lastMoment_;    // that has played; none at the live edge
};

} // namespace Pryx::Logic
