#pragma once
// UnhandledFailures: hands to the developer tools what nobody has caught.

#include "DeveloperTools.h"
#include "Platform/System/Application.h"
#include "Pryx/Core/UI/ApplicationService.h"

namespace Pryx::Logic {

class UnhandledFailures final : public Object {
public:
    UnhandledFailures() {
        System::Application::Instance().Failed.Connect(this, [](const Caught& failure) {
            const auto tools = Core::UI::ApplicationService::Current()->Resolve<DeveloperTools>();
            Detach(tools->HandleAsync(failure), "Unable to tell about a failure");
        });
    }
};

} // namespace Pryx::Logic
