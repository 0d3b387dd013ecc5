#pragma once
// BrandCollectionPageViewModel: the titles of one brand. What its entrance shows comes with the navigation,
// what stands behind the rows with the tile that has focus.

#include "CollectionViewModelBase.h"
#include "Pryx/Logic/Content/Presentation/ContentAssetContainerGroup.h"
#include "Pryx/Logic/Navigation/Parameters/BrowsingParameters.h"

namespace Pryx::Logic {

class BrandCollectionPageViewModel : public Pryx::Logic::CollectionViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    LIST(
        Pryx::Logic::ContentAssetContainerGroup, GroupedAssets, groupedAssets
    ) // its rows under their headings

    // The entrance
    PROPERTY(bool, IsSplashVideoEnabled, isSplashVideoEnabled, false)
    PROPERTY(QUrl, SplashVideoUri, splashVideoUri)
    PROPERTY(QUrl, SplashImageUri, splashImageUri)
    PROPERTY(QUrl, PageLogoImageUri, pageLogoImageUri)
    PROPERTY(QString, PageTitle, pageTitle) // null where a logo says it

    // Of the selected title
    PROPERTY(QUrl, BackgroundVideoUri, backgroundVideoUri)
    PROPERTY(QUrl, BackgroundImageUri, backgroundImageUri)
    PROPERTY(QUrl, LogoImageUri, logoImageUri)

public:
    explicit BrandCollectionPageViewModel(Ref<CollectionServices> services);

    using CollectionViewModelBase::Configuration; // the entrance has its times from there

    void SetPropertiesForSelectedAsset(const Ref<ContentAsset>& asset);    // may be absent
    Q_INVOKABLE QUrl backgroundOf(Pryx::Logic::ContentAsset* title) const; // may be null
    Q_INVOKABLE QUrl logoOf(Pryx::Logic::ContentAsset* title) const;
    void TrackBackgroundVideoPlaybackStarted(const Ref<BackgroundVideoMetadata>& metadata);

protected:
    QString PageLoadEventName() const override;
    QString ContainerViewEventName() const override;
    QString BackgroundPlaybackStartedEventName() const override;
    PageTraits Traits() const override;

    void OnInitialize() override;
    Task<> LoadAsync(CancellationToken cancellation) override;
    void ArrangeRows(List<Ref<LayoutContainer>>& rows) override;
    void UpdateContentProperties() override;
    Values CreateTrackingVariables(Values variables = {}) const override;

private:
    void ShowHeadings();
    Ref<BrandLandingCollectionNavigation> Navigation() const;
    QUrl FindVideo(const ContentAsset& asset) const;
    QUrl FindPicture(
        const ContentAsset& asset, const QString& key, const char* purpose, int width, ImageFormat format
    ) const;
};

} // namespace Pryx::Logic
