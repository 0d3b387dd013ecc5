#pragma once
// Deployment: where this application's service is, and the identifiers and keys that it was given there. They
// stand in Deployment.json and nowhere else. Another file of that form, such as the one of a service on this
// machine, changes what it names.
//     {"settings": {"configScheme": "http", "configDomain": "127.0.0.1:8080"},
//      "configuration": {"crantle": {"crantleBaseUrl": "http://127.0.0.1:8080/images/"}}}

#include "ApplicationSettings.h"
#include "Configuration.h"
#include "StaffSettings.h"

namespace Pryx::Config {

struct Deployment {
    Ref<ApplicationSettings> Settings = New<ApplicationSettings>();
    Ref<StaffSettings> Staff = New<StaffSettings>();
    ConfigurationDocuments Configuration; // what the service's own document is laid over
    QByteArray CertificateAuthority;      // "certificateAuthority": PEM, trusted beside those of the machine
    QString LocalAddress; // "localAddress": the only one at which phones find this device; empty: all

    void Add(const Json& file);
    void AddFile(const QString& path);
};

// The path of a further file may be empty. Fails with FileNotFound or JsonFailure.
Deployment ReadDeployment(const QString& furtherFile = {});

} // namespace Pryx::Config
