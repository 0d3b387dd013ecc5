#pragma once
// AgeVerificationViewModel: a date of birth, before titles for those of 21 and over.

#include "ProfilePageViewModelBase.h"
#include "Pryx/Logic/Forms/DateField.h"

namespace Pryx::Logic {

class AgeVerificationViewModel : public Pryx::Logic::ProfilePageViewModelBase,
                                 public IModalResult<AgeVerificationPageResult> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    OBJECT(Pryx::Logic::DateField, Birthdate, birthdate)
    COMMAND(VerifyAgeCommand, verifyAgeCommand, &AgeVerificationViewModel::VerifyAgeAsync)

public:
    explicit AgeVerificationViewModel(const Ref<ProfilePageServices>& services);

    AgeVerificationPageResult Result() const override { return result_; }

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override {
        return LoadPageAsync([=, this] { return LoadAsync(cancellation); });
    }

private:
    Task<> LoadAsync(CancellationToken cancellation);
    Task<> VerifyAgeAsync();
    Task<> MarkProfileAsync();

    AgeVerificationPageResult result_ = AgeVerificationPageResult::None;
};

} // namespace Pryx::Logic
