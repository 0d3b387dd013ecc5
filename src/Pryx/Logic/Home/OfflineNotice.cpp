#include "OfflineNotice.h"

namespace Pryx::Logic {

OfflineNotice::OfflineNotice(Needs needs) : needs_(std::move(needs)) {
    needs_.Connectivity->Changed.Connect(this, [this] { CheckNetworkStatus(); });
}

void OfflineNotice::CheckNetworkStatus() {
    constexpr TimeSpan Patience = 5s; // most interruptions are shorter
    if (!needs_.Connectivity->IsOnline()) {
        if (!delay_ && !shown_)
            delay_ = Timer(Patience, [this] { TellAboutNetwork(); });
        return;
    }
    delay_.reset();
    if (shown_)
        needs_.Notifications->CloseNotification(std::exchange(shown_, nullptr));
}

// During the start there is no page yet: the start tells of its own failure.
void OfflineNotice::TellAboutNetwork() {
    delay_.reset();
    const auto page = needs_.Navigation->GetCurrentPage();
    if (page && page != NavigationPage::VideoPage)
        shown_ = needs_.Notifications->OpenNotification(NotificationType::Offline);
}

} // namespace Pryx::Logic
