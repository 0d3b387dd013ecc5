#pragma once
// Whom HTTP trusts beside the machine's certificate authorities, such as a service on this machine.

#include <QByteArray>

namespace System {

void SetAdditionalAuthority(const QByteArray& pem); // empty: nobody. It counts for new connections.
const QByteArray& AdditionalAuthority();

} // namespace System
