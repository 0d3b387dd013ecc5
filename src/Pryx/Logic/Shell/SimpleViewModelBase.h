#pragma once
// SimpleViewModelBase: what all pages and modals of the application have in common, the splash included:
// progress, the view of a failed activation, the names under which they are reported. Most derive from
// ViewModelBase, which see.

#include "ActivationErrorViewModel.h"
#include "Pryx/Core/UI/ViewModelBase.h"
#include "Pryx/Logic/Strings/Forward.h"

namespace Pryx::Logic {

class SimpleViewModelBase : public Pryx::Core::UI::ViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    OBJECT(Pryx::Logic::ActivationErrorViewModel, ActivationErrorViewModel, activationErrorViewModel)
    PROPERTY(bool, IsActivationProgressEnabled, isActivationProgressEnabled, true)
    PROPERTY(
        bool, IsProgressIndicationEnabled, isProgressIndicationEnabled, false
    ) // for work on a page shown
    PROPERTY(QString, ProgressIndicationText, progressIndicationText)
    PROPERTY(bool, IsPageContentHidden, isPageContentHidden, false) // while a series of modals covers it
    Q_PROPERTY(bool canNavigateBack READ CanNavigateBack NOTIFY canNavigateBackChanged FINAL)

public:
    explicit SimpleViewModelBase(Ref<IAppStringService> stringService);

    // One showing of the page. A resumed page has a new one.
    const QUuid& PageViewId() const { return pageViewId_; }
    virtual QString PageId() const { return {}; }
    virtual QString PageKey() const { return {}; }

    virtual bool CanNavigateBack() const { return true; }
    Q_SIGNAL void canNavigateBackChanged();
    // Before the user leaves by the way back. False when the page stays or has led elsewhere.
    virtual Task<bool> OnBackRequestedAsync();

protected:
    const Ref<IAppStringService>& StringService() const { return stringService_; }
    void SetPageViewId(const QUuid& id) { pageViewId_ = id; }

    virtual void SetActivationErrorViewModelFor(const Caught& failure);
    Ref<Logic::ActivationErrorViewModel> MakeNoInternetError() const; // with a retry

    virtual Values CreateTrackingVariables(Values variables = {}) const;
    Values CreateFailureTrackingVariables(const Caught& failure, Values variables = {}) const;
    virtual Values GetLogContextVariables() const;

    void HandleActivationException(const Caught& failure) override;
    void OnStepCompleted(const char* step) override;

private:
    Ref<IAppStringService> stringService_;
    QUuid pageViewId_ = QUuid::createUuid();
};

} // namespace Pryx::Logic
