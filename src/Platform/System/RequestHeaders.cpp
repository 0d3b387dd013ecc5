#include "RequestHeaders.h"

namespace System {

void AddHeaders(QNetworkRequest& request, const HttpHeaders& headers) {
    for (const HttpHeader& header : headers) {
        if (header.Value.contains('\r') || header.Value.contains('\n'))
            throw ArgumentFailure("Headers", "A header's value has one line.");
        // Qt 6.4 keeps one value for each name, so repeated ones are joined here.
        QByteArray value = request.rawHeader(header.Name);
        const bool isCookie = header.Name.compare("Cookie", Qt::CaseInsensitive) == 0;
        if (!value.isEmpty())
            value += isCookie ? "; " : ", ";
        request.setRawHeader(header.Name, value + header.Value);
    }
}

} // namespace System
