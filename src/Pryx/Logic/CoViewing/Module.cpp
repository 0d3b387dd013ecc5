#include "Module.h"

#include "Pryx/Core/UI/Registry.h"
#include "TandroPlayback.h"

namespace Pryx {

void AddCoViewing(Registry& app) {
    app.Use<Logic::ITandroPlayback>(nullptr);
}

} // namespace Pryx
