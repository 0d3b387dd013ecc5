#pragma once
// Whole files, for the parts of this library that keep some. Both functions block: call them on a worker.

#include "Platform/Foundation/Foundation.h"

namespace System {

QByteArray ReadFile(const QString& path); // throws FileNotFound or FileFailure

// Other readers and a killed process leave the old content or the new, never a part. Only this user may read
// it.
void ReplaceFile(const QString& path, const QByteArray& content);

} // namespace System
