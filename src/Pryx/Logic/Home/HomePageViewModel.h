/*
 * Specialises the collection page for the first page: it supplies its own event names and traits
 * and overrides how the page loads, resumes and tracks. The private tasks, for what is shown or
 * decided once and for the profile, have an account service, grants and a modal service at hand
 * beside what the base class gets.
 */
#pragma once
// HomePageViewModel: the first page of the application. After signing in, it also shows what the user is to
// see or decide once.

#include "Pryx/Logic/Account/AccountService.h"
#include "Pryx/Logic/Account/ActionGrants.h"
#include "Pryx/Logic/Collections/CollectionViewModelBase.h"
#include "Pryx/Logic/Navigation/ModalService.h"
#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

class HomePageViewModel : public Pryx::Logic::CollectionViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")

public:
    HomePageViewModel(
        Ref<CollectionServices> services,
        Ref<IQuillonAccountService> accountService,
        Ref<ActionGrants> actionGrants,
        Ref<IModalService> modalService
    );

protected:
    QString PageLoadEventName() const override { return HomePageUrns::PageActivatedUrn; }
    QString ContainerViewEventName() const override { return HomePageUrns::ContainerViewedUrn; }
    QString BackgroundPlaybackStartedEventName() const override {
        return HomePageUrns::BackgroundVideoPlaybackStartedUrn;
    }
    PageTraits Traits() const override;

    Task<> LoadAsync(CancellationToken cancellation) override;
    // The caller hands over no token here, unlike in LoadAsync, so a cancellation has to come from
    // another source.
    Task<> OnResumeAsync() override;
    void TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables) override;
    void TrackAssetSelection(const QString& eventName, const Ref<ContentAsset>& asset) override;

private:
    void Welcome();
    bool IsFirstTime(const char* modal);
    // The coroutine keeps a copy of the pointer, not of the text: key must live until the task
    // ends, as a literal does.
    Task<> ShowOnceAsync(const char* key, ModalView view, Value parameter);
    Task<> ProtectProfileAsync();
    Task<> GuardProfileAsync(CancellationToken cancellation);
    Task<> TrackPageLoadAfterModalAsync(DateTime startTime, TimeSpan loadTime, Values variables);

    Ref<IQuillonAccountService> account_;
    Ref<ActionGrants> grants_;
    Ref<IModalService> modals_;
};

} // namespace Pryx::Logic
