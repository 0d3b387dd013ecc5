#pragma once
// TabsSampleViewModel: a nested collection for the test harness. The first collections that home offers stand
// in for its tabs.

#include "Pryx/Logic/Collections/NestedCollectionViewModelBase.h"

namespace Pryx::Logic {

class TabsSampleViewModel : public NestedCollectionViewModelBase {
public:
    using NestedCollectionViewModelBase::NestedCollectionViewModelBase;

protected:
    QString PageLoadEventName() const override { return {}; }
    QString TabSelectedEventName() const override { return "app:page:testHarness:interaction:TabSelected"; }
    Task<> LoadAsync(CancellationToken cancellation) override;
    void TrackPageLoad(DateTime, TimeSpan, Values) override {} // it is no page

    // Its titles lead nowhere: their pages would open below the harness.
    void AssetSelected(Ref<ContentAsset>) override {}
    void AssetPlayback(Ref<ContentAsset>) override {}
};

} // namespace Pryx::Logic
