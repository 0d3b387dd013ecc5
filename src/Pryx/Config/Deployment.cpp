/*
 * Builds a Deployment by laying JSON files over its defaults. ReadDeployment adds the packaged
 * file, then the further one if a path is given, then applies device spoofing, and last puts a
 * document made for this device in front of the others. Both files go through Add, which leaves
 * alone whatever a file doesn't name.
 */
#include "Deployment.h"

#include "Platform/System/Folder.h"
#include "Platform/System/Resources.h"

#include <QFile>

namespace Pryx::Config {

void Deployment::Add(const Json& file) {
    if (const Json* settings = file.Find(u"settings"))
        Fill(*Settings, *settings);
    if (const Json* staff = file.Find(u"staff"))
        Fill(*Staff, *staff);
    // Appended, so the documents keep the order of their files. The certificate and address below
    // are overwritten instead.
    if (const Json* configuration = file.Find(u"configuration"))
        Configuration.push_back(*configuration);
    if (const Json* authority = file.Find(u"certificateAuthority"))
        CertificateAuthority = authority->ToText().toUtf8();
    if (const Json* address = file.Find(u"localAddress"))
        LocalAddress = address->ToText();
}

static Json ConfigurationOfDevice() {
    const bool isXbox = Core::EnvironmentHelper::DeviceType() == Core::DeviceType::Xbox;
    const char* clientId =
        isXbox ? "ZARN-QUILLONPLUS.GC.XBOX-PROD" : "ZARN-QUILLONPLUS.UWPDESKTOP.GC.WIN-PROD";
    Json configuration = Json::Object();
    configuration.Add("corvent", Json::Object()).Add("clientId", clientId);
    configuration.Add("welcome", Json::Object()).Add("welcomeSignUpPlatform", isXbox ? "xbox" : "windows");
    configuration.Add("media", Json::Object()).Add("userAgent", Core::EnvironmentHelper::UserAgent());
    return configuration;
}

void Deployment::AddFile(const QString& path) {
    QFile file(path);
    if (!file.open(QFile::ReadOnly))
        throw System::FileNotFound(file.errorString());
    const Json content = Json::Parse(file.readAll());
    if (content.GetKind() != Json::Kind::Object)
        throw JsonFailure("It holds no object.");
    // Precedes the check, so a failure there leaves this object already changed; ReadDeployment's
    // local one is then dropped.
    Add(content);
    MakeConfiguration(Configuration); // else what is wrong in it would stop the start later, without a word
}

Deployment ReadDeployment(const QString& furtherFile) {
    Deployment deployment;
    deployment.Add(Json::Parse(System::ReadResource("ms-appx:///Deployment.json")));
    if (!furtherFile.isEmpty())
        deployment.AddFile(furtherFile);
    // Has to follow both files, as either can turn spoofing on, and precede ConfigurationOfDevice,
    // which asks EnvironmentHelper for the device type.
    if (const ApplicationSettings& settings = *deployment.Settings; settings.IsDeviceSpoofingEnabled)
        Core::EnvironmentHelper::SpoofDevice(settings.SpoofedDeviceType, settings.SpoofedScaleFactor);
    deployment.Configuration.insert(deployment.Configuration.begin(), ConfigurationOfDevice());
    return deployment;
}

} // namespace Pryx::Config
