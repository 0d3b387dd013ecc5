/*
 * Checks the headers of a request, joins those of the same name and sets them. Joining must come
 * first, because setRawHeader replaces an earlier value of that name.
 */
#include "RequestHeaders.h"

namespace System {

void JoinHeader(std::vector<HttpHeader>& headers, const HttpHeader& header) {
    const auto same = std::ranges::find_if(headers, [&](const HttpHeader& other) {
        return other.Name.compare(header.Name, Qt::CaseInsensitive) == 0;
    });
    // Values "a" and "b" become "a, b", or "a; b" for cookies. The first spelling of the name
    // stays.
    if (same == headers.end())
        headers.push_back(header);
    else
        same->Value += (header.Name.compare("Cookie", Qt::CaseInsensitive) == 0 ? "; " : ", ") + header.Value;
}

std::vector<HttpHeader> HeadersToSend(const HttpHeaders& headers) {
    std::vector<HttpHeader> joined;
    for (const HttpHeader& header : headers) {
        const QByteArray line = header.Name + header.Value;
        // A line break would end this header and begin another.
        if (line.contains('\r') || line.contains('\n') || line.contains('\0'))
            throw ArgumentFailure("Headers", "A header has one line.");
        JoinHeader(joined, header);
    }
    return joined;
}

void AddHeaders(QNetworkRequest& request, const HttpHeaders& headers) {
    for (const HttpHeader& header : HeadersToSend(headers))
        request.setRawHeader(header.Name, header.Value);
}

} // namespace System
