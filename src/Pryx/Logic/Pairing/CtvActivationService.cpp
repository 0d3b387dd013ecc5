#include "CtvActivationService.h"

#include "Platform/System/Machine.h"
#include "Pryx/Logic/Diagnostics/Diagnostics.h"

namespace Pryx::Logic {

static CtvActivationEndpoint EndpointFor(const CtvActivationService::Needs& needs) {
    Require("configuration, broadcastService", needs.Configuration, needs.BroadcastService);
    const QString& name = needs.Machine->Device.Name;
    return {
        .Configuration = needs.Configuration,
        .Network = needs.Network,
        .TcpConnectionProvider =
            New<System::TcpConnectionProvider>(needs.Network, needs.Configuration->TcpPort),
        .DeviceName = IsBlank(name) ? needs.Machine->Package.DisplayName : name,
    };
}

CtvActivationService::CtvActivationService(Needs needs)
    : broadcastService_(needs.BroadcastService),
      endpoint_(EndpointFor(needs)) {
    broadcastService_->MessageReceived.Connect(this, [this](auto& broadcast) {
        try {
            HandleBroadcast(broadcast);
        } catch (const Failure&) {
            if (alerts_.Take())
                Alert("Broadcast message decode failure.", Caught::Current());
        }
    });
    broadcastService_->MessageReceiveFailed.Connect(this, [this](auto& failed) {
        if (alerts_.Take())
            Alert("Broadcast message receive failure.", failed.Error);
    });
}

Task<> CtvActivationService::StartAsync() {
    co_await broadcastService_->ListenAsync(endpoint_.Configuration->UdpPort);
    const auto started = co_await Settle(endpoint_.TcpConnectionProvider->StartAsync());
    if (!started.Failure)
        co_return;
    Stop(); // companions would be found, and never heard
    started.Failure.Throw();
}

void CtvActivationService::Stop() {
    endpoint_.TcpConnectionProvider->Stop();
    broadcastService_->StopListening();
    for (const auto& device : std::exchange(devices_, {}))
        device->Dispose();
}

Ref<CtvActivationDevice> CtvActivationService::Find(const auto& value, auto member) const {
    const auto found =
        std::ranges::find_if(devices_, [&](const auto& device) { return (*device).*member == value; });
    return found == devices_.end() ? nullptr : *found;
}

void CtvActivationService::HandleBroadcast(const System::BroadcastMessageEventArgs& broadcast) {
    const auto payload = FromJson<CtvActivationMessage>(Json::Parse(broadcast.Data))->Payload;
    if (payload->Type != CtvActivationMessageType::Pair) {
        if (alerts_.Take())
            Core::Logger::Current()->Log(
                "Received broadcast message of non-pair type " + NameOf(payload->Type),
                LogCategories::DevAlert,
                Core::LogLevel::Warning
            );
        return;
    }
    Require("peerId", payload->PeerId);
    if (!Find(payload->PeerId, &CtvActivationDevice::PeerId))
        Add(broadcast.Sender, *payload);
}

// Null when it comes too often. A host that starts anew all the time takes nothing from the others.
CtvActivationService::Host* CtvActivationService::Admit(const QHostAddress& address) {
    constexpr size_t MostKnown = 100;
    const QString name = address.toString();
    if (const auto known = known_.find(name); known != known_.end())
        return known->second.Starts.Take() ? &known->second : nullptr;
    if (!newcomers_.Take())
        return nullptr;
    if (known_.size() == MostKnown)
        known_.clear();
    return &known_[name];
}

// With all places taken, a refused companion gives way, else the one that waits longest for the user. The
// first is the one that the user is asked about.
Ref<CtvActivationDevice> CtvActivationService::WhoGivesWay(bool isOnTurn) const {
    const auto refused = Find(true, &CtvActivationDevice::IsLoginDeclined);
    return refused || !isOnTurn ? refused : devices_[1];
}

void CtvActivationService::Add(const QHostAddress& host, const CtvActivationPayload& payload) {
    Host* const known = Admit(host);
    if (!known)
        return;
    // A host has one companion: with another peer id, that has started anew.
    auto leaving = Find(host, &CtvActivationDevice::HostName);
    if (!leaving) {
        const bool isOnTurn = known->Turns.Take();
        if (devices_.size() == MostDevices && !(leaving = WhoGivesWay(isOnTurn)))
            return;
    }
    const auto device = New<CtvActivationDevice>(endpoint_, host, payload);
    device->Disconnected.Connect(this, [this, gone = device.Get()] {
        std::erase_if(devices_, [gone](const auto& each) { return each.Get() == gone; });
    });
    devices_.push_back(device);
    if (leaving)
        leaving->Disconnect();
    DeviceDetected.Raise({device});
}

} // namespace Pryx::Logic
