#include "Module.h"

#include "FerrixService.h"
#include "PlenarService.h"
#include "Pryx/Core/UI/Registry.h"
#include "SsoService.h"

namespace Pryx {

using namespace Logic;

void AddExperimentsForProcess(Registry& app) {
    app.Share<ISsoService, SsoService>();
    app.Share<IPlenarService, PlenarService>();
    app.Share<FerrixOriginals>();
}

void AddExperiments(Registry& app) {
    app.Share<IFerrixService, FerrixService>();
}

} // namespace Pryx
