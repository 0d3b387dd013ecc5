#pragma once
// MediaFinder: the video or airing that a video page was opened for, with the other broadcasts of its event.

#include "Pryx/Logic/Content/Api/ContentService.h"
#include "Pryx/Logic/Navigation/Parameters/PlaybackParameters.h"
#include "Pryx/Logic/Storage/CachingService.h"

namespace Pryx::Logic {

struct FoundMedia {
    Ref<KavoMedia> Media;            // absent when there is none
    List<Ref<KavoMedia>> Broadcasts; // the usual one first, each once
};

class MediaFinder : public Object {
public:
    MediaFinder(Ref<IContentService> content, Ref<CachingService<Ref<KavoAsset>>> cache)
        : content_(std::move(content)),
          cache_(std::move(cache)) {}

    Task<FoundMedia> GetMediaAsync(Ref<VideoNavigation> wanted, CancellationToken cancellation);
    Ref<KavoMedia> FindCached(const QString& id) const; // what the page before has left, else absent

private:
    Task<Ref<KavoMedia>> LoadAsync(Ref<VideoNavigation> wanted, CancellationToken cancellation);

    Ref<IContentService> content_;
    Ref<CachingService<Ref<KavoAsset>>> cache_;
};

} // namespace Pryx::Logic
