#pragma once
// UpdateMaturityRatingPageViewModel: offers the whole catalogue of the second brand to a profile whose rating
// hides part of it, in front of a wall of its titles.

#include "ProfilePageViewModelBase.h"

namespace Pryx::Logic {

class InfiniteWallTileItem : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(bool, PconBlocked, pconBlocked, false) // at the profile's present rating
    PROPERTY(QUrl, ImageUri, imageUri)
};

class UpdateMaturityRatingPageViewModel : public Pryx::Logic::ProfilePageViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    LIST(Pryx::Logic::InfiniteWallTileItem, WallTiles, wallTiles) // line by line, in six columns
    PROPERTY(bool, IsDeciding, isDeciding, false)                 // after the introduction
    PROPERTY(QString, MaturityRatingNotNowText, maturityRatingNotNowText)
    PROPERTY(QString, UpdateMaturityRatingDescriptionText, updateMaturityRatingDescriptionText)
    OBJECT(Pryx::Logic::RichTextBlockImageModel, HighestRatingImage, highestRatingImage)
    COMMAND(NotNowCommand, notNowCommand, &UpdateMaturityRatingPageViewModel::NotNowAsync)
    COMMAND(ContinueCommand, continueCommand, &UpdateMaturityRatingPageViewModel::ContinueAsync)
    COMMAND(
        LumraIntroContinueCommand,
        lumraIntroContinueCommand,
        &UpdateMaturityRatingPageViewModel::ShowMaturityDecision
    )

public:
    explicit UpdateMaturityRatingPageViewModel(const Ref<ProfilePageServices>& services);

    bool CanNavigateBack() const override { return false; }

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override {
        return LoadPageAsync([=, this] { return LoadAsync(cancellation); }, {.MarksCancelledLoad = true});
    }
    void TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables) override;
    void SetActivationErrorViewModelFor(const Caught& failure) override;

private:
    Task<> LoadAsync(CancellationToken cancellation);
    Task<> LoadWallAsync(CancellationToken cancellation);
    void ShowMaturityDecision();
    Task<> NotNowAsync();
    Task<> ContinueAsync();
    Task<> SetMaturityRatingAsync();
    Task<> TryOnboardAsync();
    void GoHome(ModalState modal);
};

} // namespace Pryx::Logic
