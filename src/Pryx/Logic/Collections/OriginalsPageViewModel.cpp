#include "OriginalsPageViewModel.h"

#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

OriginalsPageViewModel::OriginalsPageViewModel(Ref<CollectionServices> services)
    : CollectionViewModelBase(std::move(services)) {
    TrackPageLoadOnResume = false;
}

QString OriginalsPageViewModel::PageLoadEventName() const {
    return OriginalsPageUrns::PageActivatedUrn;
}

QString OriginalsPageViewModel::ContainerViewEventName() const {
    return OriginalsPageUrns::ContainerViewedUrn;
}

CollectionViewModelBase::PageTraits OriginalsPageViewModel::Traits() const {
    return {
        "Originals_Containers",
        Configuration()->NavigationRestoreCache->OriginalsCacheTtl,
        OriginalsPageUrns::AssetClickedUrn,
    };
}

Task<> OriginalsPageViewModel::LoadAsync(CancellationToken cancellation) {
    const Ref<Config::CollectionPageConfiguration> originals = Configuration()->OriginalsCollection;
    const Ref<CollectionBySlug> collection = co_await LoadCollectionForSlugAndContentClassAsync(
        {originals->Slug, originals->ContentClass}, Traits().CacheKey, KeptRows::AreRefreshed, cancellation
    );
    constexpr int LogoWidth = 358;
    const auto logo = collection->Images.Find(ImageSearch{{"logo"}, 2.0, AspectRatios::SixteenByNine});
    SetLogoImageUri(Services()->ImageAddresses->GetImageUri(logo, LogoWidth, ImageFormat::Png));
}

Task<> OriginalsPageViewModel::OnResumeAsync() {
    co_await CollectionViewModelBase::OnResumeAsync();
    if (Configuration()->IsRefreshOnResumeEnabled)
        co_await ActivateAsync();
}

void OriginalsPageViewModel::UpdateContentProperties() {
    CollectionViewModelBase::UpdateContentProperties();
    SetBeginsWithHero(Assets()->Count() > 0 && (*Assets())[0]->IsHero());
}

} // namespace Pryx::Logic

#include "moc_OriginalsPageViewModel.cpp"
