#pragma once
// SsoService: the company's identity provider gives an assertion for a name and a password (WS-Trust), and
// the assertion is traded for a record that says who has signed on and until when.

#include "ISsoService.h"
#include "Platform/System/HttpClient.h"
#include "Platform/System/Secrets.h"
#include "Platform/System/Settings.h"
#include "Pryx/Config/StaffSettings.h"

namespace Pryx::Logic {

struct SsoResult;
struct SsoData;

class SsoService final : public Object, public ISsoService {
public:
    struct Needs {
        Ref<System::IHttpClient> Http;
        Ref<System::ISecrets> Secrets;
        Ref<System::ISettings> Settings;
        Ref<Config::StaffSettings> Staff;
    };

    explicit SsoService(Needs needs) : needs_(std::move(needs)) {}

    void Initialize(Ref<Config::SsoConfiguration> ssoConfiguration) override;
    Task<bool> LoginAsync(QString userName, QString password, CancellationToken cancellation) override;
    Task<bool> TryLoginWithStoredTokenAsync(CancellationToken cancellation) override;
    QString GetStoredUserName() const override;

private:
    void RequireInitialized(const char* operation) const;
    Task<bool> SignOnAsync(QString userName, QString password, CancellationToken cancellation);
    Task<QByteArray> AuthenticateAsync(QString userName, QString password, CancellationToken cancellation);
    Task<Ref<SsoResult>> AuthorizeAsync(QByteArray ssoToken, CancellationToken cancellation);
    Task<QByteArray> PostAsync(System::HttpRequest request, CancellationToken cancellation);
    Task<> SaveSsoDataAsync(QString userName, Ref<SsoData> data);
    Task<bool> IsStoredSignOnValidAsync();

    const Needs needs_;
    Ref<Config::SsoConfiguration> configuration_;
};

} // namespace Pryx::Logic
