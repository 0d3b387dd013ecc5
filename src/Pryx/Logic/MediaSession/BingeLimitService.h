#pragma once
// BingeLimitService: how long videos have followed one another without anybody looking at other pages. After
// the limit, the next one waits for the user.

#include "Pryx/Config/PlaybackConfiguration.h"
#include "Pryx/Logic/Navigation/NavigationService.h"

namespace Pryx::Logic {

class BingeLimitService : public Object {
public:
    BingeLimitService(
        Ref<Config::UpNextConfiguration> configuration, const Ref<INavigationService>& navigation
    )
        : configuration_(std::move(configuration)) {
        REQUIRE(configuration_, navigation);
        navigation->Navigated.Connect(this, [this](auto& navigated) {
            const bool isPlayer =
                navigated.Page == NavigationPage::VideoPage || navigated.Page == NavigationPage::UpNextPage;
            if (navigated.Frame == NavigationFrame::MainFrame && !isPlayer)
                ResetTimer();
        });
    }

    void StartTimer() { // does nothing while it runs
        if (!started_)
            started_ = Clock::Now();
    }
    void ResetTimer() { started_.reset(); }
    bool IsRunning() const { return started_.has_value(); }
    bool IsWithinBingeLimits() const {
        return !started_ || Clock::Now() - *started_ < configuration_->BingeTimerLimit;
    }

private:
    Ref<Config::UpNextConfiguration> configuration_;
    std::optional<DateTime> started_;
};

} // namespace Pryx::Logic
