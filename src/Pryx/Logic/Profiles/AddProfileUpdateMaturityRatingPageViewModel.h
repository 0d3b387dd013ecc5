#pragma once
// AddProfileUpdateMaturityRatingPageViewModel: the whole catalogue for a profile that has just been added?

#include "ProfileOfferViewModelBase.h"

namespace Pryx::Logic {

ENUM(UpdateProfileMaturityRatingResult, MaturityNotUpdated, MaturityUpdated)

class AddProfileUpdateMaturityRatingPageViewModel : public Pryx::Logic::ProfileOfferViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    OBJECT(Pryx::Logic::RichTextBlockImageModel, HighestRatingImage, highestRatingImage)
    PROPERTY(QString, UpdateMaturityRatingNotNowInfo, updateMaturityRatingNotNowInfo)
    COMMAND(
        ContinueWithMaturityUpdateCommand,
        continueWithMaturityUpdateCommand,
        &AddProfileUpdateMaturityRatingPageViewModel::UpdateRatingAsync
    )

public:
    explicit AddProfileUpdateMaturityRatingPageViewModel(const Ref<ProfilePageServices>& services)
        : ProfileOfferViewModelBase(services) {}

    UpdateProfileMaturityRatingResult Result = UpdateProfileMaturityRatingResult::MaturityNotUpdated;

private:
    Task<> LoadAsync(CancellationToken cancellation) override;
    Task<> UpdateRatingAsync();
};

} // namespace Pryx::Logic
