#pragma once
// Secrets: what only this user may read, such as tokens and keys.

#include "Platform/Foundation/Foundation.h"

namespace System {

FAILURE(SecretFailure, Failure, "The secret could not be read.", 0x8009000B)

class ISecrets {
public:
    virtual ~ISecrets() = default;

    // Few and small, by name.
    virtual Task<QString> GetAsync(QString name) = 0; // null when it is not there
    virtual Task<> SetAsync(QString name, QString secret) = 0;
    virtual Task<> RemoveAsync(QString name) = 0;

    // For contents that are kept elsewhere, in a file for instance: encrypted and sealed for this user.
    virtual Task<QByteArray> ProtectAsync(QByteArray content) = 0;
    virtual Task<QByteArray> UnprotectAsync(QByteArray content) = 0; // SecretFailure: not ours, or altered

    // After KeyringUnlockedLate(). Until then, all that needs the key goes on failing, so that nothing is
    // replaced before somebody has decided whose it is.
    virtual Task<> UseLateKeyAsync() = 0;
};

// All secrets are stored encrypted in one file of the folder. Their key is kept by the desktop's secret
// service, or, where there is none, in a second file that only this user can read. So it is on a television
// whose secret service has stayed locked at three starts: nobody can type its password there.
enum class KeyPlace { Desktop, Television, File };
Ref<ISecrets> OpenSecrets(const QString& folder, KeyPlace place = KeyPlace::Desktop);

Ref<ISecrets> MakeSecrets(); // for tests: gone with its last reference

} // namespace System
