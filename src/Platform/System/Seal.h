#pragma once
// Seal: encrypts a content so that only the same key opens it and no change of it goes unnoticed.

#include "Platform/Foundation/Foundation.h"

namespace System {

QByteArray MakeKey();
bool IsKey(const QByteArray& key);
QByteArray Seal(const QByteArray& content, const QByteArray& key);
std::optional<QByteArray> Unseal(const QByteArray& sealed, const QByteArray& key); // none: altered, other key

} // namespace System
