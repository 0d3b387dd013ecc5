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

    // Ends when the user may be asked again. However many hosts offer to sign this device in, the user can
    // still use the other ways in.
    virtual Task<> UntilMayInterruptAsync(CancellationToken cancellation) = 0;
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
    Task<> UntilMayInterruptAsync(CancellationToken cancellation) override;

private:
    void HearOne();
    bool HandleBroadcast(const System::BroadcastMessageEventArgs& broadcast); // false: nothing new
    void Add(const QHostAddress& host, const CtvActivationPayload& payload);
    Ref<CtvActivationDevice> WhoGivesWay() const;
    Ref<CtvActivationDevice> Find(const auto& value, auto member) const;

    const Ref<System::IBroadcastService> broadcastService_;
    const CtvActivationEndpoint endpoint_;
    std::vector<Ref<CtvActivationDevice>> devices_;
    std::map<quint32, System::BroadcastMessageEventArgs> unheard_; // the newest of each host
    Timer turn_;                                                   // while there are any
    Allowance interruptions_{3, 5min};
    Allowance alerts_{8, 1min};
};

} // namespace Pryx::Logic
