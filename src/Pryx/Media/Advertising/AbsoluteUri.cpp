#include "AbsoluteUri.h"

#include "Pryx/Core/UriExtensions.h"

#include <QRegularExpression>

namespace Pryx::Media::Advertising {

std::optional<AbsoluteUri> AbsoluteUri::TryParse(const QString& text) {
    // Ad servers leave macros such as %%TIME%% in. One of them would make QUrl escape the sound escapes too.
    static const QRegularExpression strayPercent("%(?![0-9A-Fa-f]{2})");
    const QUrl url(text.trimmed().replace(strayPercent, "%25"));
    if (!url.isValid() || url.isRelative() || (Core::IsWebResource(url) && url.host().isEmpty()))
        return {};
    return AbsoluteUri{url, text.trimmed()};
}

QUrl TryToWebAddress(const QString& text) {
    const auto uri = AbsoluteUri::TryParse(text);
    return uri && Core::IsWebResource(uri->Url) ? uri->Url : QUrl();
}

QUrl ToWebAddress(const QString& text) {
    const QUrl url = TryToWebAddress(text);
    if (url.isEmpty())
        throw UriFormatFailure("An ad names an address that is neither http nor https.");
    return url;
}

} // namespace Pryx::Media::Advertising
