#include "LanguageService.h"

#include <QLocale>

namespace Pryx::Config {

static QString HomeRegion() {
    return QLocale::territoryToCode(QLocale::system().territory());
}

static QString RegionOf(const QString& languageTag) { // the home region when the tag has none that exists
    for (const QString& part : languageTag.split(u'-').mid(1))
        if (part.size() == 2 && QLocale::codeToTerritory(part) != QLocale::AnyTerritory)
            return part.toUpper();
    return HomeRegion();
}

LanguageServiceBase::LanguageServiceBase(Ref<ApplicationLanguages> languages, QString resourceMap)
    : languages_(languages),
      packaged_(languages, std::move(resourceMap)),
      language_(languages->Current()),
      region_(HomeRegion()) {}

Task<> LanguageServiceBase::LoadCustomResourcesAsync(QString languageTag, CancellationToken cancellation) {
    customResources_ = co_await TryGetCustomResourcesAsync(languageTag, cancellation);
}

QString LanguageServiceBase::GetResource(const QString& key) const {
    const QString* custom = customResources_.Find(key);
    return custom ? *custom : packaged_.GetString(key);
}

std::optional<QString> LanguageServiceBase::TryGetCustomResource(const QString& key) const {
    const QString* custom = customResources_.Find(key);
    return custom ? std::optional(*custom) : std::nullopt;
}

Task<> LanguageServiceBase::UpdateLanguageAndResourcesAsync(
    QString languageTag, CancellationToken cancellation
) {
    if (!IsWellFormedLanguageTag(languageTag))
        throw ArgumentFailure("languageTag", QStringLiteral("'%1' is not well formed.").arg(languageTag));
    language_ = languageTag;
    if (isComplete_ && languageTag == languages_->PrimaryLanguageOverride())
        co_return;
    isComplete_ = false;
    languages_->SetPrimaryLanguageOverride(languageTag);
    region_ = RegionOf(languageTag);
    LanguageChangedEventArgs changed;
    changed.Language = languageTag;
    changed.Cancellation = cancellation;
    const auto loaded = LoadCustomResourcesAsync(languageTag, cancellation);
    co_await WhenAll({loaded, LanguageChanged.RaiseAndWait(changed)});
    if (language_ == languageTag) // otherwise another switch has begun, and decides
        isComplete_ = true;
}

} // namespace Pryx::Config
