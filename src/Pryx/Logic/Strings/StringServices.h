#pragma once
// The texts that users see and hear, by their keys. Each dictionary has a header with a getter for each text:
//     #include "Pryx/Logic/Strings/AppStrings.h"
//     const QString label = strings->btn_ok();
// In QML, with `import Pryx.Logic.Strings`, bindings follow a change of the language by themselves:
//     Label { text: Strings.btn_ok }                 // also PconStrings.…, MediaStrings.…
//     Label { text: Strings.fill(Strings.season_number, {seasonNumber: 3}) }
// A new text is a line in `Texts/*.keys` and one in `Texts/en`; other languages may follow. It compiles every
// file that includes the header of its dictionary: include only those that you read, in the .cpp.

#include "Forward.h"
#include "Platform/Foundation/Foundation.h"

namespace Pryx::Config {
struct CrantleConfiguration;
struct PconConfiguration;
} // namespace Pryx::Config

namespace Pryx::Logic {

struct ResourceServices;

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

    Ref<IAppStringService> App;                     // `Strings` in QML: what every screen uses
    Ref<IAccessibilityStringService> Accessibility; // what screen readers say
    Ref<IDecorationsStringService> Decorations;     // badges and channels
    Ref<IDrevikStringService> Drevik;               // maturity ratings and PINs of new subscribers
    Ref<IMediaStringService> Media;                 // live playback
    Ref<IOffDeviceStringService> OffDevice;         // sign-in with another device
    Ref<IPaywallStringService> Paywall;             // offers and subscriptions
    Ref<IPconStringService> Pcon;                   // parental controls, age checks, maturity ratings
    Ref<ISdkErrorsStringService> SdkErrors;         // failures of the services
    Ref<ISubscriptionsStringService> Subscriptions;
};

} // namespace Pryx::Logic
