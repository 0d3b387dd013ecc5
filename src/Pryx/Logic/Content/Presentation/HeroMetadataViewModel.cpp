#include "HeroMetadataViewModel.h"

namespace Pryx::Logic {

namespace {
bool IsShownAsSports(const KavoAsset& asset) {
    const auto* media = dynamic_cast<const KavoMedia*>(&asset);
    if (!media)
        return false;
    const bool isStudioShow =
        dynamic_cast<const Airing*>(media) && media->SeriesType == SeriesType::StudioShow;
    return media->ProgramType == ProgramType::Sports || isStudioShow;
}
} // namespace

HeroMetadataViewModel::HeroMetadataViewModel(const Ref<ContentAsset>& asset) {
    REQUIRE(asset);
    if (asset->IsPlaceholder())
        return;
    const KavoAsset& title = *asset->Asset();
    const AssetTexts& texts = *asset->Context()->Presenter->Texts;
    constexpr int ImageHeight = 32;

    IsSportsAsset = IsShownAsSports(title);
    MetadataText = texts.HeroMetadata(title);
    YearAndRunningTime = texts.YearAndRunningTime(title);
    if (IsSportsAsset) {
        Title = asset->Title();
        AiringBadgeText = texts.GetVideoBadgeText(title);
        AiringBadgeVideoState = AssetTexts::GetVideoBadgeState(title);
        ChannelImageSource = texts.GetChannelLogoUri(title, ImageHeight);
        ChannelImageAccessibilityText = texts.GetChannelName(title);
        return;
    }
    CtaText = texts.HeroCta(title);
    if (const auto rating = texts.GetRating(title, ImageHeight)) {
        RatingImageSource = rating->ImageUri();
        RatingImageAccessibilityText = rating->AccessibilityText();
    }
}

} // namespace Pryx::Logic

#include "moc_HeroMetadataViewModel.cpp"
