#include "Module.h"

#include "JsonFileService.h"
#include "LocalStorageService.h"
#include "Pryx/Config/ContentConfiguration.h"
#include "Pryx/Core/UI/Registry.h"

namespace Pryx {

using namespace Logic;

void AddStorageForProcess(Registry& app) {
    app.Share<LocalStorageService>();
    app.Same<IContentTestSettings, LocalStorageService>();
    app.Same<IStringDisplayStorageService, LocalStorageService>();
    app.Share<JsonFileService>([cache = app.Machine.Cache](auto&) { return New<JsonFileService>(cache); });
}

void AddStorage(Registry& app) {
    app.Resolve<Config::ContentConfiguration>()->SelectedImaxOption =
        [storage = app.Resolve<LocalStorageService>()] { return storage->SelectedImaxOption.Value(); };
}

} // namespace Pryx
