#pragma once
// Keyring: the secret service of the user's desktop, unlocked at sign-in. Both functions block.

#include "Platform/Foundation/Foundation.h"

namespace System {

// Null when the service says that it has nothing of this name. None when it cannot tell: it is not there, or
// stays locked.
std::optional<QByteArray> FindInKeyring(const QString& name);
bool KeepInKeyring(const QString& name, const QByteArray& secret);

// The user has unlocked it after the start had gone on without it. See ISecrets::UseLateKeyAsync.
Event<>& KeyringUnlockedLate();

} // namespace System
