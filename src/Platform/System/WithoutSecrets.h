#pragma once
// WithoutSecrets: a record as it may be stored on the disk in the clear. Its members marked Secret are left
// out.

#include "Platform/Foundation/Foundation.h"

namespace System {

Json WithoutSecrets(const Record& record);

} // namespace System
