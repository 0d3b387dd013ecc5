#pragma once
// AddProfileUpdateMaturityRatingPageViewModel: the whole catalogue for a profile that has just been added?

#include "ProfilePageViewModelBase.h"

namespace Pryx::Logic {

ENUM(UpdateProfileMaturityRatingResult, MaturityNotUpdated, MaturityUpdated)

class AddProfileUpdateMaturityRatingPageViewModel : public Pryx::Logic::ProfilePageViewModelBase {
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
        : ProfilePageViewModelBase(services) {}

    UpdateProfileMaturityRatingResult Result = UpdateProfileMaturityRatingResult::MaturityNotUpdated;

    bool CanNavigateBack() const override { return ActivationState() != Ui::Activation::Activated; }

protected:
    void SetActivationErrorViewModelFor(const Caught& failure) override {
        ProfilePageViewModelBase::SetActivationErrorViewModelFor(failure);
        OfferNotNow(CloseCommand());
    }
    Task<> OnActivateAsync(CancellationToken cancellation) override {
        return LoadPageAsync([=, this] { return LoadAsync(cancellation); });
    }

private:
    Task<> LoadAsync(CancellationToken cancellation);
    Task<> UpdateRatingAsync();
};

} // namespace Pryx::Logic
