#include "Machine.h"

#include <QStandardPaths>

namespace System {

Machine& Machine::Current() {
    static Machine machine;
    return machine;
}

void UseThisMachine(const QString& applicationName) {
    const auto place = [&](QStandardPaths::StandardLocation kind) {
        return QStandardPaths::writableLocation(kind) + u'/' + applicationName;
    };
    const QString data = place(QStandardPaths::GenericDataLocation);
    Machine& machine = Machine::Current();
    machine.Settings = OpenSettings(place(QStandardPaths::GenericConfigLocation) + "/settings.json");
    machine.Local = OpenFolder(data + "/files");
    machine.Cache = OpenFolder(place(QStandardPaths::GenericCacheLocation));
    machine.Secrets = OpenSecrets(data);
    machine.Device = ReadDeviceFacts();
    machine.Package = ReadPackageFacts();
    machine.Process = MakeProcessFacts();
    machine.Http = MakeHttpClient();
}

Machine MakeMachine() {
    Machine machine;
    machine.Settings = MakeSettings();
    machine.Local = MakeFolder();
    machine.Cache = MakeFolder();
    machine.Secrets = MakeSecrets();
    machine.Device = {.Id = "0123456789abcdef0123456789abcdef", .Name = "Test", .Architecture = "X64"};
    machine.Package = {.Version = {1, 0, 0, 0}};
    machine.Process = MakeProcessFacts();
    machine.Http = MakeHttpClient();
    return machine;
}

} // namespace System
