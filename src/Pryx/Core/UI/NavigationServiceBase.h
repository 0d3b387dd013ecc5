#pragma once
// NavigationServiceBase: navigates frames and pages by the names that the application gives them, its
// enumerations TFrame and TPage. The application's own service says which frame and which page each one is.

#include "Platform/Ui/Frame.h"

#include <map>

namespace Pryx::Core::UI {

template <class TFrame, class TPage>
struct NavigatedEventArgs {
    TFrame Frame;
    TPage Page;
    Value Parameter;
    Ui::NavigationMode Mode;
};

template <class TFrame, class TPage>
struct NavigatingEventArgs : NavigatedEventArgs<TFrame, TPage> {
    bool Cancel = false;
};

template <class TFrame>
struct BackStackChangedEventArgs {
    TFrame Frame;
    Ui::PageStackEntry Entry; // the one added or removed
};

template <class TFrame, class TPage>
class INavigationService {
public:
    virtual ~INavigationService() = default;

    Event<NavigatingEventArgs<TFrame, TPage>> Navigating; // of navigations that this service started
    Event<NavigatedEventArgs<TFrame, TPage>> Navigated;
    Event<BackStackChangedEventArgs<TFrame>> BackStackChanged;

    TFrame CurrentFrame{}; // for callers to keep

    virtual std::optional<TPage> GetPreviousPage(TFrame frame) = 0;
    virtual std::optional<TPage> GetCurrentPage(TFrame frame) = 0;
    virtual Ui::Page* GetCurrentPageInstance(TFrame frame) = 0; // null without one

    virtual bool CanNavigate(TFrame frame) = 0;
    virtual bool CanNavigate(TFrame frame, TPage page) = 0; // false also when the page is shown already
    virtual bool CanNavigateBack(TFrame frame) = 0;
    virtual bool CanNavigateForward(TFrame frame) = 0;

    // These fail with ArgumentFailure when the frame or the page does not exist.
    virtual void Navigate(
        TFrame frame, TPage page, const Value& parameter = {}, bool removeFromBackStack = false
    ) = 0;
    virtual void NavigateBack(TFrame frame) = 0;
    virtual void NavigateForward(TFrame frame) = 0;
    virtual int GetBackStackDepth(TFrame frame) = 0;
    virtual void AddEntryToBackStack(TFrame frame, TPage page, const Value& parameter = {}) = 0;
    virtual void RemoveLastEntryFromBackStack(TFrame frame) = 0;
};

// Interface is INavigationService<TFrame, TPage> or one that the application has derived from it.
template <class TFrame, class TPage, class Interface = INavigationService<TFrame, TPage>>
class NavigationServiceBase : public Object, public Interface {
public:
    std::optional<TPage> GetPreviousPage(TFrame frame) override {
        const Ui::Frame* control = GetFrameControl(frame);
        return control && !control->BackStack.empty() ? ResolvePage(control->BackStack.back().Page)
                                                      : std::nullopt;
    }

    std::optional<TPage> GetCurrentPage(TFrame frame) override {
        const Ui::PageStackEntry* current = CurrentEntry(frame);
        return current ? ResolvePage(current->Page) : std::nullopt;
    }

    Ui::Page* GetCurrentPageInstance(TFrame frame) override {
        const Ui::Frame* control = GetFrameControl(frame);
        return control ? control->Content() : nullptr;
    }

    bool CanNavigate(TFrame frame) override { return GetFrameControl(frame); }

    bool CanNavigate(TFrame frame, TPage page) override {
        const Ui::PageStackEntry* current = CurrentEntry(frame);
        const QString type = GetPageType(page);
        return GetFrameControl(frame) && !type.isNull() && (!current || current->Page != type);
    }

    bool CanNavigateBack(TFrame frame) override {
        const Ui::Frame* control = GetFrameControl(frame);
        return control && !control->BackStack.empty();
    }

    bool CanNavigateForward(TFrame frame) override {
        const Ui::Frame* control = GetFrameControl(frame);
        return control && !control->ForwardStack.empty();
    }

