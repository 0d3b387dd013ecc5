#include "ApplicationService.h"

namespace Pryx::Core::UI {

void ApplicationService::Initialize(Ref<IApplicationService> instance) {
    if (current_)
        throw InvalidOperation("Multiple initialization of the application service is not allowed");
    REQUIRE(instance);
    current_ = instance;
}

Ref<IApplicationService> ApplicationService::Replace(Ref<IApplicationService> instance) {
    return std::exchange(current_, instance);
}

} // namespace Pryx::Core::UI
