#pragma once
// PconStringService: the texts of parental controls, and how each value of a maturity-rating system is shown.

#include "RatingItemViewModel.h"
#include "StringServices.h"

namespace Pryx::Logic {

struct RatingFormats { // {0} the rating system, {1} its value
    QString Value = "rating_{0}_{1}";
    QString Description = "rating_{0}_{1}_description";
    QString Image = "image_rating_{0}_{1}";
    QString ImageUrl; // {0} the image service, {1} the picture, {2} its height
    QString ImageService;
};

class PconStringService : public StringService<IPconStringService> {
public:
    PconStringService(
        Ref<IQuendaResourceService> resourceService,
        RatingFormats formats,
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

    RatingFormats formats_;
    Ref<IAppStringService> appStringService_;
};

} // namespace Pryx::Logic
