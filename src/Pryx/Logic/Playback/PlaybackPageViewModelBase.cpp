/*
 * Ties a media session, its navigation and the page's event connections to the life of a playback
 * page. The session is disposed when the page goes, unless HandOverTo has passed it on to the next
 * page. In a group, entering the background takes the device out of the group and the user off the
 * page; outside one, OnEnteredBackground decides what happens.
 */
#include "PlaybackPageViewModelBase.h"

#include "Kest/Sdk/Media/MediaApi.h"
#include "Platform/System/LifeCycle.h"
#include "Pryx/Logic/MediaSession/AppStoreReviewService.h"
#include "Pryx/Logic/Strings/AppStrings.h"

namespace Pryx::Logic {

PlaybackPageServices::PlaybackPageServices(Needs needs) : PlaybackPageNeeds(std::move(needs)) {}

PlaybackPageViewModelBase::PlaybackPageViewModelBase(Ref<PlaybackPageServices> services)
    : ViewModelBase(services->Page),
      services_(std::move(services)) {
    TrackPageLoadOnResume = false; // both pages report it in their own way
}

void PlaybackPageViewModelBase::OnInitialize() {
    Listen(services_->LifeCycle->EnteredBackground, [this](System::SuspendingArgs& background) {
        const Ref<VideoNavigation> video = videoNavigation_;
        // The request to leave needs both ids, so a navigation that lacks either is treated as
        // being outside a group.
        if (!video || !video->GroupId || !video->GroupDeviceId)
            return OnEnteredBackground();
        background.Defer(
            Try(LeaveGroupWithThisDeviceAsync(*video->GroupId, *video->GroupDeviceId),
                "Unable to complete a Tandro Device Leave request when entering background.")
        );
    });
}

// What the page still waits for on its way out must not keep it listening.
Task<> PlaybackPageViewModelBase::UninitializeAsync() {
    connections_.clear();
    co_await ViewModelBase::UninitializeAsync();
}

void PlaybackPageViewModelBase::OnUninitialize() {
    // After a handover the next page uses this session, and disposing it here would end what that
    // page is playing.
    if (!hasHandedOver_)
        MediaSessionService()->Dispose();
}

// A failed activation has ended the session. Only a new page gets another.
Task<> PlaybackPageViewModelBase::OnRetryAsync() {
    NavigationService()->NavigateToPage(*NavigationService()->GetCurrentPage(), Value(Parameter()), true);
    co_return;
}

// The player's way back is not there then.
void PlaybackPageViewModelBase::SetActivationErrorViewModelFor(const Caught& failure) {
    ViewModelBase::SetActivationErrorViewModelFor(failure);
    const auto error = ActivationErrorViewModel();
    // Only an error whose primary button retries gets the cancel button; others stay as the base
    // class made them.
    if (!error || error->PrimaryButtonCommand() != RetryCommand())
        return;
    error->SetSecondaryButtonContent(StringService()->btn_cancel());
    error->SetSecondaryButtonCommand(New<Ui::Command>([this] { NavigateAway(); }));
}

// A device does not play on unseen in a group.
Task<> PlaybackPageViewModelBase::LeaveGroupWithThisDeviceAsync(QUuid groupId, QUuid groupDeviceId) {
    // The room goes first, or navigating away could lead back into it. The request comes last, so
    // the user leaves the page without waiting for it.
    RemoveRoomFromBackStack();
    NavigateAway();
    co_await Group().Api()->DeviceLeaveAsync(groupId, groupDeviceId, {});
}

void PlaybackPageViewModelBase::RemoveRoomFromBackStack() {
    if (NavigationService()->GetPreviousPage() == NavigationPage::TandroRoomPage)
        NavigationService()->RemoveLastEntryFromBackStack(NavigationFrame::MainFrame);
}

void PlaybackPageViewModelBase::TryReviewApp() const {
    // Either sign is enough, since the navigation is absent before activation while the service
    // may already have a group.
    const bool isInGroup =
        (videoNavigation_ && videoNavigation_->GroupId) || Group().Api()->GetCurrentGroup();
    if (!isInGroup && NavigationService()->GetCurrentPage() != NavigationPage::VideoPage)
        Review().TryReviewApp();
}

void PlaybackPageViewModelBase::UseNavigation(Ref<VideoNavigation> navigation) {
    videoNavigation_ = std::move(navigation);
    pageIdentifier_ = videoNavigation_->PageId;
    // Without a usable id the page keeps the view id it has.
    if (const auto id = videoNavigation_->PageViewId; id && !id->isNull())
        SetPageViewId(*id);
}

void PlaybackPageViewModelBase::BeginNewPageView() {
    SetPageViewId(QUuid::createUuid());
    // Stored in the navigation as well, so that a page it is handed to goes on under the same view
    // id. UseNavigation must have run before, as the pointer is not tested.
    videoNavigation_->PageViewId = PageViewId();
}

QString PlaybackPageViewModelBase::DescribeMissingNavigation() const {
    // Keeps only what follows the last "::", so Pryx::Logic::PlaybackPageViewModelBase becomes
    // PlaybackPageViewModelBase. A derived page with its own Q_OBJECT gives its own name.
    const QString name = QString(metaObject()->className()).section("::", -1);
    return QString("Missing or invalid navigation parameter passed to %1.").arg(name);
}

void PlaybackPageViewModelBase::HandOverTo(NavigationPage page) {
    // Navigating may release the last other reference to this page while the method is still
    // running.
    const Ref<PlaybackPageViewModelBase> self(this);
    // Set before navigating, because the page may be torn down during that call and OnUninitialize
    // must then find the flag.
    hasHandedOver_ = true;
    services_->HandOver->ActiveMediaSessionService = MediaSessionService();
    NavigationService()->NavigateToPage(page, videoNavigation_, true);
}

Task<> PlaybackPageViewModelBase::EndSessionAsync(Pryx::Media::MediaClosedReason reason) {
    if (hasHandedOver_)
        co_return;
    // Disposing comes first, so that events from the closing can go out with this dispatch. A
    // later OnUninitialize calls Dispose once more.
    MediaSessionService()->Dispose(reason);
    co_await Try(services_->MediaApi->DispatchEventsAsync(), "Unable to dispatch the events of a playback");
}

} // namespace Pryx::Logic

#include "moc_PlaybackPageViewModelBase.cpp"
