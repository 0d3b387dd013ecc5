#pragma once
// AddProfilePageViewModel: names a new profile and creates it.

#include "ProfileViewModelBase.h"
#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

ENUM(AddProfilePageResult, NoResult, ProfileAdded)

class AddProfilePageViewModel : public Pryx::Logic::ProfileViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")

public:
    explicit AddProfilePageViewModel(Needs needs)
        : ProfileViewModelBase(
              std::move(needs),
              {AddProfilePageUrns::PageActivatedUrn,
               AddProfilePageUrns::SaveClickedUrn,
               AddProfilePageUrns::SaveProfileErrorUrn}
          ) {}

    AddProfilePageResult Result = AddProfilePageResult::NoResult;

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override {
        return LoadPageAsync([=, this] { return LoadAsync(cancellation); });
    }
    Task<> OnDeactivateAsync() override;
    Task<> SaveProfileAsync() override;

private:
    Task<> LoadAsync(CancellationToken cancellation);
    bool IsMadeHere(const Logic::Profile& stored) const;
    Task<> CreateAsync();
    Task<> OnboardNewProfileToLumraAsync();

    Ref<Logic::Profile> sent_; // as it was in the last attempt to create it
};

} // namespace Pryx::Logic
