#pragma once
// The headers of a request, checked and each name once.

#include "HttpClient.h"

#include <QNetworkRequest>

namespace System {

// The values of one name become one, as HTTP allows.
void JoinHeader(std::vector<HttpHeader>& headers, const HttpHeader& header);

// Both fail with ArgumentFailure when a header has more than one line.
std::vector<HttpHeader> HeadersToSend(const HttpHeaders& headers);
void AddHeaders(QNetworkRequest& request, const HttpHeaders& headers);

} // namespace System
