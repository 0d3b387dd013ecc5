#include "OffDeviceSuccessPageViewModel.h"

#include "Pryx/Logic/Strings/OffDeviceStrings.h"
#include "Pryx/Logic/Strings/PictureAddress.h"
#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

OffDeviceSuccessPageViewModel::OffDeviceSuccessPageViewModel(
    const Ref<SignInServices>& services,
    Ref<Config::CrantleConfiguration> crantle,
    Ref<IOffDeviceStringService> strings
)
    : SuccessPageViewModelBase(
          services,
          {.Container = TileContainerType::LicensePlateSuccessCallToAction,
           .PageLoad = OffDeviceSuccessPageUrns::PageActivatedUrn,
           .ContainerView = OffDeviceSuccessPageUrns::ContainerViewedUrn,
           .Click = OffDeviceSuccessPageUrns::StartWatchingClickedUrn,
           .Error = OffDeviceSuccessPageUrns::UnexpectedErrorUrn}
      ),
      crantle_(std::move(crantle)),
      strings_(std::move(strings)) {}

Task<> OffDeviceSuccessPageViewModel::LoadAsync(CancellationToken) {
    SetSuccessImageUrl(PictureAddress(
        crantle_->CrantleOffDeviceSuccessIconUrlFormat,
        crantle_->CrantleBaseUrl,
        strings_->image_cd_checkmark()
    ));
    co_return;
}

} // namespace Pryx::Logic

#include "moc_OffDeviceSuccessPageViewModel.cpp"
