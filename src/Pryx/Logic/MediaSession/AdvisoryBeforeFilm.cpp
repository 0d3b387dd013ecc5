#include "AdvisoryBeforeFilm.h"

#include "NegativeStereotypeInterstitialPageResult.h"
#include "Pryx/Logic/Navigation/ModalService.h"

namespace Pryx::Logic {

bool AdvisoryBeforeFilm::IsFor(const PlaybackRequest& request) const {
    return request.Media.As<KavoVideo>() &&
        request.Media->HasLabel(needs_.Content->NegativeStereotypeAdvisoryKey);
}

bool AdvisoryBeforeFilm::IsDue(const PlaybackRequest& request, TimeSpan start) const {
    const Config::MediaPlaybackConfiguration& configuration = *needs_.Playback;
    const TimeSpan latest =
        request.IsTandroSession() ? configuration.NegativeStereotypeInterstitialTandroThreshold : 0s;
    return configuration.IsNegativeStereotypeInterstitialEnabled && IsFor(request) && start <= latest;
}

Task<bool> AdvisoryBeforeFilm::ShowAsync(CancellationToken cancellation) {
    using Result = NegativeStereotypeInterstitialPageResult;
    co_await needs_.Modals->WaitForAllViewsToCloseAsync(cancellation);
    const auto advisory = co_await needs_.Modals->OpenAsync<IModalResult<Result>>(
        ModalView::NegativeStereotypeInterstitialPage, {}, cancellation
    );
    ThrowIfCancelled(cancellation);
    const bool isCompleted = advisory && advisory->Result() == Result::Completed;
    if (!isCompleted)
        needs_.Navigation->NavigateBack();
    co_return isCompleted;
}

} // namespace Pryx::Logic
