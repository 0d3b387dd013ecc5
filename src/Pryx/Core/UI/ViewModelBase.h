#pragma once
// ViewModelBase: the life cycle of all view models of the application. To that of Ui::PageViewModel, which
// see, it adds: a refresh from time to time, a new parameter for a page that is shown already, and what
// happens when the application is suspended.
//     explicit HomePageViewModel(Ref<IContentService> content) { SetRefreshInterval(5min); }
//     Task<> OnRefreshAsync() override { Rows()->Reset(co_await content_->GetHomeAsync(PageToken())); }

#include "Platform/Ui/PageViewModel.h"

namespace Pryx::Core::UI {

class ViewModelBase : public Ui::PageViewModel {
    Q_OBJECT
    QML_ANONYMOUS
    PROPERTY(bool, IsRefreshEnabled, isRefreshEnabled, true)
    PROPERTY(bool, IsCancelAllowed, isCancelAllowed, false) // beside the retry
    COMMAND(RefreshCommand, refreshCommand, &ViewModelBase::RefreshAsync)
    COMMAND(CancelCommand, cancelCommand, &ViewModelBase::OnCancelAsync)

public:
    explicit ViewModelBase(bool deactivateOnSuspend = true);

    Task<> InitializeAsync(Value parameter = {}, Value state = Ui::PageState()) override;
    Task<> UninitializeAsync() override;
    Task<> UpdateAsync(Value parameter); // the page is shown already and opened again
    Task<> SuspendAsync() override;
    Task<> ResumeAsync() override;

protected:
    virtual Task<> OnUpdateAsync();
    virtual Task<> OnSuspendAsync();
    virtual Task<> OnResumeAsync();
    virtual Task<> OnRefreshAsync();
    virtual Task<> OnCancelAsync();

    // After each step that has succeeded: "initialized", "activated", "deactivated", "updated", "suspended",
    // "resumed", "refreshed", "uninitialized".
    virtual void OnStepCompleted(const char* /*step*/) {}

    // A view inside the page with a view model of its own: it shares the page's life cycle, parameter and
    // state.
    void RegisterView(const Ref<ViewModelBase>& view) { views_.push_back(view); }
    void UnregisterView(const Ref<ViewModelBase>& view) { std::erase(views_, view); }

    // From the end of one refresh to the next; none: only when asked.
    void SetRefreshInterval(std::optional<TimeSpan> interval) { refreshInterval_ = interval; }
    virtual std::optional<TimeSpan> CalculateRefreshInterval() { return refreshInterval_; }

    void HandleActivationException(const Caught& failure) override;
    void OnPropertyChanged(const QString& name) override;

private:
    Task<> ForEachView(const std::function<Task<>(ViewModelBase& view)>& step) const;
    Task<> RefreshAsync();
    void StartRefreshTimer();
    void FollowActivation();

    std::vector<Ref<ViewModelBase>> views_;
    const bool deactivateOnSuspend_;
    bool isInitialized_ = false;
    bool isActivated_ = false;
    std::optional<TimeSpan> refreshInterval_;
    Timer refreshTimer_;
    Connection returning_;
};

} // namespace Pryx::Core::UI
