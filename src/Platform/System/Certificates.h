#pragma once
// Whom HTTP trusts beside the machine's certificate authorities, such as a service on this machine.

#include <QByteArray>

namespace System {

void SetAdditionalAuthority(const QByteArray& pem); // empty: nobody. It counts for new connections.
const QByteArray& AdditionalAuthority();

// For libraries that trust the authorities of one file and no others: the path of one with all of them.
// Empty without an additional authority, when the machine's own are enough.
QByteArray FileOfAllAuthorities();

} // namespace System
