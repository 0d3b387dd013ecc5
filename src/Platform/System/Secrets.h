#pragma once
// Secrets: what only this user may read, such as tokens and keys.

#include "Platform/Ground/Ground.h"

namespace System {

FAILURE(SecretFailure, Failure, "The secret could not be read.", 0x8009000B)

class ISecrets {
public:
    virtual ~ISecrets() = default;

    // Few and small, by name, in the desktop's secret service where there is one.
    virtual Task<QString> GetAsync(QString name) = 0; // null when it is not there
    virtual Task<> SetAsync(QString name, QString secret) = 0;
    virtual Task<> RemoveAsync(QString name) = 0;

    // For contents that are kept elsewhere, in a file for instance: encrypted and sealed for this user.
    virtual Task<QByteArray> ProtectAsync(QByteArray content) = 0;
    virtual Task<QByteArray> UnprotectAsync(QByteArray content
    ) = 0; // SecretFailure when it is not ours or altered
};

// Keeps its own file in the folder when the desktop has no secret service.
Ref<ISecrets> OpenSecrets(const QString& folder);

} // namespace System
