#pragma once
// CryptoProvider: signatures and encryption for one peer, with keys on the curve P-256. It has no state.
//     const QByteArray message = Encrypt(ParseKey(textFromThePeer), payload);

#include "Platform/Foundation/Foundation.h"

#include <memory>

struct evp_pkey_st;

namespace System::CryptoProvider {

FAILURE(CryptoFailure, Failure, "A cryptographic operation has failed.")

using Key = std::shared_ptr<evp_pkey_st>; // a public key, or a pair

Key GenerateKeyPair();
QByteArray ExportPublicKey(const Key& keyPair); // SubjectPublicKeyInfo, as DER

// Read what that writes. Absent for a key that is not on an elliptic curve; fails for what is no key.
Key ParseKey(const QByteArray& keyData);
Key ParseKey(const QString& base64KeyData);

// ECDSA with SHA-256, as DER.
QByteArray Sign(const QByteArray& payload, const Key& keyPair);
bool VerifySignature(
    const QByteArray& expectedSignature, const QByteArray& payload, const Key& peerPublicKey
);

// The public point of a key made for this message alone, then the cipher text and tag of AES-128-GCM.
QByteArray Encrypt(const Key& peerPublicKey, const QByteArray& payload);
QByteArray Decrypt(const QByteArray& payloadBytes, const Key& keyPair); // fails when a bit was changed

} // namespace System::CryptoProvider
