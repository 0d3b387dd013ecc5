#include "SuccessPageViewModelBase.h"

namespace Pryx::Logic {

SuccessPageViewModelBase::SuccessPageViewModelBase(const Ref<SignInServices>& services, Reports reports)
    : SignInViewModelBase(services),
      reports_(std::move(reports)),
      callToActionContainer_(MakeContainer(reports_.Container, {TileElementType::StartQuillonPlusButton})) {}

Task<> SuccessPageViewModelBase::OnActivateAsync(CancellationToken cancellation) {
    return LoadPageAsync([=, this] { return LoadAsync(cancellation); }, {reports_.Error});
}

void SuccessPageViewModelBase::TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables) {
    SignInViewModelBase::TrackPageLoad(startTime, loadTime, std::move(variables));
    ReportSeen(callToActionContainer_);
}

void SuccessPageViewModelBase::StartWatching() {
    TrackClick(reports_.Click, callToActionContainer_, TileElementType::StartQuillonPlusButton);
    Close();
}

} // namespace Pryx::Logic

#include "moc_SuccessPageViewModelBase.cpp"
