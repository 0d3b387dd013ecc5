/*
 * Sends beacons as single GET requests and asks the id server for a visitor's id. The constructor
 * prepares both base addresses from the configuration. Each Track method then appends the name in
 * its configured format and the serialized data, logs the address and pings it. Failures are
 * thrown to the caller, a blank name among them.
 */
#include "OmnitureProvider.h"

#include "Pryx/Core/HttpExtensions.h"
#include "Pryx/Logic/Analytics/EventVariables.h"

namespace Pryx::Logic {

namespace {
// Events of all back ends wait for the first answer.
constexpr TimeSpan IdTimeout = 2s;

// "&", "#" and "+" would add, cut off or change parameters.
QByteArray Escape(const QString& text) {
    // The listed characters stay readable, the rest of the reserved ones are encoded: "a&b, c/d"
    // becomes "a%26b,%20c/d".
    return QUrl::toPercentEncoding(text, ":/?[]@!$'()*,;=");
}

// The format keeps its own "&" and "#", which are syntax there, while the value is escaped
// strictly. Format "&p={V}&q=1" with placeholder "{V}" and value "a&b" gives "&p=a%26b&q=1". Empty
// pieces are kept, since a placeholder at the very start or end would otherwise lose its value.
QByteArray Fill(const QString& format, const QString& placeholder, const QString& value) {
    QByteArrayList pieces;
    for (const QString& piece : format.split(placeholder, Qt::KeepEmptyParts, Qt::CaseInsensitive))
        pieces += QUrl::toPercentEncoding(piece, ":/?#[]@!$&'()*+,;=");
    return pieces.join(Escape(value));
}

// Splits names at the first dot and recurses with the rest, so "a.b.c" = 1 becomes
// "&c.&a.&b.&c=1&.b&.a&.c". Only the root adds the outer "c." group, and only if there is a group
// to put in it.
QByteArray Serialize(const Values& data, bool isRoot = true) {
    QByteArray plain;
    Dict<Values> groups;
    for (const auto& [name, value] : data) {
        const qsizetype dot = name.indexOf(u'.');
        // Names that begin with "s." are not split. ".s.events" first lands in the group with the
        // blank name, then comes out of the recursion as the plain parameter "s.events".
        if (dot < 0 || name.startsWith(u"s.", Qt::CaseInsensitive))
            plain += '&' + Escape(name) + '=' + Escape(value.ToText());
        else
            groups[name.first(dot)][name.sliced(dot + 1)] = value;
    }
    QByteArray nested;
    for (const auto& [name, members] : groups) {
        const QByteArray inner = Serialize(members, false);
        // The blank name comes from a leading dot. Its members belong directly to the surrounding
        // group and get no brackets of their own.
        nested += IsBlank(name) ? inner : QByteArray('&' + Escape(name) + '.' + inner + "&." + Escape(name));
    }
    return isRoot && !groups.empty() ? QByteArray(plain + "&c." + nested + "&.c")
                                     : QByteArray(plain + nested);
}

void Log(const QString& message, const char* category, const Values& contextData) {
    Core::Logger::Current()->Log(message, category, Core::LogLevel::Information, SortedByName(contextData));
}
} // namespace

OmnitureProvider::OmnitureProvider(
    Ref<System::IHttpClient> http, const Ref<Config::AnalyticsConfiguration>& configuration
)
    : http_(std::move(http)),
      configuration_(configuration->Omniture) {
    const auto& settings = *configuration_;
    if (!settings.UseSsl)
        LogFlaw("Omniture tracking is not configured to use SSL.");
    reportingUrl_ = (settings.UseSsl ? "https://" : "http://") +
        QString(settings.ReportingUrl).replace("{RSID}", settings.Rsid, Qt::CaseInsensitive).toUtf8();
    idUrl_ = QUrl(QString(settings.IdUrl).replace("{ORG_ID}", settings.OrganizationId, Qt::CaseInsensitive));
}

Task<Ref<OmnitureIdentityResponse>> OmnitureProvider::GetOmnitureTrackingIdAsync() {
    // A single attempt, because retries would stretch the wait beyond IdTimeout.
    const Core::SendOptions once{.RequestTimeout = IdTimeout, .RetryStrategy = New<Core::NoRetryStrategy>()};
    const auto response = co_await Core::HttpExtensions::SendAsync(http_, {.Url = idUrl_}, {}, once);
    const auto identity = FromJson<OmnitureIdentityResponse>(Json::Parse(co_await response->Body()));
    // The division lets 200 to 299 pass. An answer without an id is a failure even with status
    // 200.
    if (response->Status / 100 != 2 || !identity || IsBlank(identity->Mid))
        throw InvalidOperation(QString("The answer (status %1) has no visitor id.").arg(response->Status));
    co_return identity;
}

Task<> OmnitureProvider::TrackPageViewAsync(QString pageName, Values contextData) {
    if (IsBlank(pageName))
        throw ArgumentFailure("pageName", "A page view needs a name.");
    const QByteArray address = reportingUrl_ +
        Fill(configuration_->PageNameFormat, "{PAGE_NAME_VALUE}", pageName) + Serialize(contextData);
    Log("\r\n\r\npageName = " + pageName + "\r\n\r\n" + address, "Omniture: Page View", contextData);
    // The address is percent-encoded already, so it is taken over as encoded and not as plain
    // text.
    co_await Core::HttpExtensions::PingAsync(http_, QUrl::fromEncoded(address));
}

Task<> OmnitureProvider::TrackActionAsync(QString actionName, Values contextData) {
    if (IsBlank(actionName))
        throw ArgumentFailure("actionName", "An action needs a name.");
    const QByteArray address = reportingUrl_ +
        Fill(configuration_->ActionFormat, "{ACTION_VALUE}", actionName) + Serialize(contextData);
    Log(address, "Omniture: Action", contextData);
    co_await Core::HttpExtensions::PingAsync(http_, QUrl::fromEncoded(address));
}

} // namespace Pryx::Logic
