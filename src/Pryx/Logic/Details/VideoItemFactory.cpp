#include "VideoItemFactory.h"

#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"

namespace Pryx::Logic {

namespace {
void CheckRunningTime(const VideoItemViewModel& item, const QString& title) {
    if (item.Video() && item.RunTime == 0s)
        Alert("Missing RunningTime for " + title);
}

Ref<Bookmark> FindBookmark(const List<Ref<Bookmark>>& bookmarks, const QString& contentId) {
    const auto found = std::ranges::find_if(bookmarks, [&](const Ref<Bookmark>& each) {
        return each->ContentId.compare(contentId, Qt::CaseInsensitive) == 0;
    });
    return found == bookmarks.end() ? nullptr : *found;
}

std::optional<AssetImage> FindVersionImage(const KavoImages& images, bool isImax) {
    const ImagePath paths[]{
        {isImax ? ImagePurpose::ThumbnailImax : ImagePurpose::ThumbnailWidescreen},
        {ImagePurpose::Tile, AspectRatios::SixteenByNine},
        {ImagePurpose::Tile, AspectRatios::FourByThree},
        {ImagePurpose::Tile},
    };
    for (const ImagePath& path : paths)
        if (auto image = images.Find(path))
            return image;
    return {};
}
} // namespace

Ref<VideoItemRestoreData> Take(VideoItemCache& cache, const QString& key) {
    const Ref<VideoItemRestoreData> kept = cache.Get(key).Value;
    cache.Remove(key);
    return kept;
}

List<Ref<KavoVideo>> VideosOf(const VideoItemList& list) {
    auto videos = List<Ref<KavoVideo>>::Empty();
    for (int i = 0; i < list.Count(); ++i)
        if (const auto video = list[i]->Video())
            videos.Add(video);
    return videos;
}

Ref<TileContext> VideoItemFactory::MakeContext(
    const Ref<VirtualTileContainer>& container, Ref<Ui::Command> selected
) const {
    const auto context = New<TileContext>(needs_.Presenter);
    context->Place.IsOriginalsBadgeSuppressed = container->TileContainerType == TileContainerType::Episodes;
    context->Container = Ref<ITileContainer>(container);
    context->ItemSelectedCommand = std::move(selected);
    return context;
}

// ---- Tiles

void VideoItemFactory::Describe(VideoItemViewModel& item, const QString& title, TimeSpan runTime) const {
    const auto& strings = needs_.AccessibilityStrings;
    item.Heading = title;
    item.RunTime = std::max(runTime, TimeSpan());
    if (runTime > 0s)
        item.RunningTimeDescription =
            needs_.Presenter->Texts->Formatter()->GetRunningTimeDescription(runTime);
    item.AccessibilityContentName = Replacer(strings->contenttile()).Add("content_title", title).Render();
    item.AccessibilityTileName = Replacer(strings->detailtile()).Add("content_title", title).Render();
}

Ref<VideoItemViewModel> VideoItemFactory::MakeTitle(
    const Ref<KavoAsset>& asset, const Ref<TileContext>& context
) const {
    const auto item = New<VideoItemViewModel>(asset, context);
    Describe(*item, asset->Title(), item->Video() ? item->Video()->RunTime() : TimeSpan());
    item->Synopsis =
        FirstNonNullOrWhiteSpace({asset->ProgramMediumDescription(), asset->ProgramBriefDescription()});
    item->Rating = item->RatingIcon();
    CheckRunningTime(*item, asset->Title());
    return item;
}

Ref<VideoItemViewModel> VideoItemFactory::MakeEpisode(
    const Ref<KavoVideo>& video, const Bookmarks& bookmarks, const Ref<TileContext>& context
) const {
    const auto item = New<VideoItemViewModel>(video, context);
    const Ref<Bookmark> bookmark = FindBookmark(bookmarks, video->Id());
    const auto seen = MemberOf(bookmark, &Bookmark::UserMetadata);
    const QString title =
        video->SeriesProgramTitle().isEmpty() ? video->Title() : video->SeriesProgramTitle();
    const bool hasLength = seen && seen->Runtime > 0s; // else nobody knows when it is complete
    Describe(*item, title, hasLength ? seen->Runtime : video->RunTime());
    item->Synopsis =
        FirstNonNullOrWhiteSpace({video->ProgramBriefDescription(), video->ProgramMediumDescription()});
    if (seen)
        item->BookmarkPosition =
            hasLength && bookmark->IsPlaybackComplete() ? seen->Runtime : seen->PlayheadPosition;
    CheckRunningTime(*item, title);

    const auto& formatter = needs_.Presenter->Texts->Formatter();
    const auto& spoken = needs_.AccessibilityStrings;
    const bool isStudioShow = video->IsStudioShow();
    const QString number = formatter->Format(video->EpisodeSequenceNumber.value_or(0));
    const int minutes = int(item->RunTime / 1min);
    const QString duration = Replacer(minutes == 1 ? spoken->time_minute() : spoken->time_minute_plural())
                                 .Add("minutes", formatter->Format(minutes))
                                 .Render();
    item->Heading = Replacer(
                        isStudioShow ? needs_.Strings->video_episode_title_studio_show()
                                     : needs_.Strings->video_episode_title()
    )
                        .Add("episodeNumber", number)
                        .Add("title", title)
                        .Render();
    item->AccessibilityTileName =
        Replacer(isStudioShow ? spoken->details_episodes_studio_show() : spoken->details_episodes())
            .Add("episode_number", number)
            .Add("episode_title", title)
            .Add("duration", duration)
            .Add("brief_description", item->Synopsis)
            .Render();
    return item;
}

Ref<VideoItemViewModel> VideoItemFactory::MakeVersion(
    const Ref<KavoVideo>& video, bool isImax, const Ref<TileContext>& context
) const {
    constexpr int ImageWidth = 380;
    const auto& strings = needs_.Strings;
    const auto& pictures = needs_.Presenter->Pictures;
    const auto item = New<VideoItemViewModel>(video, context);
    const QString title = isImax ? strings->details_versions_title_imax_enhanced()
                                 : strings->details_versions_title_ov_widescreen();
    Describe(*item, Replacer(title).Add("title", video->TitleOrSeriesTitle()).Render(), video->RunTime());
    item->Synopsis = isImax ? strings->details_versions_description_imax_enhanced()
                            : strings->details_versions_description_ov_widescreen();
    item->Rating = item->RatingIcon();
    item->IsImaxVersion = isImax;
    item->VersionImage = pictures->Addresses()->GetImageUri(
        FindVersionImage(video->Images, isImax),
        ImageWidth,
        ImageFormat::Jpeg,
        pictures->OriginalsLabel(*video, context->Place)
    );
    return item;
}

Ref<VideoItemViewModel> VideoItemFactory::MakePlaceholder(const Ref<TileContext>& context) {
    return New<VideoItemViewModel>(nullptr, context);
}

// ---- Lists

VideoItems VideoItemFactory::MakeExtras(const List<Ref<KavoVideo>>& videos, const Ref<TileContext>& context)
    const {
    auto items = VideoItems::Empty();
    for (const Ref<KavoVideo>& video : videos)
        items.Add(MakeTitle(video, context));
    return items;
}

VideoItems VideoItemFactory::MakeEpisodes(
    const List<Ref<KavoVideo>>& videos, const Bookmarks& bookmarks, const Ref<TileContext>& context
) const {
    auto items = VideoItems::Empty();
    for (const Ref<KavoVideo>& video : videos)
        items.Add(MakeEpisode(video, bookmarks, context));
    return items;
}

Task<VideoItems> VideoItemFactory::GetExtrasAsync(
    QString familyId, int page, int pageSize, Ref<TileContext> context, CancellationToken cancellation
) const {
    const auto extras =
        co_await needs_.ContentService->GetExtrasByFamilyIdAsync(familyId, page, pageSize, cancellation);
    co_return MakeExtras(Answered(extras)->Videos, context);
}

void VideoItemFactory::ResetExtras(
    VideoItemList& list,
    const QString& familyId,
    const List<Ref<KavoVideo>>& first,
    const Ref<Metadata>& meta,
    const Ref<TileContext>& context
) const {
    const int hits = MemberOf(meta, &Metadata::Hits).value_or(0);
    const int pageSize = MemberOf(meta, &Metadata::PageSize).value_or(0);
    const Ref<const VideoItemFactory> self(this);
    list.Reset(
        MakeExtras(first, context),
        {.GetPage = [self, familyId, context](
                        int page, int size, CancellationToken token
                    ) { return self->GetExtrasAsync(familyId, page, size, context, token); },
         .MakePlaceholder = [context] { return MakePlaceholder(context); },
         .PageSize = pageSize,
         .MaxNumberOfItems = pageSize > 0 && int(first.size()) < hits ? hits : 0,
         .Columns = NumberOfColumns}
    );
}

} // namespace Pryx::Logic
