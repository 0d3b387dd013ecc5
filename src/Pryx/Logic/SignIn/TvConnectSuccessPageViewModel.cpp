#include "TvConnectSuccessPageViewModel.h"

#include "Pryx/Logic/Strings/DrevikStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"
#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

TvConnectSuccessPageViewModel::TvConnectSuccessPageViewModel(
    const Ref<SignInServices>& services, Ref<IDrevikStringService> strings, Ref<IProfileService> profiles
)
    : SuccessPageViewModelBase(
          services,
          {.Container = TileContainerType::OnboardingCta,
           .PageLoad = LumraOnboardingSuccessPageUrns::PageActivatedUrn,
           .ContainerView = LumraOnboardingSuccessPageUrns::ContainerViewedUrn,
           .Click = LumraOnboardingSuccessPageUrns::StartStreamingClickedUrn}
      ),
      strings_(std::move(strings)),
      profiles_(std::move(profiles)) {}

Task<> TvConnectSuccessPageViewModel::LoadAsync(CancellationToken cancellation) {
    const auto profile = co_await profiles_->GetActiveProfileAsync(cancellation);
    const auto rating = profile ? profile->MaturityRating : nullptr;
    SetHasLumraAccess(rating && rating->IsMaxContentMaturityRating);
    if (HasLumraAccess())
        SetSuccessLumraCopy(Replacer(strings_->cd_success_lumra_copy())
                                .Add("highest_rating_value_text", rating->MaxRatingSystemValue)
                                .Render());
}

} // namespace Pryx::Logic

#include "moc_TvConnectSuccessPageViewModel.cpp"
