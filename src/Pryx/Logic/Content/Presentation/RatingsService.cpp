#include "RatingsService.h"

#include "Pryx/Core/CompositeFormat.h"
#include "Pryx/Core/TextExtensions.h"

namespace Pryx::Logic {

using Core::AreEqualIgnoringCase;

static bool Contains(const List<QString>& list, const QString& text) {
    return std::ranges::any_of(list, [&](const QString& item) { return AreEqualIgnoringCase(item, text); });
}

RatingsService::RatingsService(
    Ref<Config::RatingsConfiguration> ratingsConfiguration,
    Ref<IAppStringService> appStringService,
    Ref<DisplayFormatter> displayFormatter,
    Ref<Config::CrantleConfiguration> crantleConfiguration,
    Ref<Config::ContentConfiguration> contentConfiguration
)
    : configuration_(std::move(ratingsConfiguration)),
      strings_(std::move(appStringService)),
      formatter_(std::move(displayFormatter)),
      crantle_(std::move(crantleConfiguration)),
      content_(std::move(contentConfiguration)) {
    REQUIRE(configuration_, strings_, formatter_, crantle_, content_);
}

// ---- The dictionary

void RatingsService::SetResources(const Dict<QString>& ratings) {
    dictionary_ = ratings;
    if (!dictionary_)
        dictionary_.Clear();
    Changed.Raise();
}

void RatingsService::CheckInitialized(const char* caller) const {
    if (!dictionary_)
        Alert(QString("SetResources must be called on IRatingsService prior to calling %1.").arg(caller));
}

QString RatingsService::GetResource(const QString& key) const {
    CheckInitialized("GetResource");
    return TryGetCustomResource(key).value_or(QString(""));
}

std::optional<QString> RatingsService::TryGetCustomResource(const QString& key) const {
    const QString* text = dictionary_.Find(key);
    return text ? std::optional(*text) : std::nullopt;
}

QString RatingsService::Look(const QString& format, const QStringList& arguments) const {
    return TryGetCustomResource(Core::Format(format, arguments)).value_or(QString(""));
}

// ---- Ratings

QString RatingsService::GetRatingValue(const Ref<Rating>& rating) const {
    CheckInitialized("GetRatingValue");
    return rating ? Look(configuration_->RatingsKeyFormat, {rating->System, rating->Value}) : "";
}

QString RatingsService::GetRatingCrantleId(const Ref<Rating>& rating) const {
    CheckInitialized("GetRatingCrantleId");
    return rating ? Look(configuration_->RatingsImageKeyFormat, {rating->System, rating->Value}) : "";
}

Ref<RatingItemViewModel> RatingsService::MakeItem(const QString& imageId, int height, const QString& text)
    const {
    auto item = New<RatingItemViewModel>();
    item->SetImageUri(QUrl(
        Core::Format(crantle_->RatingUrlFormat, {crantle_->CrantleBaseUrl, imageId, QString::number(height)})
    ));
    item->SetAccessibilityText(text);
    return item;
}

Ref<RatingItemViewModel> RatingsService::GetRatingViewModel(const Ref<Rating>& rating, int height) const {
    const QString imageId = GetRatingCrantleId(rating);
    if (imageId.isEmpty())
        return {};
    return MakeItem(imageId, height, strings_->rated() + ' ' + GetRatingValue(rating));
}

Ref<RatingItemViewModel> RatingsService::GetRating(const KavoTitle& content, int height) const {
    return content.Ratings.empty() ? nullptr : GetRatingViewModel(content.Ratings[0], height);
}

List<Ref<RatingItemViewModel>> RatingsService::GetRatingAndAdvisoryViewModels(
    const Ref<Rating>& rating, int ratingHeight, int advisoryHeight
) const {
    List<Ref<RatingItemViewModel>> items{};
    items.Clear();
    if (!rating)
        return items;
    if (auto badge = GetRatingViewModel(rating, ratingHeight))
        items.Add(std::move(badge));
    for (const AdvisoryImageMetadata& advisory : GetAdvisoryImageMetadataItems(rating))
        items.Add(MakeItem(advisory.CrantleId, advisoryHeight, advisory.Description));
    return items;
}

QString RatingsService::GetRatingWarning(const Ref<Rating>& rating) const {
    CheckInitialized("GetRatingWarning");
    const Config::RatingsConfiguration& known = *configuration_;
    const auto warns = [&](const QString& system, const List<QString>& values) {
        return AreEqualIgnoringCase(rating->System, system) && Contains(values, rating->Value);
    };
    const bool isWarned = rating &&
        (warns(known.KmrbSystem, known.KmrbSystemWarningValues) ||
         warns(known.KccSystem, known.KccSystemWarningValues));
    return isWarned ? Look(known.RatingsWarningKeyFormat, {rating->System, rating->Value}) : "";
}

QStringList RatingsService::GetAdditionalRatingInformation(
    const Ref<KavoMedia>& media, const Ref<Rating>& rating, const QString& countryCode
) const {
    CheckInitialized("GetAdditionalRatingInformation");
    QStringList lines;
    if (!media || !rating)
        return lines;
    if (AreEqualIgnoringCase(rating->System, configuration_->KmrbSystem)) {
        if (!rating->FilingNumber.isEmpty())
            lines += rating->FilingNumber;
        if (const auto date = media->ReleaseDate())
            lines += formatter_->FormatDate(*date);
        const QString key = Core::Format(configuration_->OtherInfoRequiredTerritoryKeyFormat, {countryCode});
        if (const auto required = TryGetCustomResource(key))
            lines += *required;
    } else if (AreEqualIgnoringCase(rating->System, configuration_->KccSystem)) {
        const Ref<Release> broadcast = media->BroadcastRelease();
        if (const auto date = Follow(broadcast, &Release::ReleaseDate))
            lines += {formatter_->FormatDate(*date), broadcast->ReleaseOrg};
    }
    return lines;
}

// ---- Advisories

// In this one system a reason reads differently from value to value.
QString RatingsService::LookAdvisory(const Rating& rating, const QString& format, const QString& advisory)
    const {
    if (AreEqualIgnoringCase(rating.System, configuration_->TvPgSystem))
        return Look(configuration_->TvPgAdvisoryKeyFormat, {rating.System, advisory, rating.Value});
    return Look(format, {rating.System, advisory});
}

QList<Advisory> RatingsService::GetAdvisories(const Ref<Rating>& rating, bool fallbackToDescription) const {
    CheckInitialized("GetAdvisories");
    QList<Advisory> advisories;
    if (!rating)
        return advisories;
    for (const QString& advisory : rating->Advisories) {
        const QString text = LookAdvisory(*rating, configuration_->AdvisoryKeyFormat, advisory);
        const QString spoken =
            LookAdvisory(*rating, configuration_->AdvisoryAccessibilityKeyFormat, advisory);
        if (!text.isEmpty())
            advisories += {text, spoken};
    }
    if (rating->Advisories.empty() && fallbackToDescription && !rating->Description.isEmpty())
        advisories += {rating->Description, rating->Description};
    return advisories;
}

QList<AdvisoryImageMetadata> RatingsService::GetAdvisoryImageMetadataItems(const Ref<Rating>& rating) const {
    CheckInitialized("GetAdvisoryImageMetadataItems");
    QList<AdvisoryImageMetadata> items;
    if (!rating)
        return items;
    for (const QString& advisory : rating->Advisories) {
        const QString imageId = Look(configuration_->AdvisoryImageKeyFormat, {rating->System, advisory});
        if (!imageId.isEmpty())
            items += {imageId, LookAdvisory(*rating, configuration_->AdvisoryKeyFormat, advisory)};
    }
    return items;
}

// ---- Disclaimers

bool RatingsService::TreatLabelAsVisualDisclaimer(const Label& label, const QString& countryCode) const {
    if (!Contains(content_->ContentLabelsToTreatAsVisualDisclaimers, label.Value))
        return false;
    const List<QString>* suppressed = content_->SuppressedDisclaimerKeysByCountry.Find(countryCode);
    return !suppressed || !Contains(*suppressed, label.Value);
}

Ref<DisclaimerMetadata> RatingsService::MakeDisclaimer(const Label& label) const {
    auto disclaimer = New<DisclaimerMetadata>();
    disclaimer->Description = Look("{0}", {label.Value});
    QString imageId;
    if (AreEqualIgnoringCase(label.Value, configuration_->ProductPlacementKey))
        imageId = Look(configuration_->DisclaimerImageKeyFormatByRegion, {label.Value, label.Region});
    if (imageId.isEmpty())
        return disclaimer->Description.isEmpty() ? nullptr : disclaimer;
    disclaimer->ImageUri =
        QUrl(Core::Format(crantle_->ProductPlacementUrlFormat, {crantle_->CrantleBaseUrl, imageId}));
    disclaimer->ShowDescription =
        !Contains(configuration_->RegionsExcludingProductPlacementDescription, label.Region);
    return disclaimer;
}

List<Ref<DisclaimerMetadata>> RatingsService::GetDisclaimers(
    const List<Ref<Label>>& labels, const QString& locationCountryCode
) const {
    CheckInitialized("GetDisclaimers");
    List<Ref<DisclaimerMetadata>> disclaimers{};
    disclaimers.Clear();
    for (const Ref<Label>& label : labels)
        if (label && TreatLabelAsVisualDisclaimer(*label, locationCountryCode))
            if (auto disclaimer = MakeDisclaimer(*label))
                disclaimers.Add(std::move(disclaimer));
    return disclaimers;
}

} // namespace Pryx::Logic
