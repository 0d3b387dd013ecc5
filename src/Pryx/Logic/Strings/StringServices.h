#pragma once
// The texts that users see and hear, by their keys:
//     const QString label = strings->btn_ok();
// In QML, with `import Pryx.Logic.Strings`, bindings follow a change of the language by themselves:
//     Label { text: Strings.btn_ok }                 // also PconStrings.…, MediaStrings.…, see below
//     Label { text: Strings.fill(Strings.season_number, {seasonNumber: 3}) }
// A new text is a line in `Texts/*.keys` and one in `Texts/en`; other languages may follow.

#include "Pryx/Config/Configuration.h"
#include "Pryx/Logic/Strings/StringKeys.h"
#include "ResourceService.h"

namespace Pryx::Logic {

class IAppStringService : public AppKeys {};                 // Strings: what every screen uses
class IDecorationsStringService : public DecorationsKeys {}; // badges and channels
class IDrevikStringService : public DrevikKeys {};           // maturity ratings and PINs of new subscribers
class IMediaStringService : public MediaKeys {};             // live playback
class IOffDeviceStringService : public OffDeviceKeys {};     // sign-in with another device
class ISdkErrorsStringService : public SdkErrorsKeys {};     // failures of the services
class ISubscriptionsStringService : public SubscriptionsKeys {};

class IAccessibilityStringService : public AccessibilityKeys { // what screen readers say
public:
    // "1 hour 30 minutes". Days are left out.
    virtual QString ConvertTimeSpanToAccessibleString(TimeSpan span) const = 0;
};

class IPaywallStringService : public PaywallKeys { // offers and subscriptions
public:
    // Names the offer that the service has made; its texts may differ from the usual ones.
    virtual QString Hash() const = 0;
    virtual void SetHash(const QString& hash) = 0;
};

class RatingItemViewModel;

class IPconStringService : public PconKeys { // parental controls, age checks, maturity ratings
public:
    // Of one value of a rating system, such as "mpaaandtvpg" and "pg-13".
    virtual Ref<RatingItemViewModel> GetMaturityRatingItem(
        const QString& maturityRatingSystem, const QString& maturityRatingValue, int height
    ) const = 0; // absent when the value has no picture
    virtual QString GetMaturityRatingValue(
        const QString& maturityRatingSystem, const QString& maturityRatingValue
    ) const = 0;
    virtual QString GetMaturityRatingDescription(
        const QString& maturityRatingSystem, const QString& maturityRatingValue
    ) const = 0;
    virtual QString GetMaturityRatingCrantleId(
        const QString& maturityRatingSystem, const QString& maturityRatingValue
    ) const = 0; // of the picture
};

template <class Interface>
class StringService : public Object, public Interface {
public:
    explicit StringService(Ref<IQuendaResourceService> resourceService)
        : resourceService_(std::move(resourceService)) {
        REQUIRE(resourceService_);
        resourceService_->Changed.Connect(this, [this] { this->Changed.Raise(); });
    }

    QString GetResource(const QString& key) const override { return resourceService_->GetResource(key); }

protected:
    Ref<IQuendaResourceService> resourceService_;
};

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

// All of them. Until the application uses its own, they speak English: that is enough for most tests.
struct StringServices {
    StringServices() = default;
    StringServices(
        const ResourceServices& resources,
        const Ref<Config::PconConfiguration>& pconConfiguration,
        const Ref<Config::CrantleConfiguration>& crantleConfiguration
    );

    static const StringServices& Current();
    static void Use(StringServices services); // QML follows
    static Event<>& Replaced();

    Ref<IAppStringService> App;
    Ref<IAccessibilityStringService> Accessibility;
    Ref<IDecorationsStringService> Decorations;
    Ref<IDrevikStringService> Drevik;
    Ref<IMediaStringService> Media;
    Ref<IOffDeviceStringService> OffDevice;
    Ref<IPaywallStringService> Paywall;
    Ref<IPconStringService> Pcon;
    Ref<ISdkErrorsStringService> SdkErrors;
    Ref<ISubscriptionsStringService> Subscriptions;
};

} // namespace Pryx::Logic
