#pragma once
// Everything that the application consists of, in two tables: what lives as long as the process, and what
// comes with each session. A new service or view model has its line there.

#include "Pryx/Config/Deployment.h"
#include "Pryx/Core/UI/ServiceTable.h"
#include "Pryx/Logic/Startup/Application.h"

namespace QuillonPlus {

using Pryx::Core::UI::ServiceTable;

void AddProcessServices(
    ServiceTable& services, const System::Machine& machine, const Pryx::Config::Deployment& deployment
);
void AddSessionServices(
    ServiceTable& services,
    const System::Machine& machine,
    const Ref<Pryx::Config::Configuration>& configuration,
    const Ref<Kest::Sdk::SdkSession>& session
);

} // namespace QuillonPlus
