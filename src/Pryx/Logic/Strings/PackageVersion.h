#pragma once
// TryParsePackageVersion: the version in a stored text, such as "10.0.22000.0".

#include "Platform/System/Facts.h"

namespace Pryx::Logic {

// None unless the text holds four numbers with dots between them, each at most 65535.
std::optional<System::Version> TryParsePackageVersion(const QString& packageVersion);

} // namespace Pryx::Logic
