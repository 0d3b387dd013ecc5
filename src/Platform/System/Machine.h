#pragma once
// Machine: everything that the machine offers, each replaceable. `Machine::Current()` is what services take
// by default; a test fills a Machine of its own or replaces single members.

#include "Connectivity.h"
#include "Desktop.h"
#include "Facts.h"
#include "Folder.h"
#include "HttpClient.h"
#include "LifeCycle.h"
#include "Resources.h"
#include "Secrets.h"
#include "Settings.h"
#include "WebSocket.h"

namespace System {

class ISystemMediaTransportControls;

struct Machine : Object {
    static Machine& Current();

    Ref<ISettings> Settings;
    Ref<IFolder> Local; // kept
    Ref<IFolder> Cache; // may be emptied at any time
    Ref<ISecrets> Secrets;
    DeviceFacts Device;
    PackageFacts Package;
    Ref<IProcessFacts> Process;
    Ref<IConnectivity> Connectivity;
    Ref<ILocator> Locator;
    Ref<IStore> Store;
    Ref<ILauncher> Launcher;
    Ref<IKeepAwake> KeepAwake;
    Ref<ILifeCycle> LifeCycle;
    Ref<IHttpClient> Http;
    std::function<Ref<IWebSocket>()> MakeWebSocket;
    std::function<Ref<ISystemMediaTransportControls>()> MakeMediaTransportControls; // for one player
};

// Fills Machine::Current() with the real things, below the user's folders for this application name. They end
// with the System::Application.
void UseThisMachine(const QString& applicationName);

Machine MakeMachine(); // for tests: in memory and in temporary folders, with nothing of this user's

} // namespace System
