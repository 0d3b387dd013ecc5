#pragma once
// The header that a licence for a rotated key is asked with. It travels inside the key's address.

#include "HlsPlaylist.h"

#include <QUuid>

namespace Pryx::Media::Hls {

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
Ref<PlayReadyContentHeader> CreatePlayReadyContentHeader(const IKey& key);

} // namespace Pryx::Media::Hls
