/*
 * Puts together the services of a Machine in two ways: UseThisMachine fills the shared instance
 * for the real program, and MakeMachine returns a separate one for tests. Both set the settings
 * before the store, which is made from them. The process facts, the HTTP client and the web
 * sockets come from the same functions in both, so a test that must not reach the network has to
 * replace the latter two.
 */
#include "Machine.h"

#include "SystemMediaTransportControls.h"

#include <QCoreApplication>
#include <QStandardPaths>

namespace System {

Machine& Machine::Current() {
    static Machine machine;
    return machine;
}

void UseThisMachine(const QString& applicationName) {
    // For the name "X" and a data location of "/d", `data` is "/d/X" and Local is "/d/X/files".
    // Secrets and the life cycle get "/d/X" itself, so what they keep there lies outside the
    // folder that Local opens.
    const auto place = [&](QStandardPaths::StandardLocation kind) {
        return QStandardPaths::writableLocation(kind) + u'/' + applicationName;
    };
    const QString data = place(QStandardPaths::GenericDataLocation);
    Machine& machine = Machine::Current();
    machine.Settings = OpenSettings(place(QStandardPaths::GenericConfigLocation) + "/settings.json");
    machine.Local = OpenFolder(data + "/files");
    machine.Cache = OpenFolder(place(QStandardPaths::GenericCacheLocation));
    machine.Device = ReadDeviceFacts();
    // The arguments come from Qt's application object, which must exist by now; without it the
    // list is empty and the switch goes unnoticed.
    const bool isTelevision = QCoreApplication::arguments().contains("--ten-foot");
    if (isTelevision)
        machine.Device.Family = machine.Device.ActualFamily = DeviceFamily::TenFoot;
    // The television has its own place for the key, so the form must be settled before the secrets
    // are opened.
    machine.Secrets = OpenSecrets(data, isTelevision ? KeyPlace::Television : KeyPlace::Desktop);
    machine.Package = ReadPackageFacts();
    machine.Process = MakeProcessFacts();
    machine.Connectivity = MakeConnectivity();
    machine.Locator = MakeLocator();
    machine.Store = MakeStore(machine.Settings);
    machine.Launcher = MakeLauncher();
    machine.KeepAwake = MakeKeepAwake();
    machine.LifeCycle = MakeLifeCycle(applicationName, data);
    machine.Http = MakeHttpClient();
    machine.MakeWebSocket = MakeWebSocket;
    // Captures the name by value, because the function is called long after this one has returned.
    machine.MakeMediaTransportControls = [=] { return MakeSystemMediaTransportControls(applicationName); };
}

namespace {
// One object stands behind four members of the test machine. It has no state, so sharing it is
// harmless.
class OfflineDesktop final : public Object,
                             public IConnectivity,
                             public ILauncher,
                             public ILocator,
                             public IKeepAwake {
public:
    ConnectionKind Kind() const override { return ConnectionKind::Unknown; }
    bool Open(const QUrl&) override { return false; }
    Task<std::optional<Location>> LocateAsync(CancellationToken) override { co_return std::nullopt; }
    // Callers get a real object to hold on to, as they would elsewhere, though holding it has no
    // effect.
    AnyRef Request(const QString&) override { return New<Object>(); }
};

class UnseenTransportControls final : public Object, public ISystemMediaTransportControls {
public:
    void Show(const NowPlaying&) override {}
    void SetPosition(TimeSpan, bool) override {}
};
} // namespace

Machine MakeMachine() {
    Machine machine;
    const auto desktop = New<OfflineDesktop>();
    machine.Settings = MakeSettings();
    machine.Local = MakeFolder();
    machine.Cache = MakeFolder();
    machine.Secrets = MakeSecrets();
    machine.Device = {.Id = "0123456789abcdef0123456789abcdef", .Name = "Test", .Architecture = "X64"};
    machine.Package = {.Version = {1, 0, 0, 0}};
    machine.Process = MakeProcessFacts();
    machine.Connectivity = desktop;
    machine.Locator = desktop;
    machine.Store = MakeStore(machine.Settings);
    machine.Launcher = desktop;
    machine.KeepAwake = desktop;
    machine.LifeCycle = MakeLifeCycle();
    machine.Http = MakeHttpClient();
    machine.MakeWebSocket = MakeWebSocket;
    machine.MakeMediaTransportControls = [] { return New<UnseenTransportControls>(); };
    return machine;
}

} // namespace System
