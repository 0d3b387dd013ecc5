#pragma once
// The data files that the service brings along.

#include "Platform/Foundation/Foundation.h"

namespace LocalService {

const Json& ReadData(const QString& name); // data/<name>, read once

// What a file holds; where there is none yet, it is made and kept. On workers. An empty path keeps nothing.
QByteArray Keep(const QString& path, const std::function<QByteArray()>& make);

} // namespace LocalService
