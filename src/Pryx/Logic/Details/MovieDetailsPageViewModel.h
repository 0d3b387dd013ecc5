/*
 * Declares the page of a single film. The loading hooks overridden from DetailsPageViewModelBase
 * set video_ and hand over to the private Show and Set methods, which publish their results
 * through the properties. canPlay_ and the layout state carry the decision about the offer between
 * those methods, so they are settled before versions and buttons are shown.
 */
#pragma once
// MovieDetailsPageViewModel: a film, also one that is still to come or sold early, with its versions.

#include "DetailsPageViewModelBase.h"
#include "EarlyAccessViewModel.h"

namespace Pryx::Logic {

class MovieDetailsPageViewModel : public Pryx::Logic::DetailsPageViewModelBase {
    Q_OBJECT
    QML_ANONYMOUS
    PROPERTY(QString, PromotionalLabelHeader, promotionalLabelHeader)
    PROPERTY(QString, PromotionalLabelSubcopy, promotionalLabelSubcopy)
    PROPERTY(bool, IsComingSoon, isComingSoon, false)

    OBJECT(Pryx::Logic::EarlyAccessViewModel, EarlyAccess, earlyAccess)
    Q_PROPERTY(bool isEarlyAccessPurchasable READ IsEarlyAccessPurchasable NOTIFY layoutStateChanged FINAL)
    COMMAND(
        GetEarlyAccessCommand,
        getEarlyAccessCommand,
        &MovieDetailsPageViewModel::NavigateToEarlyAccessPurchasePage
    )

    LIST(Pryx::Logic::VideoItemViewModel, Versions, versions)
    COMMAND(VersionSelectedCommand, versionSelectedCommand, &MovieDetailsPageViewModel::VersionSelectedAsync)

public:
    MovieDetailsPageViewModel(
        Ref<DetailsServices> services,
        Ref<TandroButtonViewModel> tandroButton,
        Ref<EarlyAccessViewModel> earlyAccess
    );

    // Derived from the layout state and not stored, which is why the Q_PROPERTY above notifies
    // with layoutStateChanged.
    bool IsEarlyAccessPurchasable() const { return LayoutState() == DetailsLayout::EAPurchaseLayout; }

protected:
    Task<> LoadAsync(Ref<DetailsNavigation> navigation, CancellationToken cancellation) override;
    void OnUninitialize() override;
    void OnPropertyChanged(const QString& name) override;
    bool IsTabAvailable(DetailsTab::Kind tab) const override;
    Task<> PlaySelectedAsync(Item item) override;

    std::vector<TileElementType> GetCallsToAction() const override;
    // The reported content is the film itself, whichever item is passed, so a played extra or
    // version still counts towards it.
    Ref<KavoAsset> GetReportedContent(const Item&) const override { return video_; }
    Value::Items GetAssetsOfOpenTab() const override { return {}; }
    Values CreateContainerViewTrackingVars(const ContainerViewMessage& message, Values variables)
        const override;

private:
    Task<Ref<KavoRelatedBundle>> TryGetRelatedForVideoAsync(QString familyId, CancellationToken cancellation)
        const;
    void ShowFacts();
    Task<> ShowOfferAsync(CancellationToken cancellation);
    Task<> SetEarlyAccessStateAsync(CancellationToken cancellation);
    Task<> SetComingSoonStateAsync(bool canPlay, CancellationToken cancellation);
    void ShowComingSoonTexts(const Ref<Logic::PromotionalLabel>& label, const QString& region);
    void SetButtonStates(bool canPlay);
    void HandleSessionChanged();
    Task<> FollowEntitlementAsync(CancellationToken cancellation);
    void NavigateToEarlyAccessPurchasePage();

    void ShowVersions();
    Task<> VersionSelectedAsync(Item version);

    // Set by LoadAsync as soon as the bundle is there; the other methods use it without a check,
    // so none of them may run earlier.
    Ref<KavoVideo> video_;
    // Whether the film itself can be played now. It stays false for a film to come, even when an
    // extra of it can be played.
    bool canPlay_ = false;
    // Set while an early access offer is followed; emptied for a gap period, at the start of
    // ShowOfferAsync and when the page is taken down.
    Connection sessionChanges_;
    bool isOfferOutdated_ = false; // the session has changed while the page was loading
    LatestOnly entitlementCheck_;
    // Made once in the constructor and shared by both version items, so that their reports name
    // the same container.
    const Ref<VirtualTileContainer> versionsContainer_;
};

} // namespace Pryx::Logic
