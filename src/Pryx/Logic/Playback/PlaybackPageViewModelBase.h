#pragma once
// PlaybackPageViewModelBase: what the video page and the up-next page share. Both own a media session, which
// either may hand to the other, and the one VideoNavigation that goes with it.

#include "Pryx/Logic/CoViewing/GroupFollower.h"
#include "Pryx/Logic/MediaSession/IMediaSessionService.h"
#include "Pryx/Logic/Shell/ViewModelBase.h"

namespace System {
class ILifeCycle;
}

namespace Kest::Sdk::Media {
class IMediaApi;
}

namespace Pryx::Logic {

class IAppStoreReviewService;
class PlaybackDisplay;

struct PlaybackPageNeeds {
    Ref<PageServices> Page;
    Ref<IMediaSessionService> MediaSession;
    Ref<MediaSessionHandOver> HandOver;
    Ref<GroupFollower> Group;
    Ref<PlaybackDisplay> Display;
    Ref<PlaybackSound> Sound;
    Ref<Kest::Sdk::Media::IMediaApi> MediaApi;
    Ref<IAppStoreReviewService> Review;
    Ref<System::ILifeCycle> LifeCycle;
};

// Each page has its own.
struct PlaybackPageServices : Object, PlaybackPageNeeds {
    using Needs = PlaybackPageNeeds;
    explicit PlaybackPageServices(Needs needs);
};

class PlaybackPageViewModelBase : public Pryx::Logic::ViewModelBase {
    Q_OBJECT
    QML_ANONYMOUS

public:
    explicit PlaybackPageViewModelBase(Ref<PlaybackPageServices> services);

    const Ref<IMediaSessionService>& MediaSessionService() const { return services_->MediaSession; }
    Pryx::Media::IMediaController& Controller() const { return *MediaSessionService()->MediaController(); }
    bool HasLoadedMedia() const { return Controller().MediaMode() == Pryx::Media::MediaMode::Loaded; }

    QString PageId() const override { return pageIdentifier_; }
    QString PageKey() const override { return pageIdentifier_; }
    Task<> UninitializeAsync() override;

protected:
    void OnInitialize() override;
    void OnUninitialize() override;
    Task<> OnRetryAsync() override;
    void SetActivationErrorViewModelFor(const Caught& failure) override;
    virtual void OnEnteredBackground() { MediaSessionService()->TryEnterBackground(); } // outside a group

    // Until the page is left: the session may live longer.
    template <class Args, class Handler>
    void Listen(Event<Args>& event, Handler handler) {
        connections_.push_back(event.Connect(std::move(handler)));
    }

    System::ILifeCycle& LifeCycle() const { return *services_->LifeCycle; }
    GroupFollower& Group() const { return *services_->Group; }
    PlaybackDisplay& Display() const { return *services_->Display; }
    PlaybackSound& Sound() const { return *services_->Sound; }
    IAppStoreReviewService& Review() const { return *services_->Review; }
    void TryReviewApp() const; // never over the next film, nor while a group waits for the user

    void UseNavigation(Ref<VideoNavigation> navigation); // the page goes by the ids in it
    void BeginNewPageView();
    QString DescribeMissingNavigation() const;
    void RemoveRoomFromBackStack();

    // Opens the page in place of this one, which goes on with what is playing.
    void HandOverTo(NavigationPage page);
    Task<> EndSessionAsync(Pryx::Media::MediaClosedReason reason); // unless it has been handed over

    // Absent until the page is activated. The page that opens the video page says what to play, how and in
    // which group; the video page adds titles, ratings and what follows, which the up-next page shows.
    Ref<VideoNavigation> videoNavigation_;
    QString pageIdentifier_;

private:
    Task<> LeaveGroupWithThisDeviceAsync(QUuid groupId, QUuid groupDeviceId);

    const Ref<PlaybackPageServices> services_;
    std::vector<Connection> connections_;
    bool hasHandedOver_ = false;
};

} // namespace Pryx::Logic
