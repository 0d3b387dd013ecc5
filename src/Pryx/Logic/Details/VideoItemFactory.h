#pragma once
// VideoItemFactory: makes the tiles of details pages, and fetches the further pages of their lists.

#include "Pryx/Logic/Content/Api/ContentService.h"
#include "Pryx/Logic/Content/Presentation/PagedList.h"
#include "Pryx/Logic/Storage/CachingService.h"
#include "Pryx/Logic/Strings/Forward.h"
#include "VideoItemViewModel.h"

namespace Pryx::Logic {

using VideoItems = List<Ref<VideoItemViewModel>>;
using VideoItemList = PagedList<VideoItemViewModel>;

// What a details page had loaded when the user left it for a video. Tiles are made anew from it.
struct VideoItemRestoreData : Object {
    List<Ref<KavoVideo>> Episodes;
    List<Ref<KavoVideo>> Extras;
};
using VideoItemCache = CachingService<Ref<VideoItemRestoreData>>;

Ref<VideoItemRestoreData> Take(VideoItemCache& cache, const QString& key); // once; absent without one
List<Ref<KavoVideo>> VideosOf(const VideoItemList& list);                  // without placeholders

class VideoItemFactory : public Object {
public:
    using Bookmarks = List<Ref<Bookmark>>;
    static constexpr int EpisodesPerPage = 15;
    static constexpr int NumberOfColumns = 4; // of extras and related titles

    struct Needs {
        Ref<IContentService> ContentService;
        Ref<TilePresenter> Presenter;
        Ref<IAppStringService> Strings;
        Ref<IAccessibilityStringService> AccessibilityStrings;
    };
    explicit VideoItemFactory(Needs needs) : needs_(std::move(needs)) {}

    // What the tiles of one list share. The list's owner keeps the container.
    Ref<TileContext> MakeContext(const Ref<VirtualTileContainer>& container, Ref<Ui::Command> selected) const;

    Ref<VideoItemViewModel> MakeTitle(const Ref<KavoAsset>& asset, const Ref<TileContext>& context) const;
    Ref<VideoItemViewModel> MakeEpisode(
        const Ref<KavoVideo>& video, const Bookmarks& bookmarks, const Ref<TileContext>& context
    ) const;
    Ref<VideoItemViewModel> MakeVersion(
        const Ref<KavoVideo>& video, bool isImax, const Ref<TileContext>& context
    ) const;
    static Ref<VideoItemViewModel> MakePlaceholder(const Ref<TileContext>& context);

    // The list begins with these videos, and fetches the others while the user scrolls.
    void ResetExtras(
        VideoItemList& list,
        const QString& familyId,
        const List<Ref<KavoVideo>>& first,
        const Ref<Metadata>& meta,
        const Ref<TileContext>& context
    ) const;

    VideoItems MakeEpisodes(
        const List<Ref<KavoVideo>>& videos, const Bookmarks& bookmarks, const Ref<TileContext>& context
    ) const;

private:
    VideoItems MakeExtras(const List<Ref<KavoVideo>>& videos, const Ref<TileContext>& context) const;
    Task<VideoItems> GetExtrasAsync(
        QString familyId, int page, int pageSize, Ref<TileContext> context, CancellationToken cancellation
    ) const;
    void Describe(VideoItemViewModel& item, const QString& title, TimeSpan runTime) const;

    const Needs needs_;
};

} // namespace Pryx::Logic
