#pragma once

#include "Models/Pairing.h"

namespace Pryx::Core::Authentication::Corvent {

// The token in the messages of a wait. Fails with what they say in its place: maintenance, or a refusal.
Ref<VeliskToken> GetToken(const Ref<VeliskLoginResponse>& response);

} // namespace Pryx::Core::Authentication::Corvent
