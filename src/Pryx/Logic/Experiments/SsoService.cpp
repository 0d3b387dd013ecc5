#include "SsoService.h"

#include "Pryx/Core/HttpExtensions.h"
#include "Pryx/Core/ServiceFailures.h"

namespace Pryx::Logic {

struct SsoLifetime : RecordOf<SsoLifetime> {
    DateTime Created;
    DateTime Expires;

    RECORD(FIELD(Created, "created"), FIELD(Expires, "expires"))
};

struct SsoResult : RecordOf<SsoResult> {
    QString NameId;
    Ref<SsoLifetime> Lifetime;

    RECORD(FIELD(NameId, "nameID"), FIELD(Lifetime, "lifetime"))
};

struct SsoData : RecordOf<SsoData> {
    Ref<SsoResult> Result;
    QString Token;

    RECORD(FIELD(Result, "result"), FIELD(Token, "token", Secret))
};

namespace {
constexpr char VaultResourceName[] = "QUENDA"; // the record among the secrets, the name among the settings
constexpr char EmptyToken[] = "EMPTY";

// The provider, the user name, the password, the relying party.
constexpr char SoapBodyFormat[] = R"(<?xml version="1.0" encoding="utf-8"?>
<s:Envelope xmlns:s="http://www.w3.org/2003/05/soap-envelope" xmlns:a="http://www.w3.org/2005/08/addressing"
    xmlns:u="http://docs.oasis-open.org/wss/2004/01/oasis-200401-wss-wssecurity-utility-1.0.xsd">
  <s:Header>
    <a:Action s:mustUnderstand="1">http://docs.oasis-open.org/ws-sx/ws-trust/200512/RST/Issue</a:Action>
    <a:To s:mustUnderstand="1">%1</a:To>
    <o:Security s:mustUnderstand="1"
        xmlns:o="http://docs.oasis-open.org/wss/2004/01/oasis-200401-wss-wssecurity-secext-1.0.xsd">
      <o:UsernameToken u:Id="texi-9y79h671-iub3-20f8-18p9-uxl588g2j6x0-7">
        <o:Username>%2</o:Username>
        <o:Password
Type="http://docs.oasis-open.org/wss/2004/01/oasis-200401-wss-username-token-profile-1.0#PasswordText"
          >%3</o:Password>
      </o:UsernameToken>
    </o:Security>
  </s:Header>
  <s:Body>
    <trust:RequestSecurityToken xmlns:trust="http://docs.oasis-open.org/ws-sx/ws-trust/200512">
      <wsp:AppliesTo xmlns:wsp="http://schemas.xmlsoap.org/ws/2004/09/policy">
        <a:EndpointReference><a:Address>%4</a:Address></a:EndpointReference>
      </wsp:AppliesTo>
      <trust:KeyType>http://docs.oasis-open.org/ws-sx/ws-trust/200512/Bearer</trust:KeyType>
      <trust:RequestType>http://docs.oasis-open.org/ws-sx/ws-trust/200512/Issue</trust:RequestType>
      <trust:TokenType>urn:oasis:names:tc:SAML:2.0:assertion</trust:TokenType>
    </trust:RequestSecurityToken>
  </s:Body>
</s:Envelope>)";

bool IsValid(const Ref<SsoResult>& result) {
    return result && !IsBlank(result->NameId) && result->Lifetime && result->Lifetime->Expires > Clock::Now();
}

Task<bool> FalseIfItFails(Task<bool> check) {
    const auto checked = co_await Settle(check);
    if (checked.Failure && !checked.Failure.IsFatal())
        co_return false;
    co_return co_await check;
}
} // namespace

void SsoService::Initialize(Ref<Config::SsoConfiguration> ssoConfiguration) {
    REQUIRE(ssoConfiguration);
    configuration_ = std::move(ssoConfiguration);
    configuration_->IsAuthenticationRequired |= needs_.Staff->IsSignOnRequired;
}

void SsoService::RequireInitialized(const char* operation) const {
    if (!configuration_)
        throw InvalidOperation(QStringLiteral("Must call Initialize() before calling %1().").arg(operation));
}

