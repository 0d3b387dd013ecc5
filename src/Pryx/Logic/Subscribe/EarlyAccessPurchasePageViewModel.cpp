#include "EarlyAccessPurchasePageViewModel.h"

#include "Kest/Sdk/SdkSession.h"
#include "Pryx/Logic/Diagnostics/MediaExceptions.h"
#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/PictureAddress.h"
#include "Pryx/Logic/Strings/Replacer.h"
#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

EarlyAccessPurchasePageViewModel::EarlyAccessPurchasePageViewModel(Needs needs)
    : ViewModelBase(needs.Page),
      needs_(std::move(needs)) {}

void EarlyAccessPurchasePageViewModel::OnInitialize() {
    ViewModelBase::OnInitialize();
    sessionChanges_ = needs_.Session->SessionChanged().Connect([this] { CheckPurchase(); });
}

Task<> EarlyAccessPurchasePageViewModel::ResumeAsync() {
    co_await ViewModelBase::ResumeAsync();
    CheckPurchase(); // the title may have been bought while the machine slept
}

// Each new token changes the session, so "not bought yet" is no failure to tell of.
void EarlyAccessPurchasePageViewModel::CheckPurchase() {
    if (offer_)
        Detach(
            TryActionAsync(LeaveIfBoughtAsync(), On<Media::NotEntitledException>([] {})),
            "Unable to check the purchase"
        );
}

void EarlyAccessPurchasePageViewModel::OnUninitialize() {
    ViewModelBase::OnUninitialize();
    sessionChanges_ = {};
}

Task<> EarlyAccessPurchasePageViewModel::OnActivateAsync(CancellationToken) {
    return LoadPageAsync([this] { return ShowOfferAsync(); });
}

Task<> EarlyAccessPurchasePageViewModel::ShowOfferAsync() {
    offer_ = Parameter().To<EarlyAccessPurchaseNavigation>();
    if (!offer_)
        throw InvalidOperation(
            "Missing or invalid navigation parameter passed to EarlyAccessPurchasePageViewModel."
        );
    const auto& texts = needs_.CustomStrings;
    const QString& id = offer_->EncodedFamilyId;
    SetBackgroundImageUri(offer_->BackgroundImageUri);
    SetTitle(texts->GetEarlyAccessLandingTitle(offer_->Region, id));
    SetCopy(texts->GetEarlyAccessLandingCopy(offer_->Region, id));
    SetEarlyAccessUrl(texts->GetEarlyAccessLandingUrl(id));
    SetComplete(texts->GetEarlyAccessLandingComplete(offer_->Region, id));
    SetEarlyAccessBadgeUri(PictureAddress(
        needs_.Crantle->CrantleEarlyAccessVerticalUrlFormat,
        needs_.Crantle->CrantleBaseUrl,
        texts->GetEarlyAccessLandingBadge(id)
    ));
    SetPageAccessibilityText(Replacer(needs_.AccessibilityStrings->ea_lp_plus())
                                 .Add("x-application/ea_cd_lp_title", Title())
                                 .Add("x-application/ea_cd_lp_copy", Copy())
                                 .Add("x-application/ea_cd_lp_url", EarlyAccessUrl())
                                 .Add("x-application/ea_cd_lp_complete", Complete())
                                 .Render());
    co_return;
}

// Without a browser on this machine, the user can read the address.
void EarlyAccessPurchasePageViewModel::OpenShop() {
    const QString address = EarlyAccessUrl();
    needs_.Launcher->Open(QUrl(address.contains("://") ? address : "https://" + address));
}

Task<> EarlyAccessPurchasePageViewModel::LeaveIfBoughtAsync() {
    co_await needs_.Entitlements->VerifyMediaRightsAsync(offer_->MediaId, PageToken());
    if (std::exchange(isBought_, true))
        co_return;
    needs_.Notifications->OpenNotification(
        NotificationType::PurchaseSuccess,
        needs_.CustomStrings->GetEarlyAccessPurchaseSuccessfulFlash(offer_->Region, offer_->EncodedFamilyId)
    );
    NavigateAway();
}

QString EarlyAccessPurchasePageViewModel::PageLoadEventName() const {
    return OffDevicePurchasePageUrns::PageActivatedUrn;
}

QString EarlyAccessPurchasePageViewModel::ContainerViewEventName() const {
    return OffDevicePurchasePageUrns::ContainerViewedUrn;
}

void EarlyAccessPurchasePageViewModel::TrackPageLoad(
    DateTime startTime, TimeSpan loadTime, Values variables
) {
    ViewModelBase::TrackPageLoad(startTime, loadTime, std::move(variables));
    ReportSeen(container_);
}

} // namespace Pryx::Logic

#include "moc_EarlyAccessPurchasePageViewModel.cpp"
