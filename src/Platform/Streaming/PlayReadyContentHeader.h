#pragma once
// The header that a licence is asked for with. It travels inside the key's address.

#include "Platform/Foundation/Foundation.h"

#include <QUrl>
#include <QUuid>

namespace Streaming {

ENUM(PlayReadyEncryptionAlgorithm, Aes128Ctr = 1, Cocktail = 4, Aes128Cbc = 5, Unspecified = 65535)

struct PlayReadyContentHeader : Object {
    struct KeyId {
        QUuid Id;
        QString Text;
    };

    std::vector<KeyId> KeyIds;
    PlayReadyEncryptionAlgorithm EncryptionAlgorithm = PlayReadyEncryptionAlgorithm::Unspecified;
    QUrl LicenseAcquisitionUrl;
    QUrl LicenseAcquisitionUserInterfaceUrl;
    QString CustomAttributes;
    QUuid DomainServiceId;
};

FAILURE(MalformedContentHeader, Failure, "The key's address holds no valid content header.")

// Absent when the address holds no data. Throws MalformedContentHeader.
Ref<PlayReadyContentHeader> ReadPlayReadyContentHeader(const QString& keyAddress);

} // namespace Streaming
