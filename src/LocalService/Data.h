#pragma once
// The data files that the service brings along.

#include "Platform/Ground/Ground.h"

namespace LocalService {

const Json& ReadData(const QString& name); // data/<name>, read once

} // namespace LocalService
