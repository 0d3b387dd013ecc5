#include "Module.h"

#include "Corvent/CorventService.h"
#include "Pryx/Core/UI/Registry.h"

namespace Pryx {

void AddAuthentication(Registry& app) {
    app.Share<Corvent::CorventClient>();
    app.Share<Corvent::ICorventSignIn, Corvent::CorventService>();
    app.Same<Corvent::ICorventService, Corvent::ICorventSignIn>();
}

} // namespace Pryx