    void Navigate(TFrame frame, TPage page, const Value& parameter, bool removeFromBackStack) override {
        Ui::Frame& control = RequireFrame(frame);
        const Ui::PageStackEntry entry = MakeEntry(page, parameter);
        const bool leavesAPage = control.Current();
        const bool hasNavigated = Watch(frame, [&] { return control.Navigate(entry); });
        if (hasNavigated && removeFromBackStack && leavesAPage)
            RemoveLastEntryFromBackStack(frame);
    }

    void NavigateBack(TFrame frame) override {
        Watch(frame, [&control = RequireFrame(frame)] { return control.GoBack(); });
    }

    void NavigateForward(TFrame frame) override {
        Watch(frame, [&control = RequireFrame(frame)] { return control.GoForward(); });
    }

    int GetBackStackDepth(TFrame frame) override { return int(RequireFrame(frame).BackStack.size()); }

    void AddEntryToBackStack(TFrame frame, TPage page, const Value& parameter) override {
        const Ui::PageStackEntry entry = MakeEntry(page, parameter);
        RequireFrame(frame).BackStack.push_back(entry);
        this->BackStackChanged.Raise({frame, entry});
    }

    void RemoveLastEntryFromBackStack(TFrame frame) override {
        const int depth = GetBackStackDepth(frame);
        if (depth > 0)
            RemoveEntryFromBackStack(frame, depth - 1);
    }

protected:
    virtual Ui::Frame* GetFrameControl(TFrame frame) = 0; // null when there is none now
    virtual QString GetPageType(TPage page) = 0;          // HomePage::QmlName; null for none
    virtual std::optional<TPage> ResolvePage(const QString& pageType) = 0;

    void RemoveEntryFromBackStack(TFrame frame, int index) { // 0 is the oldest
        std::vector<Ui::PageStackEntry>& entries = RequireFrame(frame).BackStack;
        const Ui::PageStackEntry removed = entries.at(index);
        entries.erase(entries.begin() + index);
        this->BackStackChanged.Raise({frame, removed});
    }

    Ui::Frame& RequireFrame(TFrame frame) {
        if (Ui::Frame* control = GetFrameControl(frame))
            return *control;
        throw ArgumentFailure("frame", "Frame control not found.");
    }

private:
    const Ui::PageStackEntry* CurrentEntry(TFrame frame) {
        Ui::Frame* control = GetFrameControl(frame);
        if (control)
            FollowClosing(frame, *control);
        return control ? control->Current() : nullptr;
    }

    // A page that leaves by itself is a navigation like any other.
    void FollowClosing(TFrame frame, Ui::Frame& control) {
        auto& [followed, connection] = closings_[frame];
        if (std::exchange(followed, &control) == &control)
            return;
        connection = control.CloseRequested.Connect([this, frame](Ui::NavigationRequest& request) {
            request.IsHandled = true;
            NavigateBack(frame);
        });
    }

    Ui::PageStackEntry MakeEntry(TPage page, const Value& parameter) {
        const QString type = GetPageType(page);
        if (type.isNull())
            throw ArgumentFailure("page", "Page type not found.");
        return {type, parameter};
    }

    // Passes on what the frame tells during one navigation.
    template <class Navigation>
    bool Watch(TFrame frame, Navigation navigate) {
        Ui::Frame& control = RequireFrame(frame);
        FollowClosing(frame, control);
        const Connection navigating = control.Navigating.Connect([&](Ui::NavigatingArgs& args) {
            if (const auto page = ResolvePage(args.Target.Page)) {
                NavigatingEventArgs<TFrame, TPage> own{{frame, *page, args.Target.Parameter, args.Mode}};
                this->Navigating.Raise(own);
                args.IsCancelled |= own.Cancel;
            }
        });
        const Connection navigated = control.Navigated.Connect([&](Ui::NavigatedArgs& args) {
            if (const auto page = ResolvePage(args.Target.Page))
                this->Navigated.Raise({frame, *page, args.Target.Parameter, args.Mode});
        });
        return navigate();
    }

    std::map<TFrame, std::pair<QPointer<Ui::Frame>, Connection>> closings_;
};

} // namespace Pryx::Core::UI
