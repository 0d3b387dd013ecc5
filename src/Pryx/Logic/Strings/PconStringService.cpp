#include "PconStringService.h"

namespace Pryx::Logic {

static bool AreGiven(const QString& maturityRatingSystem, const QString& maturityRatingValue) {
    if (maturityRatingSystem.isEmpty())
        Alert("Unexpected null or empty string: maturityRatingSystem");
    else if (maturityRatingValue.isEmpty())
        Alert("Unexpected null or empty string: maturityRatingValue");
    return !maturityRatingSystem.isEmpty() && !maturityRatingValue.isEmpty();
}

static QString Format(QString format, const QStringList& arguments) {
    for (int i = 0; i < arguments.size(); ++i)
        format.replace(QStringLiteral("{%1}").arg(i), arguments[i]);
    return format;
}

PconStringService::PconStringService(
    Ref<IQuendaResourceService> resourceService,
    RatingFormats formats,
    Ref<IAppStringService> appStringService
)
    : StringService(std::move(resourceService)),
      formats_(std::move(formats)),
      appStringService_(std::move(appStringService)) {
    REQUIRE(appStringService_);
}

QString PconStringService::Look(const QString& format, const QString& system, const QString& value) const {
    return AreGiven(system, value) ? GetResource(Format(format, {system, value})) : "";
}

QString PconStringService::GetMaturityRatingValue(const QString& system, const QString& value) const {
    return Look(formats_.Value, system, value);
}

QString PconStringService::GetMaturityRatingDescription(const QString& system, const QString& value) const {
    return Look(formats_.Description, system, value);
}

QString PconStringService::GetMaturityRatingCrantleId(const QString& system, const QString& value) const {
    return Look(formats_.Image, system, value);
}

Ref<RatingItemViewModel> PconStringService::GetMaturityRatingItem(
    const QString& system, const QString& value, int height
) const {
    const QString image = GetMaturityRatingCrantleId(system, value);
    if (image.trimmed().isEmpty())
        return {};
    const auto item = New<RatingItemViewModel>();
    item->SetImageUri(Format(formats_.ImageUrl, {formats_.ImageService, image, QString::number(height)}));
    item->SetAccessibilityText(appStringService_->rated() + u' ' + GetMaturityRatingValue(system, value));
    return item;
}

} // namespace Pryx::Logic

#include "moc_RatingItemViewModel.cpp"
