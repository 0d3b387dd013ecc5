#pragma once
// RatingsService: how maturity ratings are shown: their badges, advisories, disclaimers and warnings. All of
// that comes from its dictionary, which is always downloaded.

#include "ImageAddresses.h"
#include "Pryx/Config/ContentConfiguration.h"
#include "Pryx/Config/DictionaryConfiguration.h"
#include "Pryx/Logic/Content/Model/KavoAsset.h"
#include "Pryx/Logic/Strings/DisplayFormatter.h"
#include "Pryx/Logic/Strings/RatingItemViewModel.h"
#include "Pryx/Logic/Strings/ResourceService.h"

namespace Pryx::Logic {

struct Advisory {
    QString Text;
    QString AccessibilityText;
};

struct AdvisoryImageMetadata {
    QString CrantleId; // of the picture
    QString Description;
};

struct DisclaimerMetadata : RecordOf<DisclaimerMetadata> {
    bool ShowDescription = true;
    QString Description;
    QUrl ImageUri;

    RECORD(
        FIELD(ShowDescription, "showDescription"),
        FIELD(Description, "description"),
        FIELD(ImageUri, "imageUri")
    )
};

// Texts are empty and view models absent where the dictionary has nothing.
class IRatingsService {
public:
    virtual ~IRatingsService() = default;

    virtual QString GetRatingValue(const Ref<Rating>& rating) const = 0;
    virtual QList<Advisory> GetAdvisories(const Ref<Rating>& rating, bool fallbackToDescription) const = 0;
    virtual QString GetRatingCrantleId(const Ref<Rating>& rating) const = 0;
    virtual List<Ref<DisclaimerMetadata>> GetDisclaimers(
        const List<Ref<Label>>& labels, const QString& locationCountryCode
    ) const = 0;
    virtual QList<AdvisoryImageMetadata> GetAdvisoryImageMetadataItems(const Ref<Rating>& rating) const = 0;
    virtual Ref<RatingItemViewModel> GetRatingViewModel(const Ref<Rating>& rating, int height) const = 0;

    // The badge of the rating, then those of its advisories.
    virtual List<Ref<RatingItemViewModel>> GetRatingAndAdvisoryViewModels(
        const Ref<Rating>& rating, int ratingHeight, int advisoryHeight
    ) const = 0;
    virtual Ref<RatingItemViewModel> GetRating(const KavoTitle& content, int height)
        const = 0; // of the first

    // What some countries want to be said besides.
    virtual QStringList GetAdditionalRatingInformation(
        const Ref<KavoMedia>& media, const Ref<Rating>& rating, const QString& countryCode
    ) const = 0;
    virtual QString GetRatingWarning(const Ref<Rating>& rating) const = 0;
};

class RatingsService : public QuendaResourceService, public IRatingsService {
public:
    struct Needs {
        Ref<Config::ApplicationLanguages> Languages;
        Ref<IStringDisplayStorageService> StringDisplay;
        Ref<Config::RatingsConfiguration> Configuration;
        Ref<IAppStringService> Strings;
        Ref<DisplayFormatter> Formatter;
        Ref<ImageAddresses> Addresses;
        Ref<Config::CrantleConfiguration> Crantle;
        Ref<Config::ContentConfiguration> Content;
    };

    explicit RatingsService(Needs needs);

    QString GetRatingValue(const Ref<Rating>& rating) const override;
    QList<Advisory> GetAdvisories(const Ref<Rating>& rating, bool fallbackToDescription) const override;
    QString GetRatingCrantleId(const Ref<Rating>& rating) const override;
    List<Ref<DisclaimerMetadata>> GetDisclaimers(
        const List<Ref<Label>>& labels, const QString& locationCountryCode
    ) const override;
    QList<AdvisoryImageMetadata> GetAdvisoryImageMetadataItems(const Ref<Rating>& rating) const override;
    Ref<RatingItemViewModel> GetRatingViewModel(const Ref<Rating>& rating, int height) const override;
    List<Ref<RatingItemViewModel>> GetRatingAndAdvisoryViewModels(
        const Ref<Rating>& rating, int ratingHeight, int advisoryHeight
    ) const override;
    Ref<RatingItemViewModel> GetRating(const KavoTitle& content, int height) const override;
    QStringList GetAdditionalRatingInformation(
        const Ref<KavoMedia>& media, const Ref<Rating>& rating, const QString& countryCode
    ) const override;
    QString GetRatingWarning(const Ref<Rating>& rating) const override;

    void SetResources(const Dict<QString>& ratings, const QString& language = {}) override;
    QString GetResource(const QString& key) const override;
    std::optional<QString> TryGetCustomResource(const QString& key) const override;

private:
    void CheckInitialized(const char* caller) const;
    QString Look(const QString& format, const QStringList& arguments) const;
    QString LookAdvisory(const Rating& rating, const QString& format, const QString& advisory) const;
    Ref<RatingItemViewModel> MakeItem(const QString& imageId, int height, const QString& text) const;
    bool TreatLabelAsVisualDisclaimer(const Label& label, const QString& countryCode) const;
    Ref<DisclaimerMetadata> MakeDisclaimer(const Label& label) const;

    const Needs needs_;
    bool isInitialized_ = false;
};

} // namespace Pryx::Logic
