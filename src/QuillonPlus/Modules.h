#pragma once
// Everything that the application consists of, in two passes over its modules: what lives as long as the
// process, and what comes with each session.

#include "Kest/Sdk/SdkSession.h"
#include "Pryx/Config/Configuration.h"
#include "Pryx/Config/Deployment.h"
#include "Pryx/Core/UI/Registry.h"

namespace QuillonPlus {

using Pryx::Core::UI::Registry;

void AddProcessServices(Registry& app, const Pryx::Config::Deployment& deployment);
void AddSessionServices(
    Registry& app,
    const Ref<Pryx::Config::Configuration>& configuration,
    const Ref<Kest::Sdk::SdkSession>& session
);

} // namespace QuillonPlus
