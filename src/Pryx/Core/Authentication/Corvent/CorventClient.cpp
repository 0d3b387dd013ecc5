#include "CorventClient.h"

namespace Pryx::Core::Authentication::Corvent {

using System::HttpRequest;
using System::HttpResponse;

namespace {
constexpr char DeviceIdHeaderName[] = "Device-ID";
constexpr char JsonContentType[] = "application/json";
constexpr char OnlyHttps[] = "The CorventClient only supports authentication over https.";

QString HeaderOf(const HttpResponse& response, const char* name) {
    const QByteArray value = response.Headers.Value(name);
    return value.isNull() ? QString() : QString::fromUtf8(value);
}

Ref<Record> ReadRecord(const RecordType& type, const Json& json) {
    try {
        return json.IsNull() ? nullptr : MakeRecord(type, json);
    } catch (const JsonFailure&) { // which may quote a token
        throw ContentException(Caught(std::make_exception_ptr(JsonFailure("The answer has another shape."))));
    }
}

template <class T>
Ref<T> ReadRecord(const Json& json) {
    return ReadRecord(T::StaticType(), json).template As<T>();
}

void CheckRequest(const OperationRow& operation, const Ref<Record>& request) {
    if (operation.Method != QByteArray("GET"))
        REQUIRE(request);
    for (const char* member : operation.Needed)
        if (member && GetPath(*request, member).IsNull())
            throw ArgumentFailure("request", QString(member) + " cannot be null.");
}

System::HttpHeaders HeadersFor(const OperationRow& operation, const CallArguments& arguments) {
    System::HttpHeaders headers;
    if (operation.Authorization == Authorization::ApiKey && !IsBlank(arguments.ApiKey))
        headers.Add("Authorization", "APIKEY " + arguments.ApiKey.toUtf8());
    if (operation.Authorization == Authorization::AccessToken) {
        Require("accessToken", arguments.AccessToken);
        headers.Add("Authorization", "Bearer " + arguments.AccessToken.toUtf8());
    }
    if (operation.NamesDevice && !IsBlank(arguments.DeviceId))
        headers.Add(DeviceIdHeaderName, arguments.DeviceId.toUtf8());
    return headers;
}
} // namespace

QString AsPathSegment(const char* name, const QString& text) {
    Require(name, text);
    if (text.isEmpty() || text == "." || text == "..")
        throw ArgumentFailure(name, "This is no segment of a path: " + text);
    return QString::fromLatin1(QUrl::toPercentEncoding(text));
}

CorventClient::CorventClient(
    Ref<Config::CorventConfiguration> corventConfiguration, Ref<System::IHttpClient> httpStack
)
    : configuration_(std::move(corventConfiguration)),
      http_(std::move(httpStack)) {
    Require("corventConfiguration, httpStack", configuration_, http_);
    if (configuration_->ClientId.isNull())
        throw ArgumentFailure("corventConfiguration", "ClientId cannot be null.");
    for (const auto& [name, url] : configuration_->BaseUrls)
        if (!url.startsWith("https://"))
            throw ArgumentFailure("corventConfiguration", OnlyHttps);
}

QUrl CorventClient::GetEndpoint(const OperationRow& operation, const CallArguments& arguments) const {
    QString endpoint = configuration_.Get()->*operation.Url;
    REQUIRE(endpoint);
    if (endpoint.contains("{raze}"))
        endpoint.replace("{raze}", AsPathSegment("raze", arguments.Raze));
    if (endpoint.contains("{documentCode}"))
        endpoint.replace("{documentCode}", AsPathSegment("documentCode", arguments.DocumentCode));
    for (const auto& [name, url] : configuration_->BaseUrls)
        endpoint.replace('{' + name + '}', url);
    QUrl url(endpoint.replace("{clientId}", configuration_->ClientId));
    if (!IsBlank(arguments.LangPref))
        url = AppendQueryString(url, "langPref", arguments.LangPref);
    for (const auto& [name, value] : arguments.Query)
        url = AppendQueryString(url, name, value);
    return url;
}

// Also an address that the service itself has named carries tokens.
Task<Ref<HttpResponse>> CorventClient::TransferAsync(
    HttpRequest http, Ref<Record> body, std::optional<TimeSpan> timeout, CancellationToken cancellation
) {
    if (http.Url.scheme() != "https")
        throw ArgumentFailure("uri", OnlyHttps);
    http.Headers.Add("Accept", JsonContentType);
    if (body) {
        http.Headers.Add("Content-Type", JsonContentType);
        http.Body = ToJson(*body).Write();
    }
    const SendOptions options{timeout, New<NoRetryStrategy>(), System::Until::Headers};
    co_return co_await HttpExtensions::SendAsync(http_, std::move(http), cancellation, options);
}

// An object, or null for an empty body.
Task<Json> CorventClient::ReadJsonAsync(Ref<HttpResponse> response, CancellationToken cancellation) {
    ApiKeyData key{HeaderOf(*response, "api-key"), HeaderOf(*response, "correlation-id")};
    if (!IsBlank(key.ApiKey))
        ApiKeyReturned.Raise(key);
    try {
        const QByteArray body = co_await response->Body(cancellation);
        const Json json = body.trimmed().isEmpty() ? Json() : Json::Parse(body);
        if (!json.IsNull() && json.GetKind() != Json::Kind::Object)
            throw JsonFailure("Expected an object.");
        co_return json;
    } catch (const JsonFailure&) {
        throw ContentException(Caught::Current());
    } catch (const System::NetworkFailure&) {
        throw NetworkFailedException(Caught::Current());
    }
}

Task<VannicResponse<Record>> CorventClient::ExchangeAsync(
    OperationRow operation,
    Ref<Record> request,
    CallArguments arguments,
    const RecordType* dataType,
    CancellationToken cancellation
) {
    CheckRequest(operation, request);
    const HttpRequest http{
        operation.Method, GetEndpoint(operation, arguments), HeadersFor(operation, arguments)
    };
    const auto response = co_await TransferAsync(http, request, {}, cancellation);
    const Json envelope = co_await ReadJsonAsync(response, cancellation);
    const auto error = ReadRecord<VannicError>(envelope[u"error"]);
    const auto data = dataType ? ReadRecord(*dataType, envelope[u"data"]) : nullptr;
    if (response->Status == 400)
        throw VannicException(error, data);
    if (response->Status / 100 != 2)
        throw UnexpectedServiceException(QString("Request failed, response code %1").arg(response->Status));
    if (const auto login = data.As<LoginGuest>())
        login->DeviceId = operation.NamesDevice ? HeaderOf(*response, DeviceIdHeaderName) : QString();
    co_return VannicResponse<Record>{error, data};
}

Task<Ref<VeliskLoginResponse>> CorventClient::WaitForAuthenticationAsync(
    QUrl veliskUri, Ref<VeliskLoginRequest> request, TimeSpan timeout, CancellationToken cancellation
) {
    REQUIRE(request);
    const HttpRequest http{Operations::WaitForAuthentication.Method, veliskUri};
    const auto sent = co_await Settle(TransferAsync(http, request, timeout, cancellation));
    if (sent.Failed<NetworkTimeoutException>())
        throw AuthenticationTimeoutException("Authentication request timed out.", sent.Failure);
    const Ref<HttpResponse> response = co_await sent.Work;
    const int status = response->Status;
    if (status == 204)
        throw AuthenticationTimeoutException("Authentication process timed out by the server.");
    if (status / 100 != 2 && !Contains(std::array{400, 404, 410}, status))
        throw UnexpectedServiceException(
            QString("Request to get user authentication failed, response code %1").arg(status)
        );

    const Json body = co_await ReadJsonAsync(response, cancellation);
    switch (status) {
    case 400: throw VeliskLoginBadRequestException(body[u"message"].ToText());
    case 404: throw VeliskLoginNotFoundException(body[u"message"].ToText());
    case 410: throw VeliskLoginGoneException(body[u"message"].ToText());
    default: co_return ReadRecord<VeliskLoginResponse>(body);
    }
}

} // namespace Pryx::Core::Authentication::Corvent
