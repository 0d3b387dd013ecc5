#include "Module.h"

#include "CustomStringService.h"
#include "DisplayFormatter.h"
#include "LocalizationService.h"
#include "Pryx/Config/Configuration.h"
#include "Pryx/Config/FeatureConfiguration.h"
#include "Pryx/Core/UI/Registry.h"
#include "Pryx/Logic/Strings/AllStrings.h"
#include "PryxGlobalizationService.h"
#include "ResourceDictionaryService.h"
#include "StringServices.h"

namespace Pryx {

using namespace Logic;

namespace {
ResourceServices AddTexts(Registry& app, const Ref<Config::Configuration>& configuration) {
    const ResourceServices resources(
        app.Resolve<Config::ApplicationLanguages>(), app.Resolve<IStringDisplayStorageService>()
    );
    const StringServices strings(resources, configuration->Pcon, configuration->Crantle);
    app.Use(strings.App);
    app.Use(strings.Accessibility);
    app.Use(strings.Decorations);
    app.Use(strings.Drevik);
    app.Use(strings.Media);
    app.Use(strings.OffDevice);
    app.Use(strings.Paywall);
    app.Use(strings.Pcon);
    app.Use(strings.SdkErrors);
    app.Use(strings.Subscriptions);
    StringServices::Use(strings);
    return resources;
}
} // namespace

void AddStringsForProcess(Registry& app) {
    app.Use(New<Config::ApplicationLanguages>(app.Machine.Settings));
    app.Share<Config::ILanguageService, LanguageService>();
    AddTexts(app, New<Config::Configuration>());
}

void AddStrings(Registry& app) {
    const auto configuration = app.Resolve<Config::Configuration>();
    const ResourceServices resources = AddTexts(app, configuration);
    app.Share<IResourceDictionaryService>([configuration, resources = resources](auto& s) mutable {
        resources.Ratings = s.template Resolve<IQuendaResourceService>();
        return New<ResourceDictionaryService>(
            s.template Resolve<Config::ILanguageService>(),
            s.template Resolve<IDictionaryDownload>(),
            resources,
            configuration
        );
    });
    app.Share<IGlobalizationService, PryxGlobalizationService>();
    app.Share<ILocalizationService, LocalizationService>();
    app.Share<DisplayFormatter>();
    app.Share<ICustomStringService, CustomStringService>();
}

} // namespace Pryx