// ---- With name and password

Task<bool> SsoService::LoginAsync(QString userName, QString password, CancellationToken cancellation) {
    RequireInitialized("LoginAsync");
    co_return co_await FalseIfItFails(SignOnAsync(userName, password, cancellation));
}

Task<bool> SsoService::SignOnAsync(QString userName, QString password, CancellationToken cancellation) {
    const QByteArray assertion = co_await AuthenticateAsync(userName, password, cancellation);
    if (assertion.isEmpty())
        co_return false;
    const auto data = New<SsoData>();
    data->Token = QString::fromLatin1(assertion.toBase64());
    data->Result = co_await AuthorizeAsync(assertion.toBase64(), cancellation);
    if (!IsValid(data->Result))
        co_return false;
    co_await SaveSsoDataAsync(userName, data);
    co_return true;
}

Task<QByteArray> SsoService::AuthenticateAsync(
    QString userName, QString password, CancellationToken cancellation
) {
    const QString envelope = QString(SoapBodyFormat)
                                 .arg(
                                     needs_.Staff->IdentityProvider.toHtmlEscaped(),
                                     userName.toHtmlEscaped(),
                                     password.toHtmlEscaped(),
                                     needs_.Staff->RelyingParty.toHtmlEscaped()
                                 );
    const System::HttpRequest request{
        .Method = "POST",
        .Url = QUrl(configuration_->AuthenticationUrl),
        .Headers = {{"Content-Type", "application/soap+xml; charset=utf-8"}},
        .Body = envelope.toUtf8(),
    };
    return PostAsync(request, std::move(cancellation));
}

Task<Ref<SsoResult>> SsoService::AuthorizeAsync(QByteArray ssoToken, CancellationToken cancellation) {
    const System::HttpRequest request{
        .Method = "POST",
        .Url = QUrl(configuration_->AuthorizationUrl),
        .Headers =
            {{"Content-Type", "text/plain; charset=utf-8"},
             {"x-api-key", configuration_->AuthorizationApiKey.toUtf8()}},
        .Body = ssoToken,
    };
    co_return FromJson<SsoResult>(Json::Parse(co_await PostAsync(request, cancellation)));
}

Task<QByteArray> SsoService::PostAsync(System::HttpRequest request, CancellationToken cancellation) {
    const auto response = co_await Core::HttpExtensions::SendAsync(needs_.Http, request, cancellation);
    if (response->Status / 100 != 2)
        throw Core::UnexpectedServiceException("HTTP exception: " + Core::NameOfStatus(response->Status));
    co_return co_await response->Body(cancellation);
}

// ---- What is stored

Task<> SsoService::SaveSsoDataAsync(QString userName, Ref<SsoData> data) {
    needs_.Settings->Set(VaultResourceName, userName);
    const QString record = QString::fromUtf8(ToJson(*data).Write());
    const auto saved = co_await Settle(needs_.Secrets->SetAsync(VaultResourceName, record));
    if (!saved.Failure)
        co_return;
    if (!Contains(needs_.Staff->UserNames, userName, Qt::CaseInsensitive))
        Alert(
            "Unable to save SSO token to PasswordVault - user may have too many permissions.", saved.Failure
        );
    co_await Try(
        needs_.Secrets->SetAsync(VaultResourceName, EmptyToken), "Unable to save just email to PasswordVault."
    );
}

QString SsoService::GetStoredUserName() const {
    return needs_.Settings->Get(VaultResourceName).As<QString>().value_or(QString());
}

Task<bool> SsoService::TryLoginWithStoredTokenAsync(CancellationToken) {
    RequireInitialized("TryLoginWithStoredTokenAsync");
    co_return co_await FalseIfItFails(IsStoredSignOnValidAsync());
}

Task<bool> SsoService::IsStoredSignOnValidAsync() {
    const QString record = co_await needs_.Secrets->GetAsync(VaultResourceName);
    co_return !record.isEmpty() && record != EmptyToken &&
        IsValid(FromJson<SsoData>(Json::Parse(record.toUtf8()))->Result);
}

} // namespace Pryx::Logic
