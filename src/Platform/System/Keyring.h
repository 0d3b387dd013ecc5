#pragma once
// Keyring: the secret service of the user's desktop, unlocked at sign-in. Both functions block.

#include "Platform/Foundation/Foundation.h"

namespace System {

// Null when there is nothing of this name or no such service.
QByteArray FindInKeyring(const QString& name);
bool KeepInKeyring(const QString& name, const QByteArray& secret);

} // namespace System
