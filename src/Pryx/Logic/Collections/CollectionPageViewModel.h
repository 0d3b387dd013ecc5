#pragma once
// CollectionPageViewModel: an editorial collection, with its logo or title over a picture.

#include "CollectionViewModelBase.h"
#include "Pryx/Logic/Navigation/Parameters/BrowsingParameters.h"
#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

class CollectionPageViewModel : public Pryx::Logic::CollectionViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, PageTitle, pageTitle) // null where a logo says it
    PROPERTY(QUrl, PageLogoImageUri, pageLogoImageUri)
    PROPERTY(QUrl, BackgroundImageUri, backgroundImageUri)
    PROPERTY(QUrl, BlurredImageUri, blurredImageUri)      // so small that it is soft when it fills the page
    PROPERTY(QString, BlurState, blurState, "BlurHidden") // on the television: further rows cover the picture

public:
    using CollectionViewModelBase::CollectionViewModelBase;

protected:
    QString PageLoadEventName() const override { return CollectionPageUrns::PageActivatedUrn; }
    QString ContainerViewEventName() const override { return CollectionPageUrns::ContainerViewedUrn; }
    PageTraits Traits() const override;

    Task<> LoadAsync(CancellationToken cancellation) override;
    void OnPropertyChanged(const QString& name) override;

private:
    Ref<CollectionNavigation> Navigation() const;
    QUrl FindPicture(
        const CollectionBySlug& collection,
        const char* key,
        const char* purpose,
        int width,
        ImageFormat format
    ) const;
};

} // namespace Pryx::Logic
