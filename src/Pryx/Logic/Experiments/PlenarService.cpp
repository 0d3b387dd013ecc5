#include "PlenarService.h"

#include "Pryx/Config/Constants.h"
#include "Pryx/Config/StaffSettings.h"
#include "Pryx/Core/HttpExtensions.h"
#include "Pryx/Core/ServiceFailures.h"

namespace Pryx::Logic {

using namespace Config::Constants;
using Kest::Sdk::ConfigOverrides;

PlenarService::PlenarService(Ref<System::IHttpClient> http, Ref<Config::StaffSettings> settings)
    : http_(std::move(http)),
      settings_(std::move(settings)) {}

Task<Ref<PlenarConfiguration>> PlenarService::GetConfigurationAsync(CancellationToken cancellation) {
    const System::HttpRequest request{
        .Url =
            QUrl(settings_->PlenarOrigin + "/plenar/data/config-list?accessKey=" + settings_->PlenarAccessKey)
    };
    // The usual strategy would log the address, and the key in it.
    const Core::SendOptions unlogged{.RetryStrategy = New<Core::NoRetryStrategy>()};
    const auto response = co_await Core::HttpExtensions::SendAsync(http_, request, cancellation, unlogged);
    if (response->Status / 100 != 2)
        throw Core::UnexpectedServiceException("HTTP exception: " + Core::NameOfStatus(response->Status));
    const QByteArray body = co_await response->Body(cancellation);
    try {
        co_return FromJson<PlenarConfiguration>(Json::Parse(body));
    } catch (const JsonFailure&) {
        throw Core::ContentException(
            "Error parsing Plenar configuration JSON (see inner exception)", Caught::Current()
        );
    }
}

Ref<PlenarEnvironment> PlenarService::GetEnvironment(
    const PlenarConfiguration& configuration, const QString& partner, const QString& environment
) const {
    if (partner != QuillonPartner && partner != LumraPartner)
        throw ArgumentFailure("partner", "There is no partner " + partner + '.');
    const auto* found =
        (partner == QuillonPartner ? configuration.Quillon : configuration.Lumra).Find(environment);
    return found ? *found : nullptr;
}

static QString PathOf(Kest::Sdk::ConfigurationHost host) {
    switch (host) {
    case Kest::Sdk::ConfigurationHost::Production: return "prod";
    case Kest::Sdk::ConfigurationHost::Development: return "dev";
    case Kest::Sdk::ConfigurationHost::Staging: return "staging";
    }
    throw ArgumentFailure("configurationHost", "There is no such host.");
}

QString PlenarService::GetSdkConfigHost(
    const QString& id, const QString& partner, const QString& environment, ConfigurationHost host
) const {
    Json options = Json::Object();
    options.Add("id", id);
    options.Add("partner", partner);
    options.Add("environment", environment);
    options.Add("accessKey", settings_->PlenarAccessKey);
    const QString encoded = QString::fromLatin1(options.Write().toBase64());
    return settings_->PlenarOrigin + "/plenar/sdk-config/" + encoded + '/' + PathOf(host);
}

Task<Ref<ConfigOverrides>> PlenarService::GetOverridesAsync(
    QString fileId, QString environment, ConfigurationHost host, CancellationToken cancellation
) {
    const auto configuration = co_await GetConfigurationAsync(cancellation);
    const auto offered = GetEnvironment(*configuration, QuillonPartner, environment);
    if (!offered ||
        std::ranges::none_of(offered->Files, [&](const auto& file) { return file->Id == fileId; }))
        co_return nullptr;
    const auto overrides = New<ConfigOverrides>();
    overrides->ConfigHost = GetSdkConfigHost(fileId, QuillonPartner, environment, host);
    co_return overrides;
}

} // namespace Pryx::Logic
