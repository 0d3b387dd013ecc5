#include "Module.h"

#include "FerrixService.h"
#include "PlenarService.h"
#include "Pryx/Core/UI/Registry.h"
#include "StaffSignOn.h"

namespace Pryx {

using namespace Logic;

void AddExperimentsForProcess(Registry& app) {
    app.Use<ISsoService>(nullptr);
    app.Use<IPlenarService>(nullptr);
}

void AddExperiments(Registry& app) {
    app.Use<IFerrixService>(nullptr);
}

} // namespace Pryx
