#pragma once
// PconStringService: the texts of parental controls, and how each value of a maturity-rating system is shown.

#include "Forward.h"
#include "Pryx/Config/Configuration.h"
#include "Pryx/Logic/Strings/PconStrings.h"
#include "RatingItemViewModel.h"
#include "ResourceService.h"

namespace Pryx::Logic {

class PconStringService : public StringService<IPconStringService> {
public:
    PconStringService(
        Ref<IQuendaResourceService> resourceService,
        Ref<Config::PconConfiguration> pconConfiguration,
        Ref<Config::CrantleConfiguration> crantleConfiguration,
        Ref<IAppStringService> appStringService
    );

    Ref<RatingItemViewModel> GetMaturityRatingItem(
        const QString& maturityRatingSystem, const QString& maturityRatingValue, int height
    ) const override;
    QString GetMaturityRatingValue(const QString& maturityRatingSystem, const QString& maturityRatingValue)
        const override;
    QString GetMaturityRatingDescription(
        const QString& maturityRatingSystem, const QString& maturityRatingValue
    ) const override;
    QString GetMaturityRatingCrantleId(
        const QString& maturityRatingSystem, const QString& maturityRatingValue
    ) const override;

private:
    QString Look(const QString& format, const QString& system, const QString& value) const;

    Ref<Config::PconConfiguration> pconConfiguration_;
    Ref<Config::CrantleConfiguration> crantleConfiguration_;
    Ref<IAppStringService> appStringService_;
};

} // namespace Pryx::Logic
