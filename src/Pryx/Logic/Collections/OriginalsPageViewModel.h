#pragma once
// OriginalsPageViewModel: the service's own productions, under their logo.

#include "CollectionViewModelBase.h"

namespace Pryx::Logic {

class OriginalsPageViewModel : public Pryx::Logic::CollectionViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QUrl, LogoImageUri, logoImageUri)
    PROPERTY(bool, BeginsWithHero, beginsWithHero, false) // the logo then lies over its picture

public:
    explicit OriginalsPageViewModel(Ref<CollectionServices> services);

protected:
    QString PageLoadEventName() const override;
    QString ContainerViewEventName() const override;
    PageTraits Traits() const override;

    Task<> LoadAsync(CancellationToken cancellation) override;
    Task<> OnResumeAsync() override;
    void UpdateContentProperties() override;

private:
};

} // namespace Pryx::Logic
