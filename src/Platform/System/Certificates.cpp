#include "Certificates.h"

namespace System {

static QByteArray additionalAuthority;

void SetAdditionalAuthority(const QByteArray& pem) {
    additionalAuthority = pem;
}

const QByteArray& AdditionalAuthority() {
    return additionalAuthority;
}

} // namespace System
