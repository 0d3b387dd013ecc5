#pragma once
// The headers of a request, as Qt takes them.

#include "HttpClient.h"

#include <QNetworkRequest>

namespace System {

void AddHeaders(QNetworkRequest& request, const HttpHeaders& headers); // ArgumentFailure: more than one line

} // namespace System
