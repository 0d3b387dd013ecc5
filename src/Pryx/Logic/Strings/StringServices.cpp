/*
 * Builds the string services, one over each dictionary's resource service, and keeps the set that
 * the process uses. The two services with logic of their own in here turn a time span into spoken
 * words and look for texts of the current offer before the usual ones. The set in use lives in one
 * static, beside the event that tells of its replacement; the first read fills it with English
 * texts if nothing has been put there yet.
 */
#include "StringServices.h"

#include "PconStringService.h"
#include "Pryx/Config/AccountConfiguration.h"
#include "Pryx/Config/CrantleConfiguration.h"
#include "Pryx/Core/Logger.h"
#include "Pryx/Logic/Strings/AllStrings.h"
#include "Replacer.h"

namespace Pryx::Logic {

namespace {
using AppStringService = StringService<IAppStringService>;
using DecorationsStringService = StringService<IDecorationsStringService>;
using DrevikStringService = StringService<IDrevikStringService>;
using MediaStringService = StringService<IMediaStringService>;
using OffDeviceStringService = StringService<IOffDeviceStringService>;
using SdkErrorsStringService = StringService<ISdkErrorsStringService>;
using SubscriptionsStringService = StringService<ISubscriptionsStringService>;

class AccessibilityStringService : public StringService<IAccessibilityStringService> {
public:
    using StringService::StringService;
    QString ConvertTimeSpanToAccessibleString(TimeSpan span) const override;
};

class PaywallStringService : public StringService<IPaywallStringService> {
public:
    using StringService::StringService;
    QString GetResource(const QString& key) const override;
    QString Hash() const override { return hash_; }
    void SetHash(const QString& hash) override;

private:
    QString hash_;
};
} // namespace

QString AccessibilityStringService::ConvertTimeSpanToAccessibleString(TimeSpan span) const {
    // Fractions of a second are cut off. 90061 seconds, a day and 1:01:01, give 1 hour, 1 minute
    // and 1 second: the remainder by 24 drops the day.
    const qint64 all = std::chrono::duration_cast<std::chrono::seconds>(span).count();
    const qint64 hours = all / 3600 % 24;
    const qint64 minutes = all / 60 % 60;
    const qint64 seconds = all % 60;
    const auto fill = [](const QString& text, const QString& name, qint64 count) {
        return Replacer(text).Add(name, QString::number(count)).Render();
    };

    QStringList parts;
    if (hours > 0)
        parts += fill(hours > 1 ? time_hour_plural() : time_hour(), "hours", hours);
    if (minutes > 0)
        parts += fill(minutes > 1 ? time_minute_plural() : time_minute(), "minutes", minutes);
    // Stands only before the seconds and only after another part: 3661 seconds have it, 5400
    // seconds are just hours and minutes.
    if (seconds > 0 && !parts.isEmpty())
        parts += time_and();
    // Without hours and minutes the seconds are said even when they are 0, in the plural, so the
    // result always has a part.
    if (seconds > 0 || parts.isEmpty())
        parts += fill(seconds == 1 ? time_second() : time_second_plural(), "seconds", seconds);
    return parts.join(u' ');
}

QString PaywallStringService::GetResource(const QString& key) const {
    // With the key "title" and the hash "abc", "title_abc" is tried first and "title" is the
    // fallback. A blank hash is logged and leads straight to the usual text.
    if (IsBlank(hash_))
        Core::Logger::Current()->Log("Paywall hash not populated for string resource retrieval.", "DevAlert");
    else if (const auto ofOffer = resourceService_->TryGetCustomResource(key + u'_' + hash_))
        return *ofOffer;
    return resourceService_->GetResource(key);
}

void PaywallStringService::SetHash(const QString& hash) {
    // The same hash again raises nothing, which spares the listeners from filling their texts
    // anew.
    if (hash == hash_)
        return;
    // Stored before the event, because listeners read their texts again with this hash.
    hash_ = hash;
    Changed.Raise();
}

namespace {

class PlainDisplay : public Object, public IStringDisplayStorageService {
public:
    int StringDisplay() const override { return int(StringDisplayOption::Normal); }
    void SetStringDisplay(int) override {}
};

struct Shown {
    StringServices Services;
    Event<> Replaced;

    static Shown& Instance() {
        static Shown shown;
        return shown;
    }
};

StringServices PackagedInEnglish() {
    const auto languages = New<Config::ApplicationLanguages>(System::MakeSettings(), QStringList());
    return StringServices(
        ResourceServices(languages, New<PlainDisplay>()),
        New<Config::PconConfiguration>(),
        New<Config::CrantleConfiguration>()
    );
}

} // namespace

// Members are initialized in the order of their declaration. App is declared before Pcon, so it is
// set when Pcon receives it.
StringServices::StringServices(
    const ResourceServices& resources,
    const Ref<Config::PconConfiguration>& pconConfiguration,
    const Ref<Config::CrantleConfiguration>& crantleConfiguration
)
    : App(New<AppStringService>(resources.App)),
      Accessibility(New<AccessibilityStringService>(resources.Accessibility)),
      Decorations(New<DecorationsStringService>(resources.Decorations)),
      Drevik(New<DrevikStringService>(resources.Drevik)),
      Media(New<MediaStringService>(resources.Media)),
      OffDevice(New<OffDeviceStringService>(resources.OffDevice)),
      Paywall(New<PaywallStringService>(resources.Paywall)),
      Pcon(New<PconStringService>(resources.Pcon, pconConfiguration, crantleConfiguration, App)),
      SdkErrors(New<SdkErrorsStringService>(resources.SdkErrors)),
      Subscriptions(New<SubscriptionsStringService>(resources.Subscriptions)) {}

const StringServices& StringServices::Current() {
    StringServices& services = Shown::Instance().Services;
    // A missing App marks the whole set as empty, at the start and after `Use({})`.
    if (!services.App)
        services = PackagedInEnglish();
    return services;
}

void StringServices::Use(StringServices services) {
    // Replaced before the event is raised: listeners call `Current()` at once.
    Shown::Instance().Services = std::move(services);
    Shown::Instance().Replaced.Raise();
}

Event<>& StringServices::Replaced() {
    return Shown::Instance().Replaced;
}

} // namespace Pryx::Logic
