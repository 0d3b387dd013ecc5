#pragma once
// VideoPageViewModel: finds the title that the page was opened for, and has a media session play it.

#include "Controls/CustomPlayerTransportControls.h"
#include "Platform/System/LifeCycle.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Content/Api/ContentService.h"
#include "Pryx/Logic/MediaSession/AgeVerificationService.h"
#include "Pryx/Logic/MediaSession/BingeLimitService.h"
#include "Pryx/Logic/MediaSession/IMediaSessionService.h"
#include "Pryx/Logic/MediaSession/ProfileTrackPreferences.h"
#include "Pryx/Logic/Shell/ViewModelBase.h"
#include "Pryx/Logic/Strings/LocalizationService.h"

namespace Pryx::Logic {

class VideoPageViewModel : public Pryx::Logic::ViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    OBJECT(Pryx::Logic::CustomPlayerTransportControls, Controls, controls)
    PROPERTY(double, ActiveAspectRatio, activeAspectRatio, 0)

public:
    struct Needs {
        Ref<PageServices> Page;
        Ref<IContentService> Content;
        Ref<IMediaSessionService> Session;
        Ref<Streaming::IPlayer> Player;
        Ref<IProfileService> Profiles;
        Ref<ProfileTrackPreferences> TrackPreferences;
        Ref<ILocalizationService> Localization;
        Ref<IAgeVerificationService> AgeVerification;
        Ref<BingeLimitService> BingeLimit;
        Ref<System::ILifeCycle> LifeCycle;
    };

    explicit VideoPageViewModel(Needs needs);

    IMediaSessionService& Session() const { return *needs_.Session; }
    Pryx::Media::IMediaController& Controller() const { return *Session().MediaController(); }
    void OnSaveState(Ui::PageState& state) override;

protected:
    void OnInitialize() override;
    void OnUninitialize() override;
    Task<> OnActivateAsync(CancellationToken cancellation) override;
    Task<> OnSuspendAsync() override;
    Task<> OnResumeAsync() override;

private:
    Task<> PlayAsync(CancellationToken cancellation);
    Task<> LoadAsync(PlaybackRequest request, CancellationToken cancellation);
    Task<> VerifyAgeAsync(PlaybackRequest request, Caught refusal, CancellationToken cancellation);
    Task<Ref<KavoMedia>> FindMediaAsync(CancellationToken cancellation);
    void ApplyMediaPreferences(const KavoMedia& media);

    Needs needs_;
    Ref<VideoNavigation> wanted_;
};

} // namespace Pryx::Logic
