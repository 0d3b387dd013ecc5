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

// A host that starts anew all the time takes nothing from the others.
bool CtvActivationService::MayCome(const QHostAddress& host) {
    constexpr size_t MostKnown = 100;
    if (const auto known = known_.find(host.toString()); known != known_.end())
        return known->second.Take();
    if (!newcomers_.Take())
        return false;
    if (known_.size() == MostKnown)
        known_.clear();
    known_.try_emplace(host.toString(), 8, 10s);
    return true;
}

// A host has one companion: with another peer id, that has started anew.
void CtvActivationService::Add(const QHostAddress& host, const CtvActivationPayload& payload) {
    const auto stale = Find(host, &CtvActivationDevice::HostName);
    if ((!stale && devices_.size() == MostDevices) || !MayCome(host))
        return;
    const auto device = New<CtvActivationDevice>(endpoint_, host, payload);
    device->Disconnected.Connect(this, [this, gone = device.Get()] {
        std::erase_if(devices_, [gone](const auto& each) { return each.Get() == gone; });
    });
    devices_.push_back(device);
    if (stale)
        stale->Disconnect();
    DeviceDetected.Raise({device});
}

} // namespace Pryx::Logic
