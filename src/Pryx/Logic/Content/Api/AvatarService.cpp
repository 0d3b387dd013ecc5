#include "AvatarService.h"

namespace Pryx::Logic {

AvatarService::AvatarService(
    Ref<IContentService> contentService, Ref<Config::ContentConfiguration> contentConfiguration
)
    : contentService_(std::move(contentService)),
      content_(std::move(contentConfiguration)) {
    REQUIRE(contentService_, content_);
}

Task<Ref<CollectionBySlug>> AvatarService::GetAvatarCollectionAsync(
    bool hydrate, CancellationToken cancellation
) {
    const Ref<Config::CollectionPageConfiguration> page = content_->AvatarCollection;
    const auto avatars =
        co_await contentService_->GetCollectionBySlugAsync(page->Slug, page->ContentClass, {}, cancellation);
    if (hydrate && avatars)
        co_await HydrateAsync(avatars->Containers, cancellation);
    co_return avatars;
}

Task<List<Ref<Avatar>>> AvatarService::GetDefaultAvatarsAsync(CancellationToken cancellation) {
    const auto avatars = co_await GetAvatarCollectionAsync(false, cancellation);
    if (!avatars)
        co_return List<Ref<Avatar>>();
    auto defaults = List<Ref<LayoutContainer>>::Empty();
    for (const auto& row : avatars->Containers)
        if (IsDefault(row))
            defaults.Add(row);
    avatars->Containers = defaults;
    co_await HydrateAsync(defaults, cancellation);
    co_return GetDefaultAvatars(avatars);
}

bool AvatarService::IsDefault(const Ref<LayoutContainer>& row) const {
    return row->Style == content_->DefaultAvatarContainerStyle;
}

List<Ref<Avatar>> AvatarService::GetDefaultAvatars(const Ref<CollectionBySlug>& avatarCollection) const {
    if (!avatarCollection || !avatarCollection->Containers)
        return {};
    auto avatars = List<Ref<Avatar>>::Empty();
    for (const auto& row : avatarCollection->Containers)
        if (IsDefault(row))
            for (const auto& asset : MemberOf(row->Set, &LayoutSet::Items))
                if (auto avatar = asset.As<Avatar>())
                    avatars.Add(std::move(avatar));
    return avatars;
}

// A row that fails is missing; only when none arrives, that is a failure. Beside others, the default row does
// not count: it is not shown.
Task<> AvatarService::HydrateAsync(List<Ref<LayoutContainer>> rows, CancellationToken cancellation) {
    const bool areDefaults = std::ranges::all_of(rows, [this](const auto& row) { return IsDefault(row); });
    std::vector<std::pair<Task<>, bool>> loads;
    bool hasAny = false;
    for (const auto& row : rows) {
        const bool counts = areDefaults || !IsDefault(row);
        if (row->Set && row->Set->IsReferenceSet())
            loads.emplace_back(HydrateSetAsync(row->Set, cancellation), counts);
        else
            hasAny = hasAny || counts;
    }
    Caught first;
    for (const auto& [load, counts] : loads) {
        const Caught failure = (co_await Settle(load)).Failure;
        if (failure && !Swallow(failure, "Unable to load a row of avatars"))
            failure.Throw();
        hasAny = hasAny || (counts && !failure);
        first = first ? first : failure;
    }
    if (!hasAny && first)
        first.Throw();
}

Task<> AvatarService::HydrateSetAsync(Ref<LayoutSet> set, CancellationToken cancellation) {
    constexpr int MaxPages = 10;
    KavoAssets all;
    all.Clear();
    for (int page = 1; page <= MaxPages; ++page) {
        const auto part = co_await contentService_->GetSetBySetIdAsync(
            set->RefId, set->RefType, page, content_->SetBySetIdDefaultPageSize, cancellation
        );
        const KavoAssets items = MemberOf(part, &LayoutSet::Items);
        for (const auto& item : items)
            all.Add(item);
        const auto pageSize = MemberOf(part, &LayoutSet::Meta, &Metadata::PageSize);
        const bool isWhole = part && part->Hits().value_or(0) < pageSize.value_or(INT_MAX);
        if (items.empty() || isWhole)
            break;
    }
    set->Items = all;
}

} // namespace Pryx::Logic
