#pragma once
// AvatarService: the pictures among which a profile may choose. They are published like any other page.

#include "ContentService.h"

namespace Pryx::Logic {

class IAvatarService {
public:
    virtual ~IAvatarService() = default;

    // Hydrated: with the avatars of rows that only refer to a set.
    virtual Task<Ref<CollectionBySlug>> GetAvatarCollectionAsync(
        bool hydrate, CancellationToken cancellation
    ) = 0;

    // Those that a new profile may get by itself.
    virtual Task<List<Ref<Avatar>>> GetDefaultAvatarsAsync(CancellationToken cancellation) = 0;
    virtual List<Ref<Avatar>> GetDefaultAvatars(const Ref<CollectionBySlug>& avatarCollection) const = 0;
};

class AvatarService : public Object, public IAvatarService {
public:
    AvatarService(
        Ref<IContentService> contentService, Ref<Config::ContentConfiguration> contentConfiguration
    );

    Task<Ref<CollectionBySlug>> GetAvatarCollectionAsync(bool hydrate, CancellationToken cancellation)
        override;
    Task<List<Ref<Avatar>>> GetDefaultAvatarsAsync(CancellationToken cancellation) override;
    List<Ref<Avatar>> GetDefaultAvatars(const Ref<CollectionBySlug>& avatarCollection) const override;

private:
    bool IsDefault(const Ref<LayoutContainer>& row) const;
    Task<> HydrateAsync(List<Ref<LayoutContainer>> rows, CancellationToken cancellation);
    Task<> HydrateSetAsync(Ref<LayoutSet> set, CancellationToken cancellation);

    Ref<IContentService> contentService_;
    Ref<Config::ContentConfiguration> content_;
};

} // namespace Pryx::Logic
