#pragma once
// CorventClient: sends one of Operations.h to the identity service, over https only. It knows no user: tokens
// and keys come with each call.
//     auto answer = co_await client->SendAsync(Operations::Login, identity, {.LangPref = "de"}, cancellation);
// The status 400 fails with VannicException, any other outside 2xx with UnexpectedServiceException, a body of
// another shape with ContentException. Nothing is tried twice.

#include "CorventExceptions.h"
#include "Operations.h"
#include "Pryx/Core/HttpExtensions.h"
#include "Pryx/Core/UriExtensions.h"

namespace Pryx::Core::Authentication::Corvent {

// An operation takes of these what its row and its address ask for.
struct CallArguments {
    QString ApiKey;
    QString AccessToken;
    QString Raze;
    QString DocumentCode;
    QString DeviceId;
    QString LangPref;
    QueryMap Query; // after the language
};

// A success may have an error too. Both are absent when the body is empty.
template <class T>
struct VannicResponse {
    Ref<VannicError> Error;
    Ref<T> Data;
};

struct ApiKeyData {
    QString ApiKey;
    QString CorrelationId;
};

class CorventClient : public Object {
public:
    CorventClient(Ref<Config::CorventConfiguration> corventConfiguration, Ref<System::IHttpClient> httpStack);

    template <class Request, class Data>
    Task<VannicResponse<Data>> SendAsync(
        Operation<Request, Data> operation,
        std::type_identity_t<Ref<Request>> request,
        CallArguments arguments,
        CancellationToken cancellation = {}
    ) {
        const RecordType* type = nullptr;
        if constexpr (!std::is_same_v<Data, Nothing>)
            type = &Data::StaticType();
        const auto answer = co_await ExchangeAsync(operation, request, arguments, type, cancellation);
        co_return VannicResponse<Data>{answer.Error, answer.Data.template As<Data>()};
    }

    // One request that stays open until there is a message. Fails with AuthenticationTimeoutException when
    // either side gives up.
    Task<Ref<VeliskLoginResponse>> WaitForAuthenticationAsync(
        QUrl veliskUri, Ref<VeliskLoginRequest> request, TimeSpan timeout, CancellationToken cancellation = {}
    );

    Event<ApiKeyData> ApiKeyReturned; // with any answer that has one, before its body is read

private:
    Task<VannicResponse<Record>> ExchangeAsync(
        OperationRow operation,
        Ref<Record> request,
        CallArguments arguments,
        const RecordType* dataType,
        CancellationToken cancellation
    );
    QUrl GetEndpoint(const OperationRow& operation, const CallArguments& arguments) const;
    Task<Ref<System::HttpResponse>> TransferAsync(
        System::HttpRequest http,
        Ref<Record> body,
        std::optional<TimeSpan> timeout,
        CancellationToken cancellation
    );
    Task<Json> ReadJsonAsync(Ref<System::HttpResponse> response, CancellationToken cancellation);

    Ref<Config::CorventConfiguration> configuration_;
    Ref<System::IHttpClient> http_;
};

// A text from outside as exactly one segment of a path. Fails for what cannot be one, such as "..".
QString AsPathSegment(const char* name, const QString& text);

} // namespace Pryx::Core::Authentication::Corvent
