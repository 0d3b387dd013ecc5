#pragma once
// The player tells others about its device what the application tells them.

#include "Pryx/Core/EnvironmentHelper.h"

namespace Pryx::Media {

using Core::DeviceType;
using Core::EnvironmentHelper;

} // namespace Pryx::Media
