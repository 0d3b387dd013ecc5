#include "ResourceService.h"

#include "LanguageTag.h"
#include "Platform/System/Resources.h"

#include <QFile>

namespace Pryx::Logic {

// Other code turns these into addresses and formats: a key in their place would break the screen.
static bool IsShownAsText(const QString& key) {
    return !key.startsWith("image_", Qt::CaseInsensitive) &&
        key.compare(QLatin1String("r21_birthday_format"), Qt::CaseInsensitive) != 0;
}

static QString KeyOf(const QString& language) {
    return GetPryxLanguageTag(language).toLower();
}

QuendaResourceService::QuendaResourceService(
    Ref<Config::ApplicationLanguages> languages,
    const Ref<IStringDisplayStorageService>& stringDisplayStorageService,
    const QString& resourceName
)
    : display_(StringDisplayOption(stringDisplayStorageService->StringDisplay())),
      languages_(languages),
      packaged_(languages, "Pryx.UI/" + resourceName) {
    // Downloaded texts are of one language. Until the new ones are here, the packaged ones speak it already;
    // where there are none, the old ones stay. On the way back, as after a change that has failed, its last
    // download serves again.
    const QUrl packaged = System::ResourceUrl("ms-appx:///Strings/en/Pryx.UI/" + resourceName + ".json");
    languages->Changed.Connect(this, [this, isPackaged = QFile::exists(':' + packaged.path())] {
        const auto last = downloads_.constFind(KeyOf(languages_->Current()));
        if (last != downloads_.constEnd())
            customResources_ = *last;
        else if (isPackaged)
            customResources_.clear();
        Changed.Raise();
    });
}

void QuendaResourceService::SetResources(const Dict<QString>& customResources, const QString& language) {
    customResources_.clear();
    for (const auto& [key, text] : customResources)
        customResources_[key.toLower()] = text.isNull() ? "" : text;
    downloads_[KeyOf(language.isNull() ? languages_->Current() : language)] = customResources_;
    Changed.Raise();
}

QString QuendaResourceService::GetResource(const QString& key) const {
    const auto custom = TryGetCustomResource(key);
    if (display_ == StringDisplayOption::Missing && !custom)
        return key;
    if (display_ == StringDisplayOption::Key && IsShownAsText(key))
        return key;
    QString text = custom ? *custom : packaged_.GetString(key);
    return text.replace("\\n", "\n").replace("\\r", "\r");
}

std::optional<QString> QuendaResourceService::TryGetCustomResource(const QString& key) const {
    const auto found = customResources_.find(key.toLower());
    return found == customResources_.end() ? std::nullopt : std::optional(*found);
}

ResourceServices::ResourceServices(
    const Ref<Config::ApplicationLanguages>& languages, const Ref<IStringDisplayStorageService>& display
) {
    const auto make = [&](const char* resourceName) {
        return New<QuendaResourceService>(languages, display, resourceName);
    };
    Accessibility = make("AccessibilityResources");
    App = make("Resources");
    Decorations = make("DecorationsResources");
    Drevik = make("DrevikResources");
    Media = make("MediaResources");
    OffDevice = make("OffDeviceResources");
    Paywall = make("PaywallResources");
    Pcon = make("PconResources");
    SdkErrors = make("SdkErrorsResources");
    Subscriptions = make("SubscriptionsResources");
}

} // namespace Pryx::Logic
