#pragma once
// LastBookmarkService: where the last video was left. The service learns of it some minutes later, and lists
// that are fetched meanwhile would show the old position.

#include "Pryx/Config/PlaybackConfiguration.h"
#include "Pryx/Logic/Content/Model/KavoAsset.h"

namespace Pryx::Logic {

class LastBookmarkService : public Object, public ILastBookmarkService {
public:
    explicit LastBookmarkService(Ref<Config::BookmarksConfiguration> configuration)
        : configuration_(std::move(configuration)) {
        REQUIRE(configuration_);
    }

    void Set(const Ref<KavoVideo>& video, TimeSpan playhead);
    Ref<BookmarkUpsert> Get() const override;
    void Clear() override { last_ = nullptr; }

private:
    Ref<Config::BookmarksConfiguration> configuration_;
    Ref<BookmarkUpsert> last_;
    DateTime setAt_;
};

} // namespace Pryx::Logic
