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
    Task<> CreateAsync();
    Task<> OnboardNewProfileToLumraAsync();
};

} // namespace Pryx::Logic
