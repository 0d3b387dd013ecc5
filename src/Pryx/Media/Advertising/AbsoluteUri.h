#pragma once
// The addresses that ad documents name.

#include "Platform/Foundation/Foundation.h"

#include <QUrl>

namespace Pryx::Media::Advertising {

FAILURE(UriFormatFailure, Failure, "Invalid URI: The format of the URI could not be determined.", 0x80131537)

struct AbsoluteUri {
    static std::optional<AbsoluteUri> TryParse(const QString& text); // white space around it is left out

    QUrl Url;
    QString OriginalString;
};

// For whatever is fetched, played or opened. Throws UriFormatFailure for anything but http and https.
QUrl ToWebAddress(const QString& text);
QUrl TryToWebAddress(const QString& text); // empty instead

} // namespace Pryx::Media::Advertising
