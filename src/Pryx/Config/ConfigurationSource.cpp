/*
 * Fetches the bytes of a configuration document over HTTP or from a folder and turns them into a
 * configuration. Both sources end in ReadAsync, which parses on a worker and returns the
 * configuration together with the unchanged bytes, so that those can be saved later.
 */
#include "ConfigurationSource.h"

#include "Pryx/Core/HttpExtensions.h"
#include "Pryx/Core/ServiceFailures.h"

namespace Pryx::Config {

static Task<LoadedConfiguration> ReadAsync(QByteArray text, ConfigurationDocuments base, QString failure) {
    const auto configuration = co_await Settle(OnWorker([text, base] {
        // The base documents are copied for each read, and the new one goes last, after those it
        // is laid over.
        ConfigurationDocuments documents = base;
        documents.push_back(Json::Parse(text));
        return MakeConfiguration(documents);
    }));
    // Only a JSON failure is wrapped in a ContentException with the source's own text; others are
    // thrown unchanged by the co_await below.
    if (configuration.Failed<JsonFailure>())
        throw Core::ContentException(failure, configuration.Failure);
    co_return LoadedConfiguration{co_await configuration.Work, text};
}

RemoteConfigurationSource::RemoteConfigurationSource(
    Ref<System::IHttpClient> http, RemoteConfigurationBuilder address, ConfigurationDocuments base
)
    : http_(std::move(http)),
      address_(std::move(address)),
      base_(std::move(base)) {}

auto RemoteConfigurationSource::GetConfigurationAsync(QString environment, CancellationToken cancellation)
    -> Result {
    const QUrl address = address_.BuildRemoteConfigurationUri(environment);
    const auto response = co_await Core::HttpExtensions::SendAsync(http_, {.Url = address}, cancellation);
    // Any status outside 200 to 299 fails before the body is read, so an error page is never
    // parsed as a configuration.
    if (response->Status < 200 || response->Status > 299)
        throw Core::UnexpectedServiceException("HTTP exception: " + Core::NameOfStatus(response->Status));
    const QByteArray text = co_await response->Body(cancellation);
    co_return co_await ReadAsync(text, base_, "Error parsing remote config JSON (see inner ex)");
}

LocalConfigurationSourceAndCache::LocalConfigurationSourceAndCache(
    Ref<System::IFolder> folder, LocalConfigurationBuilder path, ConfigurationDocuments base
)
    : folder_(std::move(folder)),
      path_(std::move(path)),
      base_(std::move(base)) {}

auto LocalConfigurationSourceAndCache::GetConfigurationAsync(
    QString environment, CancellationToken cancellation
) -> Result {
    const QByteArray text =
        co_await folder_->ReadAsync(path_.BuildLocalConfigurationPath(environment), cancellation);
    co_return co_await ReadAsync(text, base_, "Error parsing local config JSON (see inner ex)");
}

Task<> LocalConfigurationSourceAndCache::SaveConfigurationAsync(
    QByteArray document, QString environment, CancellationToken cancellation
) {
    co_await folder_->WriteAsync(path_.BuildLocalConfigurationPath(environment), document, cancellation);
}

} // namespace Pryx::Config
