#pragma once
// ICtvActivationService: finds the companions on the local network that offer to sign this device in.

#include "CtvActivationDevice.h"
#include "Platform/System/BroadcastService.h"

namespace System {
struct Machine;
}

namespace Pryx::Logic {

struct CtvActivationDeviceDetectedEventArgs {
    Ref<CtvActivationDevice> Device;
};

class ICtvActivationService {
public:
    virtual ~ICtvActivationService() = default;

    Event<CtvActivationDeviceDetectedEventArgs> DeviceDetected;

    virtual std::vector<Ref<CtvActivationDevice>> Devices() const = 0; // the earliest first
    virtual Task<> StartAsync() = 0;                                   // fails when a port is taken
    virtual void Stop() = 0;                                           // and forgets all, silently

    // Whether the user may be asked now. However many hosts there are, they must not keep the user from the
    // other ways in.
    virtual bool MayInterrupt() = 0;
};

class CtvActivationService : public Object, public ICtvActivationService {
public:
    struct Needs {
        Ref<Config::CtvActivationConfiguration> Configuration;
        Ref<System::IBroadcastService> BroadcastService;
        Ref<System::LocalNetwork> Network;
        Ref<System::Machine> Machine;
    };
    explicit CtvActivationService(Needs needs);
    ~CtvActivationService() override { CtvActivationService::Stop(); }

    static constexpr size_t MostDevices = 8;

    std::vector<Ref<CtvActivationDevice>> Devices() const override { return devices_; }
    Task<> StartAsync() override;
    void Stop() override;
    bool MayInterrupt() override { return interruptions_.Take(); }

private:
    struct Host {
        Allowance Starts{8, 10s};
        Allowance Turns{1, 5min}; // at a place; who has had one waits for a free one
    };

    void HandleBroadcast(const System::BroadcastMessageEventArgs& broadcast);
    void Add(const QHostAddress& host, const CtvActivationPayload& payload);
    Host* Admit(const QHostAddress& address);
    Ref<CtvActivationDevice> WhoGivesWay(bool isOnTurn) const;
    Ref<CtvActivationDevice> Find(const auto& value, auto member) const;

    const Ref<System::IBroadcastService> broadcastService_;
    const CtvActivationEndpoint endpoint_;
    std::vector<Ref<CtvActivationDevice>> devices_;
    Allowance newcomers_{2 * MostDevices, 2s};
    std::map<QString, Host> known_; // by address
    Allowance interruptions_{3, 5min};
    Allowance alerts_{8, 1min};
};

} // namespace Pryx::Logic
