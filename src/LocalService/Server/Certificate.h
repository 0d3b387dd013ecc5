#pragma once
// Certificate: what the service proves itself with where it speaks TLS. It is good for 127.0.0.1 only, and
// signed by nobody but itself: a client trusts it because the deployment file names it.

#include "Platform/Foundation/Foundation.h"

namespace LocalService {

struct Certificate {
    static Certificate Make();
    static Certificate In(const QString& folder); // made the first time; an empty folder keeps nothing

    QByteArray Public; // both as PEM
    QByteArray PrivateKey;
};

} // namespace LocalService
