#include "PromotionScenarios.h"

namespace Pryx::Logic {

namespace {
Ref<PromotionalLabel> PromoLabel(
    const char* type, const char* subType, int sunriseDay = -7, int sunsetDay = 7
) {
    const auto label = New<PromotionalLabel>();
    label->Type = type;
    label->SubType = subType;
    label->Sunrise = Clock::Now() + sunriseDay * 24h;
    label->Sunset = Clock::Now() + sunsetDay * 24h;
    return label;
}

Ref<PromotionalLabel> EpisodeLabel(const char* type, const char* subType) {
    const auto label = PromoLabel(type, subType);
    label->SeasonNumber = 3;
    label->EpisodeSequenceNumber = 5;
    return label;
}
} // namespace

List<Ref<PromotionalLabel>> GetDetailPromotionalLabelsFromTestScenarioId(int id) {
    switch (id) {
    case 1: return {PromoLabel("ComingSoon", "movie")};
    case 2: return {EpisodeLabel("NewlyAdded", "series")};
    case 3: return {PromoLabel("ComingSoon", "series")};
    case 4: return {EpisodeLabel("ComingSoon", "season")};
    case 5: return {EpisodeLabel("ComingSoon", "episode")};
    case 6: return {PromoLabel("ComingSoon", "movie", -7, 14), PromoLabel("ComingSoonEarlyAccess", "movie")};
    case 7: return {PromoLabel("ComingSoon", "movie", -14, 7), PromoLabel("AvailableEarlyAccess", "movie")};
    default: return {};
    }
}

} // namespace Pryx::Logic
