#pragma once
// IAppStoreReviewService: asks those who have watched a few videos whether they enjoy the application, and
// leads them to the store or to the help. It asks rarely, never a child, and not after a review.

#include "Pryx/Config/ApplicationSettings.h"
#include "Pryx/Config/FeatureConfiguration.h"

namespace System {
class ILauncher;
}

namespace Pryx::Logic {

class IAppStringService;
class IDialogService;
class IProfileService;
class LocalStorageService;

class IAppStoreReviewService {
public:
    virtual ~IAppStoreReviewService() = default;

    virtual void TryReviewApp() = 0; // when the user leaves a video; asks if it is time, and never fails

    // A video counts when it was watched to its end, or left after VideoCompletionThresholdPercent of it.
    virtual void OnVideoCompleted() = 0;
    virtual void OnVideoLeft(TimeSpan position, TimeSpan duration) = 0;
};

class AppStoreReviewService : public Object, public IAppStoreReviewService {
public:
    struct Needs {
        Ref<LocalStorageService> Storage;
        Ref<Config::AppStoreReviewConfiguration> Configuration;
        Ref<IProfileService> Profiles;
        Ref<IAppStringService> Strings;
        Ref<IDialogService> Dialogs;
        Ref<System::ILauncher> Launcher;
        Ref<Config::ApplicationSettings> ApplicationSettings;
    };

    explicit AppStoreReviewService(Needs needs) : needs_(std::move(needs)) {}

    void TryReviewApp() override;
    void OnVideoCompleted() override;
    void OnVideoLeft(TimeSpan position, TimeSpan duration) override;

private:
    bool IsCounting() const;
    bool WatchedEnoughVideoToCountForReviewRequests(TimeSpan position, TimeSpan duration) const;
    bool HasRequestsLeft() const;
    bool IsDue() const;
    Task<> AskForReviewAsync();
    Task<bool> AskAsync(QString question, QString yes, QString no = {});
    void ScheduleNextRequest();

    const Needs needs_;
    bool isAsking_ = false;
};

} // namespace Pryx::Logic
